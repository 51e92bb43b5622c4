#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10019/ui_theme.h"
#include "themes/themes.h"

namespace Theme10019 {

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10019", .sounds = "th10019_", .cut = 1, .exitTime = 0};
  }
};

void Add() {
  AddHouseFrames();
  AddWolfPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols)
    looks.push_back({.symbol = symbol, .standing = [](Node& root) { root.GetOrAdd<WolfSymbol>(); }});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10019, Cfg>>(
      kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .dialogTimes = {.start = {.exitTime = 0.6F}, .collect = {.inputDelay = 0.833F, .exitTime = 0.6F}}});
}

}  // namespace Theme10019
