#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10020/ui_theme.h"
#include "themes/themes.h"

namespace Theme10020 {

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "25 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10020", .sounds = "th10020_", .cut = 1.16F, .exitTime = 0};
  }
};

void Add() {
  AddWeb();
  std::vector<SymbolLook> looks = {{.symbol = kWild}, {.symbol = Candies::kStack, .sprite = kWeb, .size = 134}};
  for (const int symbol : kPaying) looks.push_back({.symbol = symbol});
  for (int i = 0; i < Candies::kColours; ++i) looks.push_back({.symbol = Candies::kFirstCandy + i});
  for (int i = 0; i < Candies::kPots; ++i) looks.push_back({.symbol = Candies::kFirstPot + i});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10020, Cfg>>(
      kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .dialogTimes = {.start = {.exitTime = 0.6F}, .collect = {.exitTime = 0.6F}}});
}

}  // namespace Theme10020
