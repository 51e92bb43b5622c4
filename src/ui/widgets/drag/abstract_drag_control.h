#pragma once

#include "engine/input.h"
#include "engine/tween.h"

enum class BackType {
  Ori,         // to where it was pressed
  Vertical,    // to the side, at the height that it reached
  Horizontal,  // to its height, below or above where it was let go
};
enum class DragState { None, Pressed, Moving, Flying };

// A short press on the node is a click; held a little longer it follows the finger, and flies back when it is let go.
class AbstractDragControl : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  BackType backType = BackType::Ori;
  float NeedPointDownTime = 0.05f;  // seconds until it can be dragged
  Ref<Node> control;                // what moves; without one: its own node
  bool canControl = true, canClick = true;
  std::function<void()> callback;  // of a click

  void SetBack(std::function<void()> call) { callback = std::move(call); }
  Vec2 OriPos() const { return oriPos; }
  void OriPos(Vec2 position) { oriPos = position; }
  DragState State() const { return state; }
  virtual void LimitMoveRange(Vec2&) {}  // keeps the wanted position where it may be

  void OnWake() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void CopyFrom(const Component& other) override;

 protected:
  Vec2 movePos;

 private:
  Vec2 InParent(const PointerEvent& event) const;
  void FlyBack();

  Vec2 oriPos, offset;  // where it was pressed; from there to the finger
  float time = 0;
  DragState state = DragState::None;
  Ref<Tween> flight_;
};
