#pragma once
// A list that belongs to a tab at the top of the screen, such as the players at the table. The list itself is at the
// bottom, and is shown while the tab is selected.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // Shows `rows` in the bottom bar while `label` is visible. If `isUsual` is true, also shows `rows` while no other
  // label has rows in the bar.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
