#include "slot/config/big_win_style.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10029/ui_theme.h"
#include "themes/themes.h"

namespace Theme10029 {

namespace {

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10029", .sounds = "th10029_", .callsAfter = 0.5F, .cut = 1.3F, .leaves = 0};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<PlainEntry<UITheme_10029, Cfg>>(kMachine,
                                                  {.music = "basegan_bgm",
                                                   .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                   .jackpotDialogs = {"UIJpDialog_10029"},
                                                   .dialogTimes = {.start = {.deaf = 1.333F, .goesOn = 0},
                                                                   .collect = {.leaves = 0.5F, .goesOn = 0},
                                                                   .jackpot = {.deaf = 0.6F, .leaves = 0.6F}}});
}

}  // namespace Theme10029
