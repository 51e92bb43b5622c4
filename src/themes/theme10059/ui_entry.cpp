#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10059/ui_theme.h"
#include "themes/themes.h"

namespace Theme10059 {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
};

static CoinWorth WorthOf(int symbol, std::int64_t bet) {
  if (symbol == kGoldDrum) return {.coins = GoldDrumPrize()};
  return {.coins = bet * std::max(symbol - kCoin, 0) / 10};
}

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : {kCoin, kGoldDrum}) looks.push_back(CoinLook("10059", {.symbol = symbol}, WorthOf));
  AddSymbols("10059", std::move(looks));
  AddMachine<MachineEntry<UITheme_10059, Cfg>>(
      "10059", {.jackpotUnlocks = MachineSetup::JackpotUnlocks::OneMore,
                .dialogTimes = {.collect = {.inputDelay = 0.75F, .exitTime = 1.03F, .continueDelay = 0},
                                .jackpot = {.inputDelay = 0.75F, .continueDelay = 0}},
                .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10059
