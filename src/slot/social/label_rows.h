#pragma once
// Rows for a tab of the top bar, such as the list of players. The bottom bar shows them while the tab is selected.
//
//   LabelRows::Put(*Rows, *node);

#include "engine/node.h"

class LabelRows : public Component {
 public:
  // `isUsual`: true: these rows are also shown while a tab without rows is selected.
  static LabelRows& Put(Node& rows, Node& label, bool isUsual = false);

 private:
  void OnFrame() override;
  bool IsChosen() const;
  bool IsOtherChosen() const;

  Ref<Node> label_;
  bool isUsual_ = false, isNew_ = true, isThere_ = false;
};
