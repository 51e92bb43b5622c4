#pragma once
// The machine's symbols: coins, piggies and jackpots.

#include "engine/animator.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

namespace Theme10001 {

void AddSymbols();
std::vector<Symbol> SymbolTable();  // the symbols of every board

void ShowScatters(SlotGame& board);  // animates the symbols that have won free games
// Animates the jackpot symbols, shows the jackpot's dialog, and adds the jackpot to the turn's win.
Task<> PayJackpot(SlotGame& board, msg::Sub<Slot2::TJpWin> won, bool isFree = false);
// Shows each piggy's prize, one after the other.
Task<> ShowPiggies(SlotGame& board, std::int64_t eachPays, bool isReEnter);

// An animated piggy in front of the reels.
class UISymbolAnim_2021_10001 : public AbstractSlotSymbolAnim {
 public:
  // Animates the piggy, then shows its coins and free games.
  Task<> ShowOnePiggyValues(int symbolID, std::int64_t gold, int freeTimes);

  void OnShowFirstStop() override;
  void ShowScatterFreeAnim() override;
  void OnShowWin() override {}
  void OnClear() override;

 private:
  Element<Animator> root{*this, "root"};  // animates the prize on the piggy
  Element<Text> TextGold{*this, "TextGold"}, TextFreeTimes{*this, "TextFreeTimes"};
};

class UIJPSymbolAnim_10001 : public AbstractSlotSymbolAnim {
 public:
  // Plays the winning animation if `value` is true, else the idle animation.
  void ShowAlive(bool value, SlotGame& board);

  void OnShowFirstStop() override {
    ShowSymbolAnim("start", false);
    AddAnimation(0, "loop", true);
  }
  void ShowScatterFreeAnim() override { ShowSymbolAnim("play", false); }
  void OnShowWin() override {}
  void OnDisable() override { ShowStanding(true); }

 private:
  void ShowStanding(bool isShown);  // shows or hides the static jackpot symbols on the reels
  Ref<SlotGame> slotGame_;
};

}  // namespace Theme10001
