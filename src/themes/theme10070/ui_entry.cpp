#include "rules/bonus_coins.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10070/ui_theme.h"
#include "themes/themes.h"

namespace Theme10070 {

namespace {

// A coin shows its value only when it is collected.
class Coin : public CoinSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    CoinSymbolAnim::OnInit(column, row, value, type);
    node->Find("Amount")->scale = {0, 0, 1};
  }
};
SymbolLook CoinOfHunt() {
  return {.symbol = kCoin, .moving = [](Node& root) {
            AddSymbolAmount(root, kMachine, kCoin);
            root.GetOrAdd<Coin>()->worth = [](int symbol, std::int64_t bet) {
              return CoinWorth{.coins = bet * BonusCoinOf(symbol).bets};
            };
          }};
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (int symbol = 0; symbol < kSymbols; ++symbol) looks.push_back({.symbol = symbol});
  looks.push_back(StickyWildLook({.symbol = kWild}));
  looks.push_back(CoinOfHunt());
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10070>>(
      kMachine, {.dialogTimes = {.start = {.exitTime = 0.5F}, .collect = {.exitTime = 0.5F, .continueDelay = 0}}});
}

}  // namespace Theme10070
