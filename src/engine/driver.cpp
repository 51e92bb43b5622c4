#include "engine/driver.h"

#include <fstream>

#include "engine/application.h"
#include "engine/draw/scan.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr double kTextTimeout = 5;  // seconds to wait until a text appears

bool OnScreen(Vec2 world) {
  const Vec2 at = Input::WorldToScreen(world), size = ScreenSize();
  return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
}

bool Visible(const Node& node) {
  if (!node.Active() || GroupsOver(node).alpha <= 0.01f) return false;
  const Vec2 scale = node.WorldScale();
  return std::abs(scale.x * scale.y) > 1e-4f;
}

// Whether the node has this name. "a/b" fits a node b that is somewhere below a node a.
bool Fits(const Node& node, std::string_view name) {
  const auto cut = name.rfind('/');
  if (node.name != name.substr(cut == name.npos ? 0 : cut + 1)) return false;
  if (cut == name.npos) return true;
  for (const Node* above = node.Parent(); above; above = above->Parent())
    if (Fits(*above, name.substr(0, cut))) return true;
  return false;
}

void Search(Node& node, std::string_view name, std::vector<Node*>& found) {
  if (!node.ActiveSelf()) return;
  if (Fits(node, name) && Visible(node)) found.push_back(&node);
  for (Node* child : node.Children()) Search(*child, name, found);
}

std::vector<Node*> All(std::string_view name) {
  std::vector<Node*> found;
  for (Scene* scene : Scene::All())
    for (Node* root : scene->Roots()) Search(*root, name, found);
  return found;
}

bool Related(const Node* a, const Node* b) { return a == b || a->IsBelow(b) || b->IsBelow(a); }

// Returns where to press a node: in its middle. For a node without a size: on the first element that takes presses.
Vec2 PointOn(const Node& node) {
  const Rect rect = node.LocalRect();
  if (rect.width > 0 && rect.height > 0) return node.ToWorld(rect.Center());
  for (const Graphic* graphic : node.GetAllBelow<Graphic>())
    if (graphic->rayTarget) return graphic->node->ToWorld(graphic->node->LocalRect().Center());
  return node.ToWorld(Vec2{});
}

// The node that a press would reach. `reached` is true if this is the wanted node, or a part of it.
struct Cover {
  const Node* node = nullptr;
  bool reached = true;
};
Cover CoverOf(const Node& node) {
  const Node* hit = Input::At(Input::WorldToScreen(PointOn(node)));
  const auto parts = node.GetAllBelow<Graphic>();
  const bool takesPresses = std::ranges::any_of(parts, [](const Graphic* part) { return part->rayTarget; });
  if (!takesPresses) return {hit, !hit || Related(hit, &node)};
  return {hit, hit && (hit == &node || hit->IsBelow(&node))};
}

std::string PathOf(const Node* node) {
  std::string path = node->name;
  while ((node = node->Parent())) path = node->name + "/" + path;
  return path;
}

std::string Quoted(std::string_view name) { return "\"" + std::string(name) + "\""; }

// Returns how many letters must be changed, added or removed to turn one text into the other (the edit distance).
std::size_t Distance(std::string_view a, std::string_view b) {
  std::vector<std::size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (std::size_t i = 0; i < a.size(); ++i) {
    std::size_t diagonal = std::exchange(row[0], i + 1);
    for (std::size_t k = 0; k < b.size(); ++k) {
      const std::size_t changed = diagonal + (a[i] != b[k]);
      diagonal = row[k + 1];
      row[k + 1] = std::min({changed, row[k] + 1, diagonal + 1});
    }
  }
  return row.back();
}

