#include "rules/walking_block.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10054/ui_theme.h"
#include "themes/themes.h"

namespace Theme10054 {

static CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const BlockSymbol read = CashSymbol10054(symbol);
  if (read.prizes.empty()) return {};
  const BlockPrize& prize = read.prizes.front();
  return {.coins = bet * prize.tenths / 10, .jackpot = prize.jackpot};
}

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : {kCoin, kGem}) looks.push_back(CoinLook("10054", {.symbol = symbol}, WorthOf));
  BlinkOnWin(looks, 2, 9, Blink::Vanish);
  AddSymbols("10054", std::move(looks));
  AddMachine<MachineEntry<UITheme_10054>>(
      "10054",
      {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Sorted,
       .jackpot = "",
       .jackpots = {"mini_jackpots", "minor_jackpots", "major_jackpots", "mega_jackpots", "grand_jackpots"},
       .dialogTimes = {.start = {.exitTime = 1.033F}, .collect = {.exitTime = 1.033F}, .jackpot = {.exitTime = 0.9F}},
       .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10054
