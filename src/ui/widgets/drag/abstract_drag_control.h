#pragma once

#include "engine/input.h"
#include "engine/tween.h"

enum class BackType {
  Ori,         // the node flies back to where it was pressed
  Vertical,    // the node stays at its new height, and only flies back sideways
  Horizontal,  // the node stays where it is sideways, and only flies back to its old height
};
enum class DragState { None, Pressed, Moving, Flying };

// A node that the player can click and drag. When the finger is lifted, the node flies back.
class AbstractDragControl : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  BackType backType = BackType::Ori;
  float NeedPointDownTime = 0.05f;  // after this number of seconds, a press drags the node
  Ref<Node> control;                // the node that is moved; if null, this component's own node
  bool canControl = true, canClick = true;
  std::function<void()> callback;  // called when the node is clicked

  void SetBack(std::function<void()> call) { callback = std::move(call); }
  Vec2 OriPos() const { return oriPos; }
  void OriPos(Vec2 position) { oriPos = position; }
  DragState State() const { return state; }
  virtual void LimitMoveRange(Vec2&) {}  // corrects a position at which the node must not be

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

  Vec2 oriPos, offset;  // the node's position when it was pressed, and its distance from the finger
  float time = 0;
  DragState state = DragState::None;
  Ref<Tween> flight_;
};