// The message for a missing element: suggests a similar name, or lists the buttons of its screen.
std::string NotSeen(std::string_view name) {
  constexpr std::size_t kMaxDistance = 2, kShort = 4;
  const auto cut = name.rfind('/');
  const std::string_view own = name.substr(cut == name.npos ? 0 : cut + 1);
  std::set<std::string> near, buttons;
  const auto look = [&](auto& self, const Node& node) -> void {
    if (!node.ActiveSelf()) return;
    if (own.size() > kShort && Distance(node.name, own) <= kMaxDistance && Visible(node)) near.insert(node.name);
    for (const Node* child : node.Children()) self(self, *child);
  };
  for (Scene* scene : Scene::All())
    for (const Node* root : scene->Roots()) look(look, *root);
  if (cut != name.npos)
    for (const Node* screen : All(name.substr(0, cut)))
      for (const Button* button : screen->GetAllBelow<Button>())
        if (Visible(*button->node)) buttons.insert(button->node->name);
  std::string text = "is not to be seen";
  if (!near.empty()) return text + ", but " + Quoted(*near.begin()) + " is";
  if (!buttons.empty()) text += ". The buttons there:";
  for (const std::string& button : buttons) text += " " + button;
  return text;
}

// --- Where a test has failed ---

// Calls of helpers that haven't returned yet. The first one is in the test itself.
std::vector<TestLine> callers;

std::string PlaceOf(const TestLine& line) { return line.file_name() + (":" + std::to_string(line.line())); }

// Returns the source code of the call that begins in this line, as one line. Empty if the source file isn't there.
std::string CodeAt(const TestLine& line) {
  std::ifstream file(line.file_name());
  std::string text, code;
  for (unsigned skipped = 1; skipped < line.line(); ++skipped) std::getline(file, text);
  std::ptrdiff_t open = 0;  // brackets that are open at the end of `code`
  do {
    if (!std::getline(file, text)) return code;
    open += std::ranges::count(text, '(') - std::ranges::count(text, ')');
    code += (code.empty() ? "" : " ") + text.substr(std::min(text.size(), text.find_first_not_of(' ')));
  } while (open > 0);
  return code;
}

}  // namespace

DriveFailure::DriveFailure(const std::string& why, const TestLine& line)
    : runtime_error(callers.empty() ? PlaceOf(line) + ": " + why
                                    : CalledFrom::Test() + ": " + why + " (" + PlaceOf(line) + ")"),
      reason(why) {}
CalledFrom::CalledFrom(const TestLine& line) { callers.push_back(line); }
CalledFrom::~CalledFrom() { callers.pop_back(); }
std::string CalledFrom::Test() { return callers.empty() ? "" : PlaceOf(callers.front()); }

void Driver::Frame() { Engine::Current().RunFrame(kFrame); }
bool Driver::Over() const { return Application::Quitting(); }

// --- Time ---

void Driver::Wait(double seconds) {
  // While the game's time is stopped, real time is counted instead.
  for (double left = seconds; left > 1e-6 && !Over();) {
    Frame();
    left -= double(Time::Scale() > 0 ? Time::Delta() : Time::RealDelta());
  }
}

bool Driver::WaitFor(const std::function<bool()>& holds, double seconds) {
  // Counts real time, because the game's time may be stopped.
  for (const double end = Time::RealNow() + seconds; !holds(); Frame())
    if (Time::RealNow() >= end || Over()) return false;
  return true;
}

void Driver::Until(const std::function<bool()>& holds, double seconds, TestLine line) {
  if (!WaitFor(holds, seconds)) throw DriveFailure("waited in vain: " + CodeAt(line), line);
}

void Driver::Until(std::string_view name, double seconds, TestLine line) {
  if (!WaitFor([&] { return Sees(name); }, seconds)) throw DriveFailure(Quoted(name) + " did not appear", line);
}

void Driver::Gone(std::string_view name, double seconds, TestLine line) {
  if (!WaitFor([&] { return !Sees(name); }, seconds)) throw DriveFailure(Quoted(name) + " is still there", line);
}

// --- Looking ---

bool Driver::Sees(std::string_view name) const { return !All(name).empty(); }

Node& Driver::Find(std::string_view name, TestLine line) const {
  const std::vector<Node*> all = All(name);
  if (all.empty()) throw DriveFailure(Quoted(name) + " " + NotSeen(name), line);
  for (Node* node : all)
    if (OnScreen(PointOn(*node)) && CoverOf(*node).reached) return *node;
  return *all.front();
}

std::string Driver::Text(std::string_view name, TestLine line) const {
  const Node& node = Find(name, line);
  if (const auto* field = node.Get<InputField>()) return field->GetText();
  if (const auto* text = node.GetBelow<::Text>()) return text->GetText();
  throw DriveFailure(Quoted(name) + " has no text", line);
}

