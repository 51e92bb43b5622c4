#include "slot/machine/coin_symbols.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10005/cfg.h"
#include "themes/theme10005/ui_theme.h"
#include "themes/themes.h"

namespace Theme10005 {

namespace {

const std::string kMachine = "10005";

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  const auto worth = [](int orb, std::int64_t bet) { return CoinWorth{.coins = GoldOf(orb, bet)}; };
  for (int orb = kFirstOrb; orb <= kLastOrb; ++orb) looks.push_back(CoinLook(kMachine, {.symbol = orb}, worth));
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10005, Cfg_10005, WitchGame>>(
      kMachine,
      {.music = "basegame_bgm",
       .meter = 2,
       .wins = {"win", "win_end", "nice_win", "nicewin_end"},
       .hasLockSounds = true,
       .jackpot = "jackpot_sesult",
       .jackpots = {"Mini jackpot", "Minor jackpot", "Major jackpot", "Maxi jackpot", "Grand jackpot"},
       .jackpotDialogs = {"UIJackpot_Collect_10005"},
       .dialogTimes = {.start = {.exitTime = 0.85F}, .collect = {.exitTime = 0.85F}, .jackpot = {.exitTime = 1.1F}},
       .bell = "bell",
       .click = "click_btn"});
}

}  // namespace Theme10005
