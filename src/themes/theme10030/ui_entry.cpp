#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10030/ui_theme.h"
#include "themes/themes.h"

namespace Theme10030 {

void Add() {
  std::vector<SymbolLook> looks;
  const auto add = [&](int from, int to) {
    for (int id = from; id <= to; ++id) looks.push_back({.symbol = id});
  };
  add(1, kLastPlain), add(kWild, kLastSmallWild), add(kScatter, kScatter), add(kFirstBonus, kFirstBonus);
  add(kRapid, kWildRapid);
  // The small slot machines' symbols blink.
  BlinkOnWin(looks, kFirstSmallSymbol, kLastPlain);
  BlinkOnWin(looks, kFirstSmallWild, kLastSmallWild);
  AddSymbols("10030", std::move(looks));
  AddMachine<MachineEntry<UITheme_10030>>("10030",
                                          {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                                           .meter = 0,
                                           .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                           .dialogTimes = {.jackpot = {.inputDelay = 0.55F, .exitTime = 0.6F}}});
}

}  // namespace Theme10030
