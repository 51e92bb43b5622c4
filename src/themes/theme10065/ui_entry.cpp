#include "slot/machine/plain_entry.h"
#include "themes/theme10065/cash_symbols.h"
#include "themes/theme10065/ui_theme.h"
#include "themes/themes.h"

namespace Theme10065 {

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : {kCoin, kGem}) looks.push_back(CashLook(symbol));
  AddSymbols("10065", std::move(looks));
  AddPlainMachine<PlainEntry<UITheme_10065>>("10065");
}

}  // namespace Theme10065
