#pragma once

#include "engine/frame.h"
#include "slot/views/slot_collect_score.h"

// Times for counting up the sum of a dialog. Call CountSum in the dialog's `fill`.
struct SumCount {
  float startDelay = 0, lasts = 2;  // in seconds; the sum is hidden during `startDelay`
};
inline void CountSum(Node& dialog, std::int64_t win, SumCount count) {
  const Ref<SlotCollectScore> score = dialog.Get<SlotCollectScore>();
  const Ref<Node> total = dialog.FindDeep("TextTotalWin");
  if (!score || !total) return;
  score->QuickStop({});
  const auto begin = [=, shown = Ref(&dialog)] {
    total->SetActive(true);
    score->ShowCoinCollect(
        {.parent = shown, .textTotalWin = total->Get<Text>(), .totalWin = win, .totalTime = count.lasts});
  };
  if (count.startDelay <= 0) return begin();
  total->SetActive(false);
  After(dialog, count.startDelay, begin);
}
