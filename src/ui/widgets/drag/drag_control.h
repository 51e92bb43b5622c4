#pragma once

#include "ui/widgets/drag/abstract_drag_control.h"

// Stays on the screen, below the upper and above the lower of two bars.
class DragControl : public AbstractDragControl {
 public:
  std::vector<Ref<Node>> rangeObj;  // the upper bar's area, the lower one's

  float OffSetHeight() const { return _offsetHeight; }  // to keep from the lower bar
  void OffSetHeight(float height) { _offsetHeight = height; }
  void ResetData();  // the screen or the control has another size

  void LimitMoveRange(Vec2& pos) override;
  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  float BarHeight(std::size_t bar) const;
  Vec2 screen_, self_;  // their sizes
  float _offsetHeight = 0;
};
