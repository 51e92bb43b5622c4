#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10055/ui_theme.h"
#include "themes/themes.h"

namespace Theme10055 {

namespace {

constexpr const char* kTiers[kJackpots] = {"MINI", "MINOR", "MAJOR", "GRAND"};

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const Coin coin = CoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

}  // namespace

void Add() {
  AddFireworks();
  static constexpr const char* kCrackers[] = {"theme10055/symbol_31", "theme10055/symbol_32", "theme10055/symbol_33"};
  std::vector<SymbolLook> looks = {{kWild}, CoinLook(kMachine, {.symbol = kCoin}, WorthOf)};
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol});
  for (int jackpot = 0; jackpot < kJackpots; ++jackpot) looks.push_back({.symbol = kFirstJackpot + jackpot});
  for (int colour = 0; colour < kColours; ++colour) {
    looks.push_back({.symbol = kFirstCracker + colour});
    looks.push_back(CoinLook(kMachine, {.symbol = CrackerWith(colour, kCoin)}, WorthOf));
    for (int jackpot = 0; jackpot < kJackpots; ++jackpot)
      looks.push_back({.symbol = CrackerWith(colour, kFirstJackpot + jackpot),
                       .sprite = kCrackers[colour],
                       .caption = kTiers[jackpot]});
  }
  BlinkOnWin(looks, 0, 10);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10055>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                 .meter = 0,
                 .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .jackpot = "jp_0",
                 .jackpots = {"mini_jp", "minor_jp", "major_jp", "grand_jp"},
                 .jackpotDialogs = {"Effect_Theme10055_Dialog_JP_MINI", "Effect_Theme10055_Dialog_JP_MINOR",
                                    "Effect_Theme10055_Dialog_JP_MAJOR", "Effect_Theme10055_Dialog_JP_GRAND"},
                 .dialogTimes = {.start = {.continueDelay = 0},
                                 .collect = {.inputDelay = 0.75F, .exitTime = 0.917F},
                                 .jackpot = {.inputDelay = 0.75F, .exitTime = 0.917F, .continueDelay = 0}}});
}

}  // namespace Theme10055
