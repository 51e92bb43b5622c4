#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10056/ui_theme.h"
#include "themes/themes.h"

namespace Theme10056 {

// The first bet level unlocks the two highest jackpots. The others are always unlocked.
class Entry_10056 : public MachineEntry<UITheme_10056> {
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    if (!levels.empty()) slot.UnLockJPList = {0, 0, 0, levels.front(), levels.front()};
  }
};

// A wild with a landing animation, as wilds count for the anticipation.
class WildAnim : public AbstractSlotSymbolAnim {
  void OnShowFirstStop() override { ShowSymbolAnim("start", false); }
};

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) {
    looks.push_back({.symbol = symbol});
    if (IsWild(symbol)) looks.back().moving = [](Node& root) { root.GetOrAdd<WildAnim>(); };
  }
  BlinkOnWin(looks, 1, 11);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<Entry_10056>(
      kMachine,
      {.wins = {"win", "", "nice_win", "nice_win_end"},
       .jackpot = "",
       .jackpots = {"mini_jackpot", "monir_jackpot", "major_jackpot", "grand_jackpot", "UltimateExplision_jackpot"},
       .dialogTimes = {.collect = {.inputDelay = 0.75F, .exitTime = 1.033F, .continueDelay = 0},
                       .jackpot = {.inputDelay = 1.9F, .exitTime = 0.917F}},
       .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10056
