#include "engine/ui/scroll_view.h"

#include "engine/frame.h"
#include "engine/twin.h"

namespace {

constexpr float kSpring = 12;      // how fast content moves back that was dragged too far
constexpr float kAtRest = 3;       // in units per second; slower content stops
constexpr float kWheelStep = 250;  // distance in units for one notch of the mouse wheel

Rect InView(const Node& view, const Node& content, Vec2 moved) {
  // Avoids world coordinates: a screen that is just opening may have the scale 0.
  Matrix toView;
  for (const Node* node = &content; node && node != &view; node = node->Parent()) toView = node->ToParent() * toView;
  Rect rect = toView.Box(content.LocalRect());
  rect.x += moved.x, rect.y += moved.y;
  return rect;
}

// Returns how far the content must move back so that it covers the view again.
float Back(float low, float high, float roomLow, float roomHigh, bool fromHigh) {
  if (high - low <= roomHigh - roomLow) return fromHigh ? roomHigh - high : roomLow - low;
  constexpr float kExact = 0.01f;
  if (low > roomLow + kExact) return roomLow - low;
  if (high < roomHigh - kExact) return roomHigh - high;
  return 0;
}

}  // namespace

const Node& ScrollView::View() const { return viewport ? *viewport : *node; }

Vec2 ScrollView::Overshoot(Vec2 moved) const {
  const Rect room = View().LocalRect(), at = InView(View(), *content, moved);
  return {horizontal ? Back(at.Left(), at.Right(), room.Left(), room.Right(), false) : 0,
          vertical ? Back(at.Bottom(), at.Top(), room.Bottom(), room.Top(), true) : 0};
}

Vec2 ScrollView::ContentPosition() const { return content->anchoredPosition; }

void ScrollView::SetContentPosition(Vec2 anchored) {
  Move(anchored);
  Stop();
}

void ScrollView::Move(Vec2 anchored) {
  if (!horizontal) anchored.x = content->anchoredPosition.x;
  if (!vertical) anchored.y = content->anchoredPosition.y;
  content->anchoredPosition = anchored;
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content) return {};
  const Rect room = View().LocalRect(), at = InView(View(), *content, {});
  const auto part = [](float hidden, float more) { return more > 0.01f ? hidden / more : 0; };
  return {part(room.Left() - at.Left(), at.width - room.width),
          part(room.Bottom() - at.Bottom(), at.height - room.height)};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content) return;
  const Rect room = View().LocalRect(), at = InView(View(), *content, {});
  const Vec2 more{std::max(0.f, at.width - room.width), std::max(0.f, at.height - room.height)};
  Move(content->anchoredPosition + Vec2{room.Left() - at.Left(), room.Bottom() - at.Bottom()} - position * more);
}

void ScrollView::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ScrollView&>(other);
  content = TwinOf(from.content, from, *this), viewport = TwinOf(from.viewport, from, *this);
  horizontal = from.horizontal, vertical = from.vertical, movement = from.movement;
  inertia = from.inertia, slowing = from.slowing;
}

void ScrollView::OnLateFrame() {
  if (!content) return;
  const float seconds = std::min(Time::RealDelta(), 0.1f);
  if (!dragging_ && seconds > 0) {
    Vec2 moved = inertia ? velocity_ * seconds : Vec2{};
    velocity_ = velocity_ * std::pow(slowing, seconds);
    if (velocity_.Length() < kAtRest) velocity_ = {};
    const Vec2 back = movement == Movement::Free ? Vec2{} : Overshoot(moved);
    if (movement == Movement::Clamped) moved += back;
    if (movement == Movement::Elastic) {
      const float part = back.Length() < 0.5f ? 1 : std::min(1.f, kSpring * seconds);
      moved += back * part;
    }
    if (back.x != 0) velocity_.x = 0;
    if (back.y != 0) velocity_.y = 0;
    if (moved != Vec2{}) Move(content->anchoredPosition + moved);
  }
  if (content->anchoredPosition == told_) return;
  told_ = content->anchoredPosition;
  onChange(NormalizedPosition());
}

void ScrollView::OnDisable() {
  dragging_ = false;
  Stop();
}

void ScrollView::OnPressForDrag(const PointerEvent&) { Stop(); }

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!content) return;
  dragging_ = true;
  Stop();
  pressedAt_ = event.In(View());
  contentAtPress_ = content->anchoredPosition;
  onBeginDrag(event);
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!dragging_ || !content) return;
  const Vec2 wanted = contentAtPress_ + event.In(View()) - pressedAt_;
  Vec2 moved = wanted - content->anchoredPosition;
  if (!horizontal) moved.x = 0;
  if (!vertical) moved.y = 0;
  if (movement != Movement::Free) {
    const Vec2 back = Overshoot(moved);
    // beyond its limits, elastic content follows the finger only partly
    moved += movement == Movement::Clamped ? back : back * 0.55f;
  }
  Move(content->anchoredPosition + moved);
  if (const float seconds = Time::RealDelta(); seconds > 0) velocity_ = Lerp(velocity_, moved / seconds, 0.5f);
  onDrag(event);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (!std::exchange(dragging_, false)) return;
  onEndDrag(event);
}

// Each notch of the wheel scrolls by one step, in a smooth motion.
void ScrollView::OnWheel(const PointerEvent& event) {
  if (!content) return;
  const float up = event.scroll.y * kWheelStep;
  Vec2 moved{horizontal && !vertical ? up : -event.scroll.x * kWheelStep, vertical ? -up : 0};
  if (inertia) return void(velocity_ += moved * -std::log(slowing));
  if (movement != Movement::Free) moved += Overshoot(moved);
  Move(content->anchoredPosition + moved);
}
