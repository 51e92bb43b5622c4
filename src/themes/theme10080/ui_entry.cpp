#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10080/cargo_board.h"
#include "themes/theme10080/ui_theme.h"
#include "themes/themes.h"

namespace Theme10080 {

namespace {

// Each of the server's three bets unlocks something:
// - the first and the third one: a jackpot
// - the second one: the lamps that lead to a super bonus
class Entry : public MachineEntry<UITheme_10080> {
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    if (levels.size() < 3) return;
    slot.UnLockJPList = {0, 0, levels[0], levels[2]};
    slot.UnLockBgCoin = levels[1];
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  CargoBoard::AddLooks();
  AddMachine<Entry>(kMachine,
                    {.jackpot = "",
                     .jackpots = {"mini_jackpot", "minor_jackpot", "major_jackpot", "grand_jackpot"},
                     .jackpotDialogs = {"Effect_10070_JP_MINI", "Effect_10070_JP_MINOR", "Effect_10070_JP_MAJOR",
                                        "Effect_10070_JP_GRAND"},
                     .dialogTimes = {.start = {.inputDelay = 0.5F, .exitTime = 0.333F, .continueDelay = 0},
                                     .collect = {.inputDelay = 0.533F, .exitTime = 0.6F, .continueDelay = 0},
                                     .jackpot = {.inputDelay = 0.75F, .exitTime = 0.683F, .continueDelay = 0}},
                     .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10080
