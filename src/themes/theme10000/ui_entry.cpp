#include "slot/machine/plain_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10000/ui_theme.h"
#include "themes/themes.h"

namespace Theme10000 {

void Add() {
  std::vector<SymbolLook> looks = {{.symbol = 0, .sprite = "theme10000/symbol_20"}};
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols("10000", std::move(looks));
  AddPlainMachine<PlainEntry<UITheme_10000>>(
      "10000",
      {.opens = PlainSetup::Opens::OneMore, .jackpot = "jp_popup", .dialogTimes = {.jackpot = {.isWaitedFor = false}}});
}

}  // namespace Theme10000
