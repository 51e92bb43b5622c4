#include "engine/input.h"

#include "engine/draw/scan.h"
#include "engine/frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen.h"

namespace {

// distance in units of the interface; a finger that moves further drags instead of tapping
constexpr float kDragStart = 10;
constexpr double kDoubleClick = 0.3;  // longest time between the two clicks of a double click, in seconds

struct Fed {
  enum class Kind { Down, Move, Up, Wheel, Key, Text } kind;
  int finger = 0;
  Vec2 at, by;
  Key key = Key::Other;
  std::string text;
};

struct Finger {
  PointerEvent event;
  bool held = false;
  long pressedIn = -1, releasedIn = -1;  // frame numbers of the last press and the last release
  // - `down`, `click`, `drag`: the nodes that get the events of this finger
  // - `clicked`: the node of the last click, to recognise double clicks
  Ref<Node> down, click, drag, clicked;
  Vec2 touched;  // the position that was pressed, in the coordinates of the node `click`
  double clickedAt = -1;
};

struct State {
  std::uint64_t engine = 0;
  std::deque<Fed> fed;
  std::map<int, Finger> fingers;
  std::vector<Touch> touches;
  std::vector<Key> keys;
  Ref<Component> focused;
  bool enabled = true;
};
State state;

void Deliver();

State& Now() {
  Engine& engine = Engine::Current();
  if (state.engine != engine.Number()) {
    state = {};
    state.engine = engine.Number();
    engine.At(FrameStep::Input, Deliver);
    engine.At(FrameStep::Quit, [] { state = {}; });
  }
  return state;
}

// True if a running component on the node implements this handler.
template <class Handler>
bool Hears(const Node& node) {
  return std::ranges::any_of(node.Components(), [](Component* component) {
    return component->Running() && dynamic_cast<Handler*>(component);
  });
}

// Finds the nearest node with this handler: `from` itself, or else its parent, grandparent and so on.
template <class Handler>
Node* NearestWith(Node* from) {
  while (from && !Hears<Handler>(*from)) from = from->Parent();
  return from;
}

template <class Handler>
void Tell(const Ref<Node>& node, void (Handler::*ear)(const PointerEvent&), const PointerEvent& event) {
  if (!node) return;
  std::vector<Ref<Component>> components(node->Components().begin(), node->Components().end());
  for (const Ref<Component>& component : components)
    if (auto* hears = component && component->Running() ? dynamic_cast<Handler*>(component.Get()) : nullptr)
      Guarded("input", [&] { (hears->*ear)(event); });
}

// Returns the element that gets a press at this position. If nothing there can be clicked, a small button close to it
// gets the press.
Node* Pressed(Vec2 screen) {
  // Buttons smaller than this, in units of the interface, also get presses close to them.
  constexpr float kSmall = 72;
  std::vector<Vec2> places{screen};
  for (const float units : {6.F, 12.F, 18.F})
    for (const Vec2 way : {Vec2{0, 1}, Vec2{0, -1}, Vec2{1, 0}, Vec2{-1, 0}})
      places.push_back(screen + way * (units * PixelsPerUnit()));
  const std::vector<Node*> found = Input::At(places);
  Node* const exact = found.front();
  if (NearestWith<PointerClickHandler>(exact)) return exact;
  const auto isMeant = [&](Node* node) {
    const Node* const button = NearestWith<PointerClickHandler>(node);
    if (!button || NearestWith<DragHandler>(button->Parent()) != NearestWith<DragHandler>(exact)) return false;
    const Rect room = button->WorldRect();
    return std::min(room.width, room.height) < kSmall;
  };
  const auto near = std::ranges::find_if(found, isMeant);
  return near == found.end() ? exact : *near;
}

void Down(Finger& finger, const Fed& fed) {
  finger.held = true;
  finger.pressedIn = Time::Frame();
  Node* over = Pressed(fed.at);
  PointerEvent event;
  event.pointer = fed.finger;
  event.position = event.pressPosition = fed.at;
  event.over = event.pressed = over;
  const bool again = over && finger.clicked.Get() == over && Time::RealNow() - finger.clickedAt < kDoubleClick;
  event.clicks = again ? finger.event.clicks + 1 : 1;
  finger.event = event;

  Node* down = NearestWith<PointerDownHandler>(over);
  finger.down = down ? down : NearestWith<PointerUpHandler>(over);
  finger.click = NearestWith<PointerClickHandler>(over);
  if (finger.click) finger.touched = event.In(*finger.click);
  finger.drag = NearestWith<DragHandler>(over);
  if (Component* focused = state.focused.Get();
      focused && (!over || (over != focused->node && !over->IsBelow(focused->node))))
    Input::Focus(nullptr);
  Tell(down, &PointerDownHandler::OnPointerDown, event);
  Tell(finger.drag, &DragHandler::OnPressForDrag, event);
}

void Move(Finger& finger, const Fed& fed) {
  PointerEvent& event = finger.event;
  event.delta = fed.at - event.position;
  event.position = fed.at;
  if (!finger.held || event.delta == Vec2{}) return;
  event.over = Input::At(fed.at);
  if (!event.dragging) {
    if ((event.position - event.pressPosition).Length() < kDragStart * PixelsPerUnit()) return;
    event.dragging = true;
    event.delta = event.position - event.pressPosition;
    Tell(finger.drag, &DragHandler::OnBeginDrag, PointerEvent(event));
  }
  Tell(finger.drag, &DragHandler::OnDrag, PointerEvent(event));
}

void Up(Finger& finger, const Fed& fed) {
  if (!finger.held) return;
  Move(finger, fed);
  finger.held = false;
  finger.releasedIn = Time::Frame();
  PointerEvent event = finger.event;
  event.over = Pressed(fed.at);
  Tell(finger.down, &PointerUpHandler::OnPointerUp, event);
  // True if the finger has dragged something. A drag that nothing handles can still be a click.
  const bool strayed = event.dragging && finger.drag;
  const auto isOver = [&] { return NearestWith<PointerClickHandler>(event.over.Get()) == finger.click.Get(); };
  // Checks the position again: a button that has shrunk while it was held is back at its full size now.
  if (!strayed && finger.click && !isOver()) event.over = Pressed(fed.at);
  // If the button has moved away while the finger stayed where it was, this is a click, too.
  if (!event.dragging && finger.click && !isOver())
    event.over = Pressed(Input::WorldToScreen(finger.click->ToWorld(finger.touched)));
  if (!strayed && finger.click && isOver()) {
    finger.clicked = event.over;
    finger.clickedAt = Time::RealNow();
    Tell(finger.click, &PointerClickHandler::OnPointerClick, event);
  }
  if (event.dragging) Tell(finger.drag, &DragHandler::OnEndDrag, event);
  finger.event.dragging = false;
  finger.down = finger.click = finger.drag = nullptr;
}

void Keyboard(const Fed& fed) {
  if (fed.kind == Fed::Kind::Key) state.keys.push_back(fed.key);
  Component* focused = state.focused.Get();
  if (!focused || !focused->Running()) return;
  auto& hears = dynamic_cast<KeyHandler&>(*focused);
  Guarded("input", [&] { fed.kind == Fed::Kind::Key ? hears.OnKey(fed.key) : hears.OnTyped(fed.text); });
}

void Take(const Fed& fed) {
  if (fed.kind == Fed::Kind::Key || fed.kind == Fed::Kind::Text) return Keyboard(fed);
  Finger& finger = state.fingers[fed.finger];
  if (fed.kind == Fed::Kind::Wheel) {
    PointerEvent event;
    event.position = fed.at, event.scroll = fed.by;
    event.over = Input::At(fed.at);
    Tell(NearestWith<WheelHandler>(event.over.Get()), &WheelHandler::OnWheel, event);
  } else if (fed.kind == Fed::Kind::Down) {
    Down(finger, fed);
  } else if (fed.kind == Fed::Kind::Move) {
    Move(finger, fed);
  } else {
    Up(finger, fed);
  }
}

void Deliver() {
  state.keys.clear();
  // Delivers at most one press or release per finger and frame. Code that looks once per frame would miss a second one.
  while (!state.fed.empty()) {
    const Fed fed = state.fed.front();
    const Finger& finger = state.fingers[fed.finger];
    if (fed.kind == Fed::Kind::Up && finger.pressedIn == Time::Frame()) break;
    if (fed.kind == Fed::Kind::Down && finger.releasedIn == Time::Frame()) break;
    state.fed.pop_front();
    if (state.enabled) Take(fed);
  }
  state.touches.clear();
  for (auto& [number, finger] : state.fingers) {
    const long frame = Time::Frame();
    if (!finger.held && finger.releasedIn != frame) continue;
    const TouchPhase phase = finger.releasedIn == frame     ? TouchPhase::Ended
                             : finger.pressedIn == frame    ? TouchPhase::Began
                             : finger.event.delta != Vec2{} ? TouchPhase::Moved
                                                            : TouchPhase::Resting;
    state.touches.push_back({number, finger.event.position, phase});
    finger.event.delta = {};
  }
}

std::vector<Sight> sights;

// Calls `take` for each element that could get a press at this position, the uppermost first, until `take` returns
// false.
void EachAt(Vec2 screen, const std::function<bool(Node*)>& take) {
  const Vec2 world = Input::ScreenToWorld(screen);
  for (auto sight = sights.rbegin(); sight != sights.rend(); ++sight) {
    if (sight->part == Part::Particles || !sight->blocksRays || !static_cast<Graphic*>(sight->what)->rayTarget)
      continue;
    Node* node = sight->what->node;
    if (!sight->clip.Contains(world) || !sight->Place().Contains(sight->toWorld.Inverse().Apply(world))) continue;
    const bool filtered = std::ranges::any_of(node->Components(), [&](const Component* component) {
      const auto* filter = component->Running() ? dynamic_cast<const RayFilter*>(component) : nullptr;
      return filter && !filter->Takes(screen);
    });
    if (!filtered && !take(node)) return;
  }
}

}  // namespace

