#include "slot/machine/machine_entry.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10062/ui_theme.h"
#include "themes/themes.h"

namespace Theme10062 {

class UIEntry_10062 : public MachineEntry<UITheme_10062> {
  // `levels`: the lowest bet for each jackpot. The first of these bets also unlocks the meter for super free games.
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    slot.UnLockBgCoin = levels.empty() ? 0 : levels.front();
    slot.UnLockJPList = levels;
    slot.UnLockJPList.resize(ZombieLab::kJackpots);
    std::ranges::sort(slot.UnLockJPList);
  }
};

void Add() {
  AddBolts();
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(StickyWildLook({.symbol = ZombieLab::kAlive}));
  AddSymbols("10062", std::move(looks));
  AddMachine<UIEntry_10062>("10062", {.music = "bgm_ng",
                                      .wins = {"win_line1", "win_line1_end", "win_line2", "win_line2_end"},
                                      .jackpot = "jp_trigger",
                                      .jackpots = {"jp_popup_mini", "jp_popup_minor", "jp_popup_major", "jp_popup_maxi",
                                                   "jp_popup_mega", "jp_popup_grand"},
                                      .dialogTimes = {.start = {.exitTime = 0.5F},
                                                      .collect = {.continueDelay = 0},
                                                      .jackpot = {.inputDelay = 0.75F, .continueDelay = 0}},
                                      .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10062
