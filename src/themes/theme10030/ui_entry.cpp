#include "slot/machine/plain_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10030/ui_theme.h"
#include "themes/themes.h"

namespace Theme10030 {

void Add() {
  std::vector<SymbolLook> looks;
  const auto add = [&](int from, int to) {
    for (int id = from; id <= to; ++id) looks.push_back({.symbol = id});
  };
  add(1, kPlain), add(kWild, kLastSmallWild), add(kScatter, kScatter), add(kFirstBonus, kFirstBonus);
  add(kRapid, kWildRapid);
  AddSymbols("10030", std::move(looks));
  AddPlainMachine<PlainEntry<UITheme_10030>>("10030", {.opens = PlainSetup::Opens::Always,
                                                       .meter = 0,
                                                       .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                       .dialogTimes = {.jackpot = {.deaf = 0.55F, .leaves = 0.6F}}});
}

}  // namespace Theme10030