Vec2 PointerEvent::World() const { return Input::ScreenToWorld(position); }
Vec2 PointerEvent::In(const Node& node) const { return Input::ScreenToLocal(node, position); }

namespace Input {

std::span<const Touch> Touches() { return Now().touches; }
Vec2 PointerPosition() { return Now().fingers[0].event.position; }
bool PointerHeld() { return Now().fingers[0].held; }
bool PointerPressed() { return Now().fingers[0].pressedIn == Time::Frame(); }
bool PointerReleased() { return Now().fingers[0].releasedIn == Time::Frame(); }
bool KeyPressed(Key key) { return std::ranges::find(Now().keys, key) != state.keys.end(); }

Vec2 ScreenToWorld(Vec2 screen) { return (screen - ScreenSize() / 2) / PixelsPerUnit(); }
Vec2 WorldToScreen(Vec2 world) { return world * PixelsPerUnit() + ScreenSize() / 2; }
Vec2 ScreenToLocal(const Node& node, Vec2 screen) { return node.FromWorld(ScreenToWorld(screen)); }

std::vector<Node*> AllAt(Vec2 screen) {
  std::vector<Node*> found;
  Scan(sights, ScanFor::Presses);
  EachAt(screen, [&](Node* node) {
    if (found.empty() || found.back() != node) found.push_back(node);
    return true;
  });
  return found;
}

std::vector<Node*> At(std::span<const Vec2> places) {
  std::vector<Node*> found(places.size());
  Scan(sights, ScanFor::Presses);
  for (std::size_t i = 0; i < places.size(); ++i)
    EachAt(places[i], [&](Node* node) {
      found[i] = node;
      return false;
    });
  return found;
}

Node* At(Vec2 screen) { return At(std::span(&screen, 1)).front(); }

bool OverInterface() { return At(PointerPosition()) != nullptr; }

Component* Focused() { return Now().focused.Get(); }

void Focus(Component* component) {
  Component* before = Now().focused.Get();
  if (component == before) return;
  if (component && !dynamic_cast<KeyHandler*>(component))
    throw std::invalid_argument(component->node->name + " does not hear the keyboard");
  state.focused = component;
  for (Component* told : {before, component})
    if (told) Guarded("focus", [&] { dynamic_cast<KeyHandler&>(*told).OnFocus(told == component); });
}

void SetEnabled(bool enabled) {
  if (Now().enabled == enabled) return;
  if (!enabled)
    for (auto& [number, finger] : state.fingers) {
      finger.click = nullptr;
      Up(finger, {Fed::Kind::Up, number, finger.event.position, {}, {}, {}});
    }
  state.enabled = enabled;
}
bool Enabled() { return Now().enabled; }

void FeedDown(Vec2 screen, int finger) { Now().fed.push_back({Fed::Kind::Down, finger, screen, {}, {}, {}}); }
void FeedMove(Vec2 screen, int finger) { Now().fed.push_back({Fed::Kind::Move, finger, screen, {}, {}, {}}); }
void FeedUp(Vec2 screen, int finger) { Now().fed.push_back({Fed::Kind::Up, finger, screen, {}, {}, {}}); }
void FeedWheel(Vec2 screen, Vec2 by) { Now().fed.push_back({Fed::Kind::Wheel, 0, screen, by, {}, {}}); }
void FeedKey(Key key) { Now().fed.push_back({Fed::Kind::Key, 0, {}, {}, key, {}}); }
void FeedText(const std::string& text) { Now().fed.push_back({Fed::Kind::Text, 0, {}, {}, {}, text}); }

}  // namespace Input
