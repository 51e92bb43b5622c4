#include "rules/hitting_coins.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10034/ui_theme.h"
#include "themes/themes.h"

namespace Theme10034 {

static CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const HitCoin coin = HitCoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (int i = 0; i < kJackpots; ++i) looks.push_back({.symbol = kFirstJackpot + i});
  looks.push_back(CoinLook(kMachine, {.symbol = kCoin}, WorthOf));
  AddSymbols(kMachine, std::move(looks));
  AddMergedLook(kMachine, kWild, {1, kRows});
  AddMachine<MachineEntry<UITheme_10034>>(
      kMachine, {.wins = {"win", "", "nice_win", "nice_win_end"},
                 .dialogTimes = {.collect = {.exitTime = 1}, .jackpotMusic = DialogMusic::Fades},
                 .autoPause = {2.4F, 1}});
}

}  // namespace Theme10034
