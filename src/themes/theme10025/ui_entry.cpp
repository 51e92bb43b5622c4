#include "rules/hitting_coins.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10025/ui_theme.h"
#include "themes/themes.h"

namespace Theme10025 {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const HitCoin coin = HitCoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "25 LINES"; }
};

}  // namespace

void Add() {
  constexpr DialogPace kDialogs{.inputDelay = 0.583F, .exitTime = 1.083F, .continueDelay = 0};
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : {kTallWild, kScatter, kMoreSpins}) looks.push_back({.symbol = symbol});
  for (int symbol = 21; symbol <= 24; ++symbol) looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
  looks.push_back(CoinLook(kMachine, {.symbol = kCoin}, WorthOf));
  AddSymbols(kMachine, std::move(looks));
  AddMergedLook(kMachine, kTallWild, {1, kRows});
  AddMachine<MachineEntry<UITheme_10025, Cfg>>(
      kMachine,
      {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
       .jackpotDialogs = {"UIJPDialog_10025_Mini", "UIJPDialog_10025_Minor", "UIJPDialog_10025_Major",
                          "UIJPDialog_10025_Grand"},
       .dialogTimes = {.start = kDialogs, .collect = kDialogs, .jackpot = {.inputDelay = 0.833F, .continueDelay = 0}}});
}

}  // namespace Theme10025
