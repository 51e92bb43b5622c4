#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10006/ui_theme.h"
#include "themes/themes.h"

namespace Theme10006 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "243 WAYS"; }
};

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  return {.coins = bet * std::max(symbol - DragonSpins::kNothing, 0) / 10};
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook("10006", {.symbol = kCoin}, WorthOf));
  for (int level = 0; level <= DragonSpins::kLastLevel; ++level)
    looks.push_back(CoinLook("10006", {.symbol = CoinAt(level)}, WorthOf));
  AddSymbols("10006", std::move(looks));
  AddMachine<MachineEntry<UITheme_10006, Cfg>>(
      "10006", {.music = "base_bgm",
                .meter = 2,
                .hasLockSounds = true,
                .jackpots = {"Mini Jackpot", "Minor Jackpot", "Major Jackpot", "Grand Jackpot", "Double Jackpot"},
                .dialogTimes = {.jackpot = {.continueDelay = 0}, .jackpotMusic = DialogMusic::GoesOn}});
}

}  // namespace Theme10006
