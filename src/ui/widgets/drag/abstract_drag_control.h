#pragma once

#include "engine/input.h"
#include "engine/tween.h"

enum class BackType {
  Ori,         // flies back to where it was pressed
  Vertical,    // flies back sideways only, and keeps its new height
  Horizontal,  // flies back up or down only, to its old height
};
enum class DragState { None, Pressed, Moving, Flying };

// A node that can be clicked and dragged. A short press is a click. After a longer press it follows the finger, and
// flies back when it is released.
class AbstractDragControl : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  BackType backType = BackType::Ori;
  float NeedPointDownTime = 0.05f;  // seconds of a press after which the node can be dragged
  Ref<Node> control;                // the node that moves; null: this one
  bool canControl = true, canClick = true;
  std::function<void()> callback;  // called for a click

  void SetBack(std::function<void()> call) { callback = std::move(call); }
  Vec2 OriPos() const { return oriPos; }
  void OriPos(Vec2 position) { oriPos = position; }
  DragState State() const { return state; }
  virtual void LimitMoveRange(Vec2&) {}  // corrects a position that isn't allowed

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

  Vec2 oriPos, offset;  // position at the press; the finger's distance from it
  float time = 0;
  DragState state = DragState::None;
  Ref<Tween> flight_;
};
