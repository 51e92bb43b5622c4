#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10015/ui_theme.h"
#include "themes/themes.h"

namespace Theme10015 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const Coin coin = CoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

class Cfg : public PlainCfg {
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.sounds = "th10015_",
                       .calls = {"th10015_BIG WIN", "th10015_SUPER WIN", "th10015_MEGA WIN", "th10015_UNLIMITED WIN"},
                       .end = "th10015_big_win_end",
                       .leaves = 0,
                       .leavesLargest = 0};
  }
};

class Entry : public PlainEntry<UITheme_10015, Cfg> {
  std::string BaseBgmName() const override { return Sound("base_bgm"); }
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockInOrder(slot, levels, 4);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : kWilds) looks.push_back({.symbol = symbol});
  for (int colour = 0; colour < kBoards; ++colour) {
    looks.push_back({.symbol = kFirstCannon + colour});
    looks.push_back({.symbol = 7001 + colour});
    looks.push_back({.symbol = 3001 + colour});
  }
  looks.push_back({.symbol = 4001, .sprite = "theme10015/symbol_4000", .caption = "MINI"});
  looks.push_back({.symbol = 4002, .sprite = "theme10015/symbol_4000", .caption = "MINOR"});
  for (const int symbol : {2000, 4000, 5000, 6000}) looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry>(kMachine);
}

}  // namespace Theme10015
