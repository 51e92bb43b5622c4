#pragma once

#include "engine/ui/scroll_view.h"

// Makes a list stop at a whole row after a drag. GetTargetIndex returns that row.
class ScrollSnap : public Component {
 public:
  Ref<ScrollView> scrollRect;  // null: the one on this node
  Ref<Node> grid;              // the parent of the rows; null: the list's content
  float itemHeight = 0;

  int GetTargetIndex() const { return _targetIndex; }

  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  Task<> Snap();
  int _targetIndex = 0;
};

// A list inside another one. Dragging it moves both.
class VerticalPassThroughScrollRect : public ScrollView {
 public:
  Ref<ScrollView> targetScrollRect;

  static bool ShouldPassEventToTarget(const PointerEvent& event) {  // true for a mostly vertical drag
    return std::abs(event.delta.y) > std::abs(event.delta.x);
  }

  void OnPressForDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void CopyFrom(const Component& other) override;
};
