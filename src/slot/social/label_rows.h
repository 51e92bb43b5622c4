#pragma once
// A list that belongs to a tab at the top of the screen, such as the players at the table. The list itself is at the
// bottom, and is shown while the tab is selected.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // If `isUsual` is true, these rows are also shown while a tab without rows is selected.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
