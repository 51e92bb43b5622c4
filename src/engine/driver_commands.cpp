#include <charconv>

#include "engine/draw/scan.h"
#include "engine/driver.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"

// --- The tree ---

namespace {

// Describes a node in one word, such as "Button", the class of its screen, or its text.
std::string KindOf(const Node& node) {
  std::string graphic, other;
  for (const Component* component : node.Components()) {
    const std::string name(NameOfType(typeid(*component)));
    if (dynamic_cast<const Control*>(component) || dynamic_cast<const ScrollView*>(component)) return name;
    if (dynamic_cast<const Graphic*>(component))
      graphic = name;
    else if (const Part part = PartOf(*component); (part == Part::None || part >= Part::LayoutElement) &&
                                                   !dynamic_cast<const GraphicRaycaster*>(component) &&
                                                   !dynamic_cast<const CanvasScaler*>(component))
      other = name;
  }
  if (!other.empty()) return other;
  return !graphic.empty() ? graphic : node.Get<Canvas>() ? "Canvas" : "Node";
}

std::string StateOf(const Node& node) {
  std::string state;
  if (const auto* field = node.Get<InputField>()) state += " \"" + field->GetText() + "\"";
  if (const auto* text = node.Get<Text>()) state += " \"" + text->GetText() + "\"";
  if (const auto* toggle = node.Get<Toggle>()) state += toggle->IsOn() ? " on" : " off";
  if (const auto* slider = node.Get<Slider>())
    state += " " + std::to_string(std::lround(slider->NormalizedValue() * 100)) + "%";
  if (const auto* control = node.Get<Control>(); control && !control->Usable()) state += " (switched off)";
  std::ranges::replace(state, '\n', ' ');
  return state;
}

// Returns a node's position and size in units of the interface, from the screen's upper left corner: "10,20 300x80".
std::string PlaceOf(const Node& node) {
  const Rect rect = node.WorldRect();
  const Vec2 screen = ScreenSize() / PixelsPerUnit();
  const auto round = [](float value) { return std::to_string(std::lround(value)); };
  return round(rect.x + screen.x / 2) + "," + round(screen.y / 2 - rect.Top()) + " " + round(rect.width) + "x" +
         round(rect.height);
}

void Print(const Node& node, int depth, std::string& into) {
  if (!node.ActiveSelf()) return;
  const auto* group = node.Get<CanvasGroup>();
  if ((group && group->alpha <= 0.01f) || node.scale.x * node.scale.y == 0) return;
  into += std::string(std::size_t(depth) * 2, ' ') + node.name + "  " + KindOf(node) + StateOf(node) + "  " +
          PlaceOf(node) + "\n";
  for (const Node* child : node.Children()) Print(*child, depth + 1, into);
}

}  // namespace

std::string Driver::Tree(std::string_view name, TestLine line) const {
  std::string tree;
  if (!name.empty()) {
    Print(Find(name, line), 0, tree);
    return tree;
  }
  for (const Scene* scene : Scene::All())
    for (const Node* root : scene->Roots()) Print(*root, 0, tree);
  return tree;
}

// --- The commands ---

namespace {

// Removes the next word from the line. Words are separated by blanks, except within quotes.
std::string TakeWord(std::string_view& rest) {
  rest.remove_prefix(std::min(rest.size(), rest.find_first_not_of(" \t\r")));
  const bool quoted = rest.starts_with('"');
  if (quoted) rest.remove_prefix(1);
  const auto end = std::min(rest.size(), quoted ? rest.find('"') : rest.find_first_of(" \t\r"));
  std::string word(rest.substr(0, end));
  rest.remove_prefix(std::min(rest.size(), end + 1));
  return word;
}

std::string Trimmed(std::string_view text) {
  const auto first = text.find_first_not_of(" \t\r");
  return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(" \t\r") - first + 1));
}

struct Arguments {
  std::string_view rest;
  std::string Word(const char* what) {
    std::string word = TakeWord(rest);
    if (word.empty()) throw DriveFailure(std::string("it lacks ") + what);
    return word;
  }
  std::string Rest(const char* what) {  // the rest of the line; it may be in quotes
    std::string all = Trimmed(rest);
    return all.empty() || all[0] == '"' ? Word(what) : all;
  }
  double Number(const char* what, std::optional<double> otherwise = {}) {
    const std::string word = TakeWord(rest);
    if (word.empty() && otherwise) return *otherwise;
    double value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(value))
      throw DriveFailure(word.empty() ? std::string("it lacks ") + what : "\"" + word + "\" is no number");
    return value;
  }
};

struct Command {
  std::string_view name;
  void (*run)(Driver& game, Arguments& with, const std::function<void(const std::string&)>& print);
};
using Say = const std::function<void(const std::string&)>&;

const Command kCommands[] = {
    {"wait", [](Driver& game, Arguments& with, Say) { game.Wait(with.Number("the seconds")); }},
    {"until",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       game.Until(name, with.Number("the seconds", Driver::kPatience));
     }},
    {"gone",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       game.Gone(name, with.Number("the seconds", Driver::kPatience));
     }},
    {"tap", [](Driver& game, Arguments& with, Say) { game.Tap(with.Word("a name")); }},
    {"hold",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       game.Hold(name, with.Number("the seconds"));
     }},
    {"drag",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       const auto x = float(with.Number("the way to the right"));
       game.Drag(name, {x, float(with.Number("the way up"))});
     }},
    {"type",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       game.Type(name, Trimmed(with.rest));
     }},
    {"key", [](Driver& game, Arguments& with, Say) { game.PressKey(with.Word("a key")); }},
    {"print",
     [](Driver& game, Arguments& with, Say print) {
       const std::string name = with.Word("a name");
       print(name + ": " + game.Text(name) + "\n");
     }},
    {"expect",
     [](Driver& game, Arguments& with, Say) {
       const std::string name = with.Word("a name");
       game.Expect(name, Trimmed(with.rest));
     }},
    {"tree", [](Driver& game, Arguments& with, Say print) { print(game.Tree(TakeWord(with.rest))); }},
    {"letters",  // prints the font sizes of all visible texts
     [](Driver&, Arguments&, Say print) {
       std::vector<Sight> sights;
       Scan(sights, ScanFor::Picture);
       for (const Sight& sight : sights) {
         const Node& node = *sight.what->node;
         if (sight.part != Part::Text || sight.alpha < 0.5f) continue;
         const float size = float(static_cast<const Text&>(*sight.what).ShownSize()) * node.WorldScale().y;
         print("letters " + std::to_string(size) + " " + PlaceOf(node) + " " + node.Parent()->name + "/" + node.name +
               StateOf(node) + "\n");
       }
     }},
    {"shot", [](Driver& game, Arguments& with, Say) { game.Shot(with.Rest("a file")); }},
};

}  // namespace

bool Driver::Run(std::string_view line, const std::function<void(const std::string&)>& print) {
  Arguments with{line};
  const std::string name = TakeWord(with.rest);
  if (name.empty() || name[0] == '#') return true;
  if (name == "quit") return false;
  const auto command = std::ranges::find(kCommands, std::string_view(name), &Command::name);
  if (command == std::end(kCommands)) throw DriveFailure("there is no such command");
  command->run(*this, with, print);
  return true;
}
