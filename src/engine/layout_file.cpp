#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/draw/ahead.h"
#include "engine/draw/art.h"
#include "engine/effects.h"
#include "engine/folders.h"
#include "engine/layout_motions.h"
#include "engine/layout_parts.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/templates.h"
#include "engine/ui/column.h"
#include "engine/ui/dress.h"
#include "engine/ui/house.h"
#include "engine/ui/screen.h"

namespace {

using Json = LayoutJson;

struct Damaged : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// --- Values ---

Vec2 Pair(const Json& value) {
  if (value.is_number()) return {value.get<float>(), value.get<float>()};
  if (!value.is_array() || value.size() != 2) throw Damaged("two numbers were expected, not " + value.dump());
  return {value[0].get<float>(), value[1].get<float>()};
}

// Reads a size: two numbers, or the name of a sprite, such as "theme10058/rim_6x4", whose size is used.
Vec2 SizeFrom(const Json& value) {
  const bool isSprite = value.is_string() && value.get_ref<const std::string&>().find('/') != std::string::npos;
  return isSprite ? StandInSprite(value.get<std::string>())->size : Pair(value);
}

Color ColorFrom(const std::string& text) {
  std::uint32_t value = 0;
  const bool hex =
      (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
      std::from_chars(text.data() + 1, text.data() + text.size(), value, 16).ptr == text.data() + text.size();
  if (!hex) throw Damaged("\"" + text + "\" is no colour");
  return text.size() == 7 ? Rgb(value) : Rgb(value >> 8, float(value & 255) / 255);
}

// Reads a position such as "top left" or "center". The result is from 0,0 (lower left) to 1,1 (upper right).
Vec2 PlaceFrom(const std::string& text) {
  Vec2 place{0.5f, 0.5f};
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    if (word == "left" || word == "right")
      place.x = word == "left" ? 0 : 1;
    else if (word == "top" || word == "bottom")
      place.y = word == "top" ? 1 : 0;
    else if (word != "center")
      throw Damaged("\"" + text + "\" is no place");
  }
  return place;
}

TextAnchor AnchorFrom(const std::string& text) {
  const Vec2 place = PlaceFrom(text);
  return TextAnchor(int(place.x * 2) + 3 * int((1 - place.y) * 2));
}

template <class T>
T Read(const Json& from, const char* key, T otherwise) {
  return from.contains(key) ? from.at(key).get<T>() : otherwise;
}

// --- Kinds ---

void Arrange(LayoutGroup& group, const Json& from) {
  if (from.contains("margins")) {
    const auto m = from.at("margins").get<std::vector<float>>();
    if (m.size() != 4) throw Damaged("margins are four numbers: left, right, top, bottom");
    group.margins = {m[0], m[1], m[2], m[3]};
  }
  if (from.contains("align")) group.anchor = AnchorFrom(from.at("align"));
}

void MakeLinear(LinearLayout& layout, const Json& from) {
  layout.spacing = Read(from, "spacing", 0.f);
  Arrange(layout, from);
}

struct KindRow {
  std::string_view name;
  void (*make)(Node& node, const Json& from, const std::string& text);
};
const KindRow kKinds[] = {
    {"node", [](Node&, const Json&, const std::string&) {}},
    {"canvas",
     [](Node& node, const Json& from, const std::string&) {
       node.GetOrAdd<Canvas>()->sortingOrder = Read(from, "order", 0);
       node.GetOrAdd<GraphicRaycaster>();
     }},
    {"panel", [](Node& node, const Json&, const std::string&) { DressImage(node, house::Panel()); }},
    {"plate", [](Node& node, const Json&, const std::string&) { DressImage(node, house::Plate())->rayTarget = false; }},
    {"backdrop", [](Node& node, const Json&, const std::string&) { DressImage(node, house::Backdrop()); }},
    {"ribbon",
     [](Node& node, const Json&, const std::string&) { DressImage(node, house::Ribbon())->rayTarget = false; }},
    {"image",
     [](Node& node, const Json& from, const std::string&) {
       const auto sprite = Read<std::string>(from, "sprite", "");
       Image* image = DressImage(node, sprite.empty() ? nullptr : StandInSprite(sprite));
       image->keepAspect = Read(from, "keepAspect", !sprite.empty());
       // rays of light are drawn over buttons, and must not take their presses
       image->rayTarget = !sprite.starts_with("rays_");
     }},
    {"skeleton",
     [](Node& node, const Json& from, const std::string&) {
       auto* skeleton = node.GetOrAdd<Skeleton>();
       skeleton->sprite = StandInSprite(Read<std::string>(from, "sprite", node.name));
       skeleton->keepAspect = Read(from, "keepAspect", true);
       skeleton->resting = Read<std::string>(from, "plays", "");
       if (from.contains("motions")) skeleton->clips = ReadMotions(from.at("motions"));
     }},
    {"particles",
     [](Node& node, const Json& from, const std::string&) {
       auto* particles = node.GetOrAdd<ParticleSystem>();
       if (from.contains("sprite")) particles->sprite = StandInSprite(from.at("sprite").get<std::string>());
       particles->size = Read(from, "grain", particles->size), particles->perSecond = Read(from, "rate", 10);
       particles->lifetime = Read(from, "seconds", 2.f), particles->reach = node.Size().x / 2;
       particles->rains = Read(from, "rains", false);
       particles->color = from.contains("color") ? ColorFrom(from.at("color")) : Color{};
     }},
    {"text",
     [](Node& node, const Json& from, const std::string& text) {
       Text* label = DressText(node, text, Read(from, "font", std::clamp(int(node.Size().y * 0.7f), 12, 32)));
       label->style.bold = Read(from, "bold", false);
       if (from.contains("align")) label->style.anchor = AnchorFrom(from.at("align"));
       if (from.contains("outline")) label->outline = ColorFrom(from.at("outline"));
     }},
    {"button",
     [](Node& node, const Json& from, const std::string& text) {
       const auto sprite = Read<std::string>(from, "sprite", "");
       if (sprite.empty()) return void(DressButton(node, text));
       DressImage(node, StandInSprite(sprite));
       MakeButton(node);
     }},
    {"toggle", [](Node& node, const Json& from,
                  const std::string& text) { DressToggle(node, text)->SetOnQuietly(Read(from, "on", false)); }},
    {"slider",
     [](Node& node, const Json& from, const std::string&) {
       const Vec2 range = from.contains("range") ? Pair(from.at("range")) : Vec2{0, 1};
       DressSlider(node)->SetRange(range.x, range.y, Read(from, "whole", false));
     }},
    {"field", [](Node& node, const Json& from,
                 const std::string& text) { DressInputField(node, text)->limit = Read(from, "limit", 0); }},
    {"scroll",
     [](Node& node, const Json& from, const std::string&) {
       ScrollView* view = DressScrollView(node);
       view->horizontal = Read(from, "horizontal", false), view->vertical = Read(from, "vertical", !view->horizontal);
     }},
    {"row",
     [](Node& node, const Json& from, const std::string&) { MakeLinear(*node.GetOrAdd<HorizontalLayout>(), from); }},
    {"column",
     [](Node& node, const Json& from, const std::string&) { MakeLinear(*node.GetOrAdd<VerticalLayout>(), from); }},
    {"grid",
     [](Node& node, const Json& from, const std::string&) {
       auto* grid = node.GetOrAdd<GridLayout>();
       if (from.contains("cell")) grid->cell = Pair(from.at("cell"));
       if (from.contains("spacing")) grid->spacing = Pair(from.at("spacing"));
       Arrange(*grid, from);
     }},
    {"mask", [](Node& node, const Json&, const std::string&) { node.GetOrAdd<RectMask>(); }},
    {"group", [](Node& node, const Json& from,
                 const std::string&) { node.GetOrAdd<CanvasGroup>()->alpha = Read(from, "alpha", 1.f); }},
};

constexpr std::string_view kKeys[] = {
    "name",  "kind",     "at",    "size",    "anchor",  "stretch", "pivot",   "margin",     "scale",    "turn",
    "color", "text",     "font",  "bold",    "align",   "outline", "sprite",  "keepAspect", "on",       "range",
    "whole", "limit",    "order", "spacing", "margins", "cell",    "alpha",   "horizontal", "vertical", "hidden",
    "tag",   "children", "plays", "motions", "grain",   "rate",    "seconds", "rains",      "wide"};

// --- Nodes ---

void Put(Node& node, const Json& from) {
  if (from.contains("margin")) node.Fill(from.at("margin").get<float>());
  if (from.contains("anchor")) {
    node.anchorMin = node.anchorMax = PlaceFrom(from.at("anchor"));
    node.pivot = node.anchorMin;
  }
  const auto stretch = Read<std::string>(from, "stretch", "");
  if (stretch == "width" || stretch == "both") node.anchorMin.x = 0, node.anchorMax.x = 1, node.pivot.x = 0.5f;
  if (stretch == "height" || stretch == "both") node.anchorMin.y = 0, node.anchorMax.y = 1, node.pivot.y = 0.5f;
  if (from.contains("pivot")) node.pivot = Pair(from.at("pivot"));
  if (from.contains("size")) node.sizeDelta = SizeFrom(from.at("size"));
  if (from.contains("at")) node.anchoredPosition = Pair(from.at("at"));
  if (from.contains("scale")) node.scale = {Pair(from.at("scale")), 1};
  node.rotation.z = Read(from, "turn", 0.f);
  node.tag = Read<std::string>(from, "tag", "");
  if (!from.contains("wide")) return;
  auto* const widened = node.GetOrAdd<Widened>();
  widened->wide = from.at("wide").get<float>();
  widened->Fit();
}

// Makes the list or the text in a scroll view as high as its content, so that all of it can be scrolled.
void ScrollAll(ScrollView& view) {
  const auto isList = [](const Node* child) { return child->Get<LayoutGroup>() || child->Get<Text>(); };
  const auto& children = view.content->Children();
  const auto list = std::ranges::find_if(children, isList);
  if (!view.vertical || list == children.end()) return;
  (*list)->GetOrAdd<ContentFitter>();
  view.content = *list;
}

void Fill(Node& node, const Json& from) {
  Put(node, from);
  const auto kind = Read<std::string>(from, "kind", "node");
  std::ranges::find(kKinds, std::string_view(kind), &KindRow::name)
      ->make(node, from, Read<std::string>(from, "text", ""));
  if (auto* graphic = node.Get<Graphic>(); graphic && from.contains("color"))
    graphic->color = ColorFrom(from.at("color"));
  if (!from.contains("children")) return;
  // Children of a scroll view go into its content.
  auto* view = node.Get<ScrollView>();
  for (const Json& child : from.at("children")) {
    Node* below = Node::Create(child.at("name").get<std::string>(), view ? view->content.Get() : &node);
    Fill(*below, child);
    if (Read(child, "hidden", false)) below->SetActive(false);
  }
  if (view) ScrollAll(*view);
}

// Checks the whole layout before it is used. The message of an error names the element.
void Check(const Json& from, const std::string& path, int depth = 0) {
  constexpr int kMaxDepth = 40;
  try {
    if (depth > kMaxDepth) throw Damaged("it is too deep");
    for (const auto& [key, value] : from.items())
      if (std::ranges::find(kKeys, std::string_view(key)) == std::end(kKeys)) throw Damaged("what is \"" + key + "\"?");
    const auto kind = Read<std::string>(from, "kind", "node");
    if (std::ranges::find(kKinds, std::string_view(kind), &KindRow::name) == std::end(kKinds))
      throw Damaged("there is no kind \"" + kind + "\"");
  } catch (const std::exception& error) {
    throw Damaged(path + ": " + error.what());
  }
  if (!from.contains("children")) return;
  for (const Json& child : from.at("children")) {
    if (!child.is_object() || !child.contains("name")) throw Damaged(path + ": a child lacks its name");
    Check(child, path + "/" + child.at("name").get<std::string>(), depth + 1);
  }
}

LayoutJson ReadPart(const std::string& name) {
  const auto text = ReadFile(Folders::Resources() + "/parts/" + name + ".layout");
  if (!text) throw Damaged("there is no part \"" + name + "\"");
  return LayoutJson::parse(*text, nullptr, true, true);
}

}  // namespace

AssetRef<Template> ReadTemplate(std::string name, std::string_view json) {
  try {
    const auto whole = std::make_shared<const Json>(WithParts(Json::parse(json, nullptr, true, true), ReadPart));
    const Json& layout = *whole;
    if (!layout.is_object()) throw Damaged("it is no object");
    Check(layout, name);
    // Builds the screen once as a test. This finds wrong values that Check doesn't know.
    Node* const screen = Node::Create("Trial");
    screen->SetActive(false);
    screen->SetSize(ScreenSize() / PixelsPerUnit());
    Node* const room = Node::Create("Room", screen);
    room->Fill();
    room->Add<Column>()->Fit();
    std::exception_ptr failure;
    try {
      Node* const trial = Node::Create(name, room);
      Fill(*trial, layout);
      DrawAhead(*trial);
    } catch (...) {
      failure = std::current_exception();
    }
    screen->Destroy();
    if (failure) std::rethrow_exception(failure);
    return MakeTemplate(name, [whole, name](Node& root) {
      Fill(root, *whole);
      Templates::AddView(root, name);
    });
  } catch (const std::exception& error) {
    LogError("layout " + name + ": " + error.what());
    return {};
  }
}