void Driver::Expect(std::string_view name, std::string_view text, TestLine line) {
  if (WaitFor([&] { return Sees(name) && Text(name, line) == text; }, kTextTimeout)) return;
  throw DriveFailure(Quoted(name) + " shows " + Quoted(Text(name, line)) + ", not " + Quoted(text), line);
}

void Driver::Shot(const std::string& file) {
  const Vec2 size = ScreenSize();
  if (!picture_) picture_ = std::make_unique<Picture>(int(size.x), int(size.y));
  if (!picture_->Save(file)) throw DriveFailure("the picture " + file + " could not be written");
}

// --- Touching ---

void Driver::TapAt(Vec2 screen) {
  Input::FeedDown(screen);
  Input::FeedUp(screen);
  Frame();
  Frame();  // a second frame, since the release is delivered one frame after the press
}

void Driver::DragAt(Vec2 screen, Vec2 by) {
  const Vec2 way = by * PixelsPerUnit();
  constexpr int kSteps = 12;
  Input::FeedDown(screen);
  Frame();
  for (int i = 1; i <= kSteps; ++i) {
    Input::FeedMove(screen + way * (float(i) / kSteps));
    Frame();
  }
  // the finger rests before it is lifted, so that the list doesn't continue to move
  for (int i = 0; i < 6; ++i) Frame();
  Input::FeedUp(screen + way);
  Frame();
}

void Driver::Drag(std::string_view name, Vec2 by, TestLine line) {
  Until(name, kPatience, line);
  DragAt(Input::WorldToScreen(PointOn(Find(name, line))), by);
}

namespace {

// Says why the node can't be pressed now. Empty if it can be pressed.
std::string Obstacle(const Node& node) {
  if (!OnScreen(PointOn(node))) return "is out of sight";
  const Cover cover = CoverOf(node);
  if (!cover.reached) return cover.node ? "is covered by " + PathOf(cover.node) : "takes no presses";
  if (!Input::Enabled()) return "cannot be pressed: the game takes no input";
  const auto* control = node.Get<Control>();
  if (control && !control->Usable()) return "is switched off";
  return {};
}

// The part of a list's view that is on the screen.
Rect OnScreenPart(const Node& view) {
  const Rect all = view.LocalRect();
  const Vec2 least = view.FromWorld(Input::ScreenToWorld({})),
             most = view.FromWorld(Input::ScreenToWorld(ScreenSize()));
  const Vec2 from{std::max(all.x, least.x), std::max(all.y, least.y)};
  return {from.x, from.y, std::min(all.x + all.width, most.x) - from.x, std::min(all.y + all.height, most.y) - from.y};
}

// The list whose edge hides an element, and how far to drag the list. `list` is null if the element isn't hidden.
struct Hidden {
  Ref<ScrollView> list;
  Vec2 way;
};
// True if the element is in the list, but covered by a bar at the list's end.
bool IsUnderBar(const Node& node, const ScrollView& list) {
  const Node* const cover = CoverOf(node).node;
  const Node* const middle = Input::At(Input::WorldToScreen(PointOn(*list.node)));
  return cover && !Related(cover, list.node) && middle && Related(middle, list.node);
}
Hidden HiddenIn(const Node& node) {
  auto* list = node.Parent() ? node.Parent()->GetAbove<ScrollView>() : nullptr;
  if (!list || !list->Running() || !list->content) return {};
  const Node& view = list->viewport ? *list->viewport : *list->node;
  const Rect room = OnScreenPart(view);
  const Vec2 at = view.FromWorld(PointOn(node));
  if (room.Contains(at) && !IsUnderBar(node, *list)) return {};
  // The list is dragged by half its size at most, so that the finger stays on it.
  const Vec2 most = room.Size() / 2, wanted = room.Center() - at;
  return {list,
          {list->horizontal ? std::clamp(wanted.x, -most.x, most.x) : 0,
           list->vertical ? std::clamp(wanted.y, -most.y, most.y) : 0}};
}

// Drags the list. False if it is at its end and doesn't move.
bool Scroll(Driver& driver, const Hidden& hidden) {
  const Ref<ScrollView> list = hidden.list;
  if (!list) return false;
  const Vec2 before = list->ContentPosition();
  const Node& view = list->viewport ? *list->viewport : *list->node;
  driver.DragAt(Input::WorldToScreen(view.ToWorld(OnScreenPart(view).Center() - hidden.way / 2)), hidden.way);
  return list && (list->ContentPosition() - before).Length() > 1;
}

// Returns the visible vertical lists that can be dragged, to search them for an element.
std::vector<Ref<ScrollView>> ListsInReach() {
  std::vector<Ref<ScrollView>> lists;
  for (Scene* scene : Scene::All())
    for (Node* root : scene->Roots())
      for (ScrollView* list : root->GetAllBelow<ScrollView>()) {
        if (!list->Running() || !list->vertical || !Visible(*list->node)) continue;
        const Node* const middle = Input::At(Input::WorldToScreen(PointOn(*list->node)));
        if (middle && Related(middle, list->node)) lists.emplace_back(list);
      }
  return lists;
}

// Scrolls through each list from its top to its end, until an element of that name appears.
void LookThroughLists(Driver& driver, std::string_view name) {
  for (const Ref<ScrollView>& list : ListsInReach()) {
    const float half = list ? OnScreenPart(list->viewport ? *list->viewport : *list->node).height / 2 : 0;
    while (!driver.Sees(name) && Scroll(driver, {list, {0, -half}})) {
    }
    while (!driver.Sees(name) && Scroll(driver, {list, {0, half}})) {
    }
  }
}

}  // namespace

