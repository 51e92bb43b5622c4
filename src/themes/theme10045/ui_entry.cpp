#include "rules/theme10045/acting_coins.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10045/ui_theme.h"
#include "themes/themes.h"

namespace Theme10045 {

// Returns the value on a coin that has landed. Coins of the koi, the dragon and the tiger show the animal instead.
static CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const ActingCoins::Coin coin = ActingCoins::Read(symbol);
  return {.coins = coin.kind == ActingCoins::Plain ? bet * coin.tenths / 10 : 0, .jackpot = coin.jackpot};
}

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
};

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : kCoins) looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
  BlinkOnWin(looks, 6, 11, Blink::Vanish);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10045, Cfg>>(kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                                                          .meter = 0,
                                                          .wins = {"win", "win_end", "nice_win", "nice win_end"},
                                                          .jackpots = {"mini_jp", "minor_jp", "major_jp", "grand_jp"},
                                                          .dialogTimes = {.start = {.exitTime = 1.033F},
                                                                          .jackpot = {.exitTime = 0.9F},
                                                                          .jackpotMusic = DialogMusic::Fades},
                                                          .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10045
