#include "rules/bonus_coins.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/joined_wilds.h"
#include "slot/machine/plain_entry.h"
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
  AddSymbols(kMachine, std::move(looks));
  JoinedWilds::AddLooks(kMachine, kWild);
  AddPlainMachine<PlainEntry<UITheme_10058>>(
      kMachine, {.opens = PlainSetup::Opens::Always,
                 .jackpot = "",
                 .jackpots = {"jp_popup_mini", "jp_popup_minor", "jp_popup_major", "jp_popup_grand"},
                 .jackpotDialogs = {"UIJackpotDialog_10058"},
                 .dialogTimes = {.start = {.deaf = 0.583F, .leaves = 1.233F, .goesOn = 0},
                                 .collect = {.deaf = 0.583F, .leaves = 1.233F, .goesOn = 0},
                                 .jackpot = {.deaf = 0.583F, .leaves = 0.567F, .goesOn = 0}},
                 .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10058
