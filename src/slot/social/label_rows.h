#pragma once
// Rows that belong to a label of the top bar, such as a list of the players at the table. While the label is selected,
// its rows are shown in the bottom bar, above the buttons.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // `isUsual`: true for the default rows, which are also shown while a label without rows is selected.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
