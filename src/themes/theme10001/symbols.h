#pragma once
// What the machine's symbols do: coins show their worth, piggies what they bring, jackpots move while one is won.

#include "engine/animator.h"
#include "slot/board/slot_game.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

void AddSymbols();  // their templates

// A piggy that moves above the reels.
class UISymbolAnim_2021_10001 : public AbstractSlotSymbolAnim {
 public:
  // The picture plays, then shows the coins and the free games; ends with the show.
  Task<> ShowOnePiggyValues(int symbolID, std::int64_t gold, int freeTimes);

  void OnShowFirstStop() override;
  void OnShowWin() override {}
  void OnClear() override;

 protected:
  void OnWake() override;

 private:
  Ref<Animator> root_;
  Ref<Text> textGold_, textFreeTimes_;
};

class UIJPSymbolAnim_10001 : public AbstractSlotSymbolAnim {
 public:
  // With `value` they play while their jackpot is shown; without they idle.
  void ShowAlive(bool value, SlotGame& board);

  void OnShowFirstStop() override;
  void ShowScatterFreeAnim() override;
  void OnShowWin() override {}
  void OnHideWin() override;
  void OnDisable() override;

 protected:
  void OnWake() override;

 private:
  void ShowStanding(bool shown);
  Ref<SlotGame> slotGame_;
};

}  // namespace Theme10001
