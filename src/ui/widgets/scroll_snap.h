#pragma once

#include "engine/ui/scroll_view.h"

// After a drag, lets a list stop where a row begins. GetTargetIndex returns the index of that row.
class ScrollSnap : public Component {
 public:
  Ref<ScrollView> scrollRect;  // if null, the scroll view on this node is used
  Ref<Node> grid;              // the parent of the rows; if null, the content of the scroll view
  float itemHeight = 0;

  int GetTargetIndex() const { return _targetIndex; }

  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  Task<> Snap();
  int _targetIndex = 0;
};

// A list inside of another one, `targetScrollRect`. If the player drags the inner list, both lists move.
class VerticalPassThroughScrollRect : public ScrollView {
 public:
  Ref<ScrollView> targetScrollRect;

  // true if the player drags more up or down than sideways
  static bool ShouldPassEventToTarget(const PointerEvent& event) {
    return std::abs(event.delta.y) > std::abs(event.delta.x);
  }

  void OnPressForDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void CopyFrom(const Component& other) override;
};
