#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/ui_theme.h"
#include "themes/themes.h"

namespace Theme10018 {

CoinWorth WorthOf(int id, std::int64_t bet) {
  constexpr int kFirstCoin = 3001, kLastJackpot = 25;
  if (id >= kFirstJackpot && id <= kLastJackpot) return {.jackpot = id - kFirstJackpot};
  return {.coins = id < kFirstCoin ? bet : bet * (id - kFirstCoin + 1) / 10};
}

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "50 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.sounds = "th10018_", .cut = 1, .exitTime = 0};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back({.symbol = kTallWild});
  AddSymbols(kMachine, std::move(looks));
  AddMergedLook(kMachine, kTallWild, {1, kRows});
  AddMachine<MachineEntry<UITheme_10018, Cfg>>(kMachine,
                                               {.meter = 2,
                                                .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                .dialogTimes = {.start = {.exitTime = 0.417F, .continueDelay = 0.1F},
                                                                .collect = {.exitTime = 1, .continueDelay = 0}}});
}

}  // namespace Theme10018
