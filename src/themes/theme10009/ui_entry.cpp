#include "slot/board/slot_game.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10009/ui_theme.h"
#include "themes/themes.h"

namespace Theme10009 {

namespace {

class Cfg : public MachineCfg {
  // The default text would say "WAYS", but this machine has paylines.
  std::string GetLocalThemeLine() const override { return "50 LINES"; }
};

// Returns the amount or the countdown that is written on a coin. Outside of respins, coins are blank.
CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const bool isRespin = SlotGame::instance && SlotGame::instance->cellRows > 0;
  if (!isRespin) return {};
  if (Dolls::IsCount(symbol)) return {.number = symbol - Dolls::kNoCount};
  return {.coins = bet * Dolls::Tenths(symbol) / 10};
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks = {StickyWildLook({.symbol = kWild}),
                                   {.symbol = kScatter},
                                   CoinLook(kMachine, {.symbol = Dolls::kCoin + 1}, WorthOf),
                                   CoinLook(kMachine, {.symbol = Dolls::GathersOn}, WorthOf),
                                   CoinLook(kMachine, {.symbol = Dolls::Gathers}, WorthOf),
                                   CoinLook(kMachine, {.symbol = Dolls::kNoCount + 1}, WorthOf)};
  for (int symbol = 1; symbol <= kPlainSymbols; ++symbol) looks.push_back({.symbol = symbol});
  for (int i = 0; i < Dolls::kJackpots; ++i) looks.push_back({.symbol = Dolls::kFirstJackpot + i});
  for (int doll = Dolls::RaisesOn; doll <= Dolls::AddsSpin; ++doll) looks.push_back({.symbol = doll});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10009, Cfg>>(
      kMachine, {.music = "basegame_bg",
                 .wins = {"win", "win_end", "nice_win", "nice win_end"},
                 .hasLockSounds = true,
                 .jackpots = {"Minijackpot", "Minorjackpot", "Major", "Maxi", "Grandjackpot"},
                 .dialogTimes = {.jackpot = {.pauseTime = 0.5F}},
                 .bell = "bell"});
}

}  // namespace Theme10009
