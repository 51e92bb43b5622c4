#pragma once
// More rows for a label of the top bar, such as the players at the table, or a ranking around the player. They are in
// the bottom bar, above its buttons, while their label is selected.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // `isUsual`: true: these rows are also shown while the selected label has no rows of its own.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
