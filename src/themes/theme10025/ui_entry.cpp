#include "rules/hitting_coins.h"
#include "slot/machine/plain_entry.h"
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

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "25 LINES"; }
};

}  // namespace

void Add() {
  constexpr DialogPace kDialogs{.deaf = 0.583F, .leaves = 1.083F, .goesOn = 0};
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : {kTallWild, kScatter, kMoreSpins}) looks.push_back({.symbol = symbol});
  for (int symbol = 21; symbol <= 24; ++symbol) looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
  looks.push_back(CoinLook(kMachine, {.symbol = kCoin}, WorthOf));
  AddSymbols(kMachine, std::move(looks));
  AddMergedLook(kMachine, kTallWild, {1, kRows});
  AddPlainMachine<PlainEntry<UITheme_10025, Cfg>>(
      kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .jackpotDialogs = {"UIJPDialog_10025_Mini", "UIJPDialog_10025_Minor", "UIJPDialog_10025_Major",
                                    "UIJPDialog_10025_Grand"},
                 .dialogTimes = {.start = kDialogs, .collect = kDialogs, .jackpot = {.deaf = 0.833F, .goesOn = 0}}});
}

}  // namespace Theme10025
