#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10013/ui_theme.h"
#include "themes/themes.h"

namespace Theme10013 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{
        .panel = "UIBigwin_10013",
        .music = {"newcommon_bigwin", "newcommon_superwin", "newcommon_megawin", "newcommon_unlimitedwin"},
        .calls = {"win_bigwin", "win_superwin", "win_megawin", "win_unlimitedwin"},
        .end = "newcommon_bigwinend",
        .displayTime = 1.5F};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddFrame();
  for (int symbol = kFirstSymbol; symbol <= kLastSymbol; ++symbol)
    for (const Cell size : {Cell{2, 2}, {2, 3}, {3, 2}, {3, 3}}) AddMergedLook(kMachine, symbol, size);
  AddJackpots();
  AddMachine<MachineEntry<UITheme_10013, Cfg>>(kMachine, {.music = "basegame_bgm",
                                                          .wins = {"win", "win_ice", "nice_win", "nice_win_end"},
                                                          .jackpot = "",
                                                          .autoPause = {2.4F, 1}});
}

}  // namespace Theme10013
