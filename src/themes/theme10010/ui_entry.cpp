#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10010/ui_theme.h"
#include "themes/themes.h"

namespace Theme10010 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "1024 WAYS"; }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  BlinkOnWin(looks, 6, 11);
  AddSymbols("10010", std::move(looks));
  AddMachine<MachineEntry<UITheme_10010, Cfg>>("10010",
                                               {.music = "base_bgm",
                                                .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                .hasLockSounds = true,
                                                .jackpot = "jackpot_star",
                                                .jackpots = {"Minor jackpot", "Major jackpot", "Grand jackpot"},
                                                .dialogTimes = {.jackpot = {.pauseTime = 0.5F}}});
}

}  // namespace Theme10010
