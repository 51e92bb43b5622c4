#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10038/ui_theme.h"
#include "themes/themes.h"

namespace Theme10038 {

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    constexpr float kExitTime = 2;
    return BigWinStyle{.until = {9.2F, 16.2F, 26.2F, 26.2F},
                       .displayTime = 1.2F,
                       .cut = 2.267F,
                       .exitTime = kExitTime,
                       .paysFirst = true};
  }
};

// MAJOR and GRAND need a minimum bet. MINI and MINOR can be won at any bet.
class Entry : public MachineEntry<UITheme_10038, Cfg> {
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
  AddMachine<Entry>(kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                               .jackpots = {"Mini_jackpot", "Minor_jackpot"},  // the mansion's rows call the others
                               .dialogTimes = {.jackpot = {.exitTime = 0.9F}, .jackpotMusic = DialogMusic::Fades},
                               .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10038
