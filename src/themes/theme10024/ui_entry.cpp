#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10024/ui_theme.h"
#include "themes/themes.h"

namespace Theme10024 {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  if (IsFood(symbol)) return {.coins = bet * 3 * (symbol - kSnake + 1) / 1000};
  const HitCoin coin = HitCoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

void StoneCoin::Wake(bool isAwake) {
  constexpr Color kStone{0.5F, 0.55F, 0.62F, 1};
  if (skeleton) skeleton->color = isAwake ? Color{1, 1, 1, 1} : kStone;
}
void StoneCoin::OnInit(int column, int row, int value, SymbolType type) {
  CoinSymbolAnim::OnInit(column, row, value, type);
  Wake(true);
}
void StoneCoin::OnShowFirstStop() {
  ShowSymbolAnim("start", false);
  // Coins are grey, like stone, until a snake takes them.
  Wake(!IsCoin(symbolID));
}

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "40 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{
        .panel = "UIBigwin_10024",
        .music = {"newcommon_bigwin", "newcommon_superwin", "newcommon_megawin", "newcommon_unlimitedwin"},
        .calls = {"win_bigwin", "win_superwin", "win_megawin", "win_unlimitedwin"},
        .end = "newcommon_bigwinend",
        .displayTime = 1.5F};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back({.symbol = kWild});
  looks.push_back({.symbol = kSnake});
  const auto coin = [&looks](int symbol) {
    const SymbolLook look{.symbol = symbol, .moving = [](Node& root) { root.GetOrAdd<StoneCoin>(); }};
    looks.push_back(CoinLook(kMachine, look, WorthOf));
  };
  for (int i = 0; i < kJackpots; ++i) coin(kFirstJackpot + i);
  coin(kCoin);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10024, Cfg>>(
      kMachine, {.music = "ngBgm", .dialogTimes = {.jackpotMusic = DialogMusic::Fades}, .autoPause = {2.4F, 1}});
}

}  // namespace Theme10024