Vec2 Driver::Reach(std::string_view name, const TestLine& line) {
  const double end = Time::RealNow() + kPatience, search = end - kPatience * 2 / 3;
  Hidden hidden;
  bool hasSearched = false;
  for (;;) {
    const std::string obstacle = Sees(name) ? Obstacle(Find(name)) : "hidden";
    if (obstacle.empty()) break;
    if (Sees(name)) hidden = HiddenIn(Find(name));
    // keeps scrolling until the element is in view
    if (Scroll(*this, hidden)) continue;
    if (!hasSearched && !Sees(name) && Time::RealNow() >= search) {
      hasSearched = true;
      LookThroughLists(*this, name);
      continue;
    }
    if (Time::RealNow() >= end || Over())
      throw DriveFailure(Quoted(name) + " " + (Sees(name) ? obstacle : NotSeen(name)), line);
    Frame();
  }
  return Input::WorldToScreen(PointOn(Find(name)));
}

void Driver::Tap(std::string_view name, TestLine line) { TapAt(Reach(name, line)); }

void Driver::Hold(std::string_view name, double seconds, TestLine line) {
  const Vec2 at = Reach(name, line);
  Input::FeedDown(at);
  Frame();
  Wait(seconds);
  Input::FeedUp(at);
  Frame();
  Frame();
}

void Driver::Type(std::string_view name, const std::string& text, TestLine line) {
  Tap(name, line);
  auto* field = Find(name, line).GetBelow<InputField>();
  if (!field || !field->Focused()) throw DriveFailure(Quoted(name) + " takes no text", line);
  // deletes from the end, because the tap may have put the cursor into the middle of the old text
  Input::FeedKey(Key::End);
  for (std::size_t i = field->GetText().size(); i > 0; --i) Input::FeedKey(Key::Backspace);
  Input::FeedText(text);
  Frame();
}

void Driver::PressKey(std::string_view key) {
  constexpr std::pair<std::string_view, Key> kKeys[] = {
      {"escape", Key::Escape}, {"enter", Key::Enter}, {"backspace", Key::Backspace},
      {"tab", Key::Tab},       {"space", Key::Space}, {"left", Key::Left},
      {"right", Key::Right},   {"up", Key::Up},       {"down", Key::Down},
      {"g", Key::G},           {"m", Key::M},         {"t", Key::T}};
  const auto known = std::ranges::find(kKeys, key, &std::pair<std::string_view, Key>::first);
  if (known == std::end(kKeys)) throw DriveFailure("there is no key " + Quoted(key));
  Input::FeedKey(known->second);
  Frame();
}
