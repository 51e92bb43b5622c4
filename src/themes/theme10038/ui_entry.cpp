#include "slot/config/big_win_style.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10038/ui_theme.h"
#include "themes/themes.h"

namespace Theme10038 {

struct Cfg : PlainCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    constexpr float kLeaves = 2;
    return BigWinStyle{.until = {9.2F, 16.2F, 26.2F, 26.2F}, .stands = 1.2F, .cut = 2.167F, .leaves = kLeaves};
  }
};

// The bet only unlocks the upper two jackpots.
class Entry : public PlainEntry<UITheme_10038, Cfg> {
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    constexpr std::size_t kTiers = 4;
    slot.UnLockJPList = levels;
    slot.UnLockJPList.resize(kTiers);
    std::ranges::sort(slot.UnLockJPList);
    slot.UnLockJPList[Mini] = slot.UnLockJPList[Minor] = std::numeric_limits<std::int64_t>::max();
    slot.UnLockBgCoin = 0;
  }
};

void Add() {
  AddHouseFrames();
  AddMansionPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry>(kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                    .jackpots = {"Mini_jackpot", "Minor_jackpot", "Major_jackpot", "Grand_jackpot"},
                                    .dialogTimes = {.jackpot = {.leaves = 0.9F}, .jackpotFades = true},
                                    .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10038
