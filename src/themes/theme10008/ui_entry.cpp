#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10008/ui_theme.h"
#include "themes/themes.h"

namespace Theme10008 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "1024 WAYS"; }
};

CoinWorth WorthOf(int symbol, std::int64_t bet) { return {.coins = bet * std::max(symbol - kCoin, 0) / 10}; }

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook("10008", {.symbol = kCoin}, WorthOf));
  AddSymbols("10008", std::move(looks));
  AddMachine<MachineEntry<UITheme_10008, Cfg>>(
      "10008", {.music = "base_bgm",
                .meter = 2,
                .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                .hasLockSounds = true,
                .jackpots = {"Mini jackpot", "Minor jackpot", "Major jackpot", "Grand jackpot"},
                .dialogTimes = {.jackpot = {.pauseTime = 0.5F}}});
}

}  // namespace Theme10008
