#include "rules/bonus_coins.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10058/ui_theme.h"
#include "themes/themes.h"

namespace Theme10058 {

static CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const BonusCoin coin = BonusCoinOf(symbol);
  return {.coins = bet * coin.bets, .jackpot = coin.jackpot};
}

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook(kMachine, {.symbol = kBonus}, WorthOf));
  for (int i = 0; i < kJackpots; ++i) looks.push_back({.symbol = kFirstJackpot + i});
  BlinkOnWin(looks, 5, 9);
  AddSymbols(kMachine, std::move(looks));
  MergedWilds::AddLooks(kMachine, kWild);
  AddMachine<MachineEntry<UITheme_10058>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                 .jackpot = "",
                 .jackpots = {"jp_popup_mini", "jp_popup_minor", "jp_popup_major", "jp_popup_grand"},
                 .jackpotDialogs = {"UIJackpotDialog_10058"},
                 .dialogTimes = {.start = {.inputDelay = 0.583F, .exitTime = 1.233F, .continueDelay = 0},
                                 .collect = {.inputDelay = 0.583F, .exitTime = 1.233F, .continueDelay = 0},
                                 .jackpot = {.inputDelay = 0.583F, .exitTime = 0.567F, .continueDelay = 0}},
                 .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10058
