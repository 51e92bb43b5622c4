#pragma once
// Counts up a win in a dialog. A tap jumps to the end.

#include <functional>

#include "api/base_classes.h"
#include "engine/tween.h"
#include "engine/ui.h"

struct SlotCollectScoreData {
  Ref<Node> parent;  // parent of an invisible button; a tap on this button ends the counting
  Ref<Text> textTotalWin;
  std::int64_t totalWin = 0, oldValue = 0;
  int overPower = 12;
  float totalTime = 2;
  bool bAddClose = false;
  std::function<void()> closeBack;  // called after a tap has ended the counting
};

class SlotCollectScore : public AbstractMonoController {
 public:
  float lockTime = 0;  // seconds in which taps are ignored

  void ShowCoinCollect(SlotCollectScoreData data);
  void QuickStop(std::function<void()> closeBack);

 private:
  void AddButtonClose();
  SlotCollectScoreData data_;
  Ref<Tween> count_;
  Ref<Button> buttonClose_;
  double shownAt_ = 0;
};
