#pragma once
// What a label of the top bar has no room for below the coins stands between the machine's win and its buttons, as long
// as that label is the chosen one: who sits at the table, or who is around the player in a ranking.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // `isUsual`: they are also there while no other label has any.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
