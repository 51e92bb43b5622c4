#pragma once
// What the machine's symbols do: coins show their worth, piggies what they bring, jackpots move while one is won.

#include "engine/animator.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

namespace Theme10001 {

void AddSymbols();                  // their templates
std::vector<Symbol> SymbolTable();  // of each board

void ShowScatters(SlotGame& board);  // those that brought a free game come forward
// The jackpot's symbols play, then its dialog shows it, and it joins the turn's win. The music of free games goes on.
Task<> PayJackpot(SlotGame& board, msg::Sub<Slot2::TJpWin> won, bool isFree = false);
Task<> ShowPiggies(SlotGame& board, std::int64_t eachPays, bool isReEnter);  // one after the other

// A piggy that moves above the reels.
class UISymbolAnim_2021_10001 : public AbstractSlotSymbolAnim {
 public:
  // The piggy plays, then shows the coins and the free games; ends with the show.
  Task<> ShowOnePiggyValues(int symbolID, std::int64_t gold, int freeTimes);

  void OnShowFirstStop() override;
  void ShowScatterFreeAnim() override;
  void OnShowWin() override {}
  void OnClear() override;

 private:
  Element<Animator> root{*this, "root"};  // the award
  Element<Text> TextGold{*this, "TextGold"}, TextFreeTimes{*this, "TextFreeTimes"};
};

class UIJPSymbolAnim_10001 : public AbstractSlotSymbolAnim {
 public:
  // With `value` it plays while its jackpot is shown; without, it idles.
  void ShowAlive(bool value, SlotGame& board);

  void OnShowFirstStop() override {
    ShowSymbolAnim("start", false);
    AddAnimation(0, "loop", true);
  }
  void ShowScatterFreeAnim() override { ShowSymbolAnim("play", false); }
  void OnShowWin() override {}
  void OnDisable() override { ShowStanding(true); }

 private:
  void ShowStanding(bool shown);  // the jackpots on the reels below
  Ref<SlotGame> slotGame_;
};

}  // namespace Theme10001
