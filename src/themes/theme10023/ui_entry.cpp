#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10023/ui_theme.h"
#include "themes/themes.h"

namespace Theme10023 {

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "30 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{
        .panel = "UIBigwin_10023",
        .music = {"newcommon_bigwin", "newcommon_superwin", "newcommon_megawin", "newcommon_unlimitedwin"},
        .calls = {"th10023_Big Win", "th10023_Super Win", "th10023_Mega Win", "th10023_Unlimited Win"},
        .end = "newcommon_bigwinend",
        .displayTime = 1.5F};
  }
};

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kPaying) looks.push_back({.symbol = symbol});
  for (const int wild : Saucers::kWilds) looks.push_back(StickyWildLook({.symbol = wild}));
  for (int sign = Saucers::kPlanet; sign <= Saucers::kLastSign; ++sign) looks.push_back({.symbol = sign});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10023, Cfg>>(kMachine, {.jackpot = "", .autoPause = {2.4F, 1}});
}

}  // namespace Theme10023
