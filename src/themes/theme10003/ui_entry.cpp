#include "slot/machine/machine_entry.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10003/ui_theme.h"
#include "themes/themes.h"

namespace Theme10003 {

namespace {

using UIEntry_10003 = LegacyEntry<UITheme_10003>;

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(StickyWildLook({.symbol = kWild}));
  for (const int symbol : {kScatter, kSafe}) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<UIEntry_10003>(kMachine, {.hasLockSounds = true, .jackpot = "", .bell = "bell"});
}

}  // namespace Theme10003
