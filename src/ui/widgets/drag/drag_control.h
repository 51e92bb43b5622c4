#pragma once

#include "ui/widgets/drag/abstract_drag_control.h"

// A node that the player can drag over the screen, but only between the upper and the lower bar.
class DragControl : public AbstractDragControl {
 public:
  std::vector<Ref<Node>> rangeObj;  // the upper and the lower bar

  float OffSetHeight() const { return _offsetHeight; }  // smallest distance to the lower bar
  void OffSetHeight(float height) { _offsetHeight = height; }
  void ResetData();  // measures the screen and the node again, after their size has changed

  void LimitMoveRange(Vec2& pos) override;
  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  float BarHeight(std::size_t bar) const;
  Vec2 screen_, self_;  // sizes of the screen and of the node
  float _offsetHeight = 0;
};
