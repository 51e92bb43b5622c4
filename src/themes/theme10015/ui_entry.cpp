#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10015/ui_theme.h"
#include "themes/themes.h"

namespace Theme10015 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const Coin coin = CoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

class Cfg : public MachineCfg {
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.sounds = "th10015_", .cut = 1, .exitTime = 0};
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
  looks.push_back(CoinLook(kMachine, {.symbol = 2000}, WorthOf));
  for (const int symbol : {4000, 5000, 6000}) {
    looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
    looks.back().standing = {};  // red, green and blue coins hide their worth until they have landed
  }
  for (const int symbol : {4001, 4002})
    looks.push_back({.symbol = symbol, .sprite = "theme10015/symbol_4000", .moving = [symbol](Node& root) {
                       AddSymbolText(root, "Amount", -40, 32)->SetText(symbol == 4001 ? "MINI" : "MINOR");
                       root.GetOrAdd<AbstractSlotSymbolAnim>();
                     }});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10015, Cfg>>(
      kMachine, {.music = "base_bgm",
                 .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .jackpots = {"Mini Jackpot", "Minor Jackpot", "Major Jackpot", "Grand Jackpot"},
                 .jackpotDialogs = {"Effect_Theme10015_respn_jp"},
                 .dialogTimes = {.jackpot = {.pauseTime = 0.5F, .exitTime = 0.667F}}});
}

}  // namespace Theme10015
