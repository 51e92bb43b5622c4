#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10053/ui_theme.h"
#include "themes/themes.h"

namespace Theme10053 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  return {.coins = bet * TenthsOf(symbol) / 10, .jackpot = JackpotOf(symbol)};
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks = {CoinLook(kMachine, {.symbol = kCoin}, WorthOf), {.symbol = kTrain}};
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (int i = 0; i < kJackpotSymbols; ++i) looks.push_back({.symbol = kFirstJackpot + i});
  BlinkOnWin(looks, 5, 9);
  AddSymbols(kMachine, std::move(looks));
  MergedWilds::AddLooks(kMachine, kWild);
  AddMachine<MachineEntry<UITheme_10053>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                 .meter = 0,
                 .hasLockSounds = true,
                 .jackpot = "",
                 .jackpots = {"mini_jackpot", "minor_jackpot", "major_jackpot", "fortune_jackpot", "grand_jackpot"},
                 .jackpotDialogs = {"UIJackpotDialog_10053"},
                 .dialogTimes = {.start = {.inputDelay = 0.6F, .exitTime = 1, .continueDelay = 0},
                                 .collect = {.inputDelay = 0.617F, .exitTime = 1, .continueDelay = 0},
                                 .jackpot = {.inputDelay = 0.6F, .continueDelay = 0}},
                 .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10053
