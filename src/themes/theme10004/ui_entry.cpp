#include "slot/machine/coin_symbols.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10004/cfg.h"
#include "themes/theme10004/ui_theme.h"
#include "themes/themes.h"

namespace Theme10004 {

namespace {

const std::string kMachine = "10004";

}  // namespace

// Returns a coin's worth. The configuration has the worth in tenths of the bet.
std::int64_t GoldOf(int coin, std::int64_t bet) {
  return bet * AbstractSlotLocalCfg::instance->GetSymbolMult(coin) / 10;
}

void Add() {
  std::vector<SymbolLook> looks;
  const auto dimmed = [](Node& root) { root.GetOrAdd<DimmedSymbol>(); };
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol, .standing = dimmed});
  looks.push_back({.symbol = kFreeLamp, .standing = dimmed});
  for (const int symbol : kSmallSymbols) looks.push_back({.symbol = symbol});
  for (int wild = kWild; wild <= kLastWild; ++wild)
    looks.push_back(StickyWildLook({.symbol = wild, .standing = dimmed}));
  const auto worth = [](int coin, std::int64_t bet) { return CoinWorth{.coins = GoldOf(coin, bet)}; };
  for (int coin = kFirstCoin; coin <= kLastCoin; ++coin) looks.push_back(CoinLook(kMachine, {.symbol = coin}, worth));
  AddSymbols(kMachine, std::move(looks));
  AddMergedLook(kMachine, kPrincess, {1, 3});
  AddMachine<MachineEntry<UITheme_10004, Cfg_10004, TigerGame>>(
      kMachine, {.music = "base_bgm",
                 .meter = 2,
                 .wins = {"win", "win_end", "nice_win", "win_end"},
                 .hasLockSounds = true,
                 .jackpot = "",
                 .jackpots = {"Minor Jackpot", "Major Jackpot", "Grand Jackpot"},
                 .dialogTimes = {.jackpotMusic = DialogMusic::GoesOn},
                 .click = "click_btn"});
}

}  // namespace Theme10004
