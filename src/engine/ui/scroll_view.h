#pragma once

#include "engine/input.h"

// Lets the player scroll a content that is larger than the view. The content's anchoredPosition is the scroll position.
class ScrollView : public Component, public DragHandler, public WheelHandler {
 public:
  enum class Movement { Free, Elastic, Clamped };
  Ref<Node> content, viewport;  // `viewport`: the visible part; null: the whole node of this component
  bool horizontal = true, vertical = true;
  Movement movement = Movement::Elastic;
  bool inertia = true;
  float slowing = 0.135f;  // after the finger is lifted: fraction of the speed that is left after one second
  Notice<Vec2> onChange;   // called after each movement, with NormalizedPosition
  Notice<const PointerEvent&> onBeginDrag, onDrag, onEndDrag;

  Vec2 ContentPosition() const;
  void SetContentPosition(Vec2 anchored);  // moves the content to this position at once
  // The scroll position from 0 to 1, from left to right and from bottom to top. 0 if there is nothing to scroll.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  float HorizontalPosition() const { return NormalizedPosition().x; }
  float VerticalPosition() const { return NormalizedPosition().y; }
  void SetHorizontalPosition(float x) { SetNormalizedPosition({x, VerticalPosition()}); }
  void SetVerticalPosition(float y) { SetNormalizedPosition({HorizontalPosition(), y}); }
  Vec2 Velocity() const { return velocity_; }
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  void Stop() { velocity_ = {}; }
  bool Dragging() const { return dragging_; }

  void CopyFrom(const Component& other) override;
  void OnLateFrame() override;
  void OnDisable() override;
  void OnPressForDrag(const PointerEvent&) override;
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent&) override;
  void OnEndDrag(const PointerEvent&) override;
  void OnWheel(const PointerEvent&) override;

 private:
  const Node& View() const;
  Vec2 Overshoot(Vec2 moved) const;  // how far the content must move back after moving by `moved`
  void Move(Vec2 anchored);
  Vec2 velocity_, pressedAt_, contentAtPress_, told_;
  bool dragging_ = false;
};
