#pragma once

#include "engine/ui/scroll_view.h"

// After a drag the list stands on a whole row, whose number can be asked for.
class ScrollSnap : public Component {
 public:
  Ref<ScrollView> scrollRect;  // without one: that on its node
  Ref<Node> grid;              // its children are the rows; without one: the list's content
  float itemHeight = 0;

  int GetTargetIndex() const { return _targetIndex; }

  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  Task<> Snap();
  int _targetIndex = 0;
};

// Hands every drag on to a second list as well: one that lies in another moves both.
class VerticalPassThroughScrollRect : public ScrollView {
 public:
  Ref<ScrollView> targetScrollRect;

  static bool ShouldPassEventToTarget(const PointerEvent& event) {  // it goes rather up or down
    return std::abs(event.delta.y) > std::abs(event.delta.x);
  }

  void OnPressForDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void CopyFrom(const Component& other) override;
};
