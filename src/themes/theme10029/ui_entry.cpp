#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10029/ui_theme.h"
#include "themes/themes.h"

namespace Theme10029 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10029", .sounds = "th10029_", .callsAfter = 0.5F, .cut = 1.3F, .exitTime = 0};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10029, Cfg>>(kMachine,
                                               {.music = "basegan_bgm",
                                                .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                .jackpotDialogs = {"UIJpDialog_10029"},
                                                .dialogTimes = {.start = {.inputDelay = 1.333F, .continueDelay = 0},
                                                                .collect = {.exitTime = 0.5F, .continueDelay = 0},
                                                                .jackpot = {.inputDelay = 0.6F, .exitTime = 0.6F}}});
}

}  // namespace Theme10029
