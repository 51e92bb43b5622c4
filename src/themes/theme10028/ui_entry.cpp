#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10028/ui_theme.h"
#include "themes/themes.h"

namespace Theme10028 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const Coin coin = CoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "50 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10028", .sounds = "th10028_", .cut = 1, .exitTime = 0};
  }
};

}  // namespace

void Add() {
  constexpr float kSymbolSize = 132;  // wide cells have room for large symbols
  constexpr DialogTimes kDialogs{.start = {.exitTime = 0.5F},
                                 .collect = {.inputDelay = 0.5F, .exitTime = 0.5F},
                                 .jackpot = {.inputDelay = 0.667F}};
  static constexpr const char* kParts[] = {"turkey_1_1", "turkey_2_1", "turkey_3_1", "turkey_4_1"};
  AddPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol, .size = kSymbolSize});
  for (int part = 1; part <= Feast::kParts; ++part)
    looks.push_back({.symbol = part, .sprite = kParts[part - 1], .size = kCellHeight});
  looks.push_back({.symbol = kWild, .size = kSymbolSize});
  for (const int symbol : {kBasket, kBlueBasket, kBell}) looks.push_back({.symbol = symbol, .size = kSymbolSize});
  for (int i = 0; i < kJackpots; ++i) looks.push_back({.symbol = kFirstJackpot + i, .size = kSymbolSize});
  for (const int symbol : {kCoin, kRedCoin})
    looks.push_back(CoinLook(kMachine, {.symbol = symbol, .size = kSymbolSize}, WorthOf));
  AddSymbols(kMachine, std::move(looks));
  AddTallLook(kMachine, kTurkey);
  AddMachine<MachineEntry<UITheme_10028, Cfg>>(
      kMachine,
      {.wins = {"win", "win_end", "nice_win", "nicewin_end"}, .dialogTimes = kDialogs, .autoPause = {1.2F, 1}});
}

}  // namespace Theme10028
