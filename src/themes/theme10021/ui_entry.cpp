#include "rules/theme10021/tunnels.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10021/mine_board.h"
#include "themes/theme10021/ui_theme.h"
#include "themes/themes.h"

namespace Theme10021 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  const MineCoin coin = MineCoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "30 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigwin_10021",
                       .music = {"th10021_bigwin", "th10021_superwin", "th10021_megawin", "th10021_unlimitedwin"},
                       .calls = {"th10021_voice_BigWin", "th10021_voice_SuperWin", "th10021_voice_MegaWin",
                                 "th10021_voice_UnlimitedWin"},
                       .displayTime = 1.5F};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back({.symbol = kWild});
  looks.push_back({.symbol = kScatter});
  looks.push_back({.symbol = kTunnel});
  looks.push_back({.symbol = kTicket});
  for (int i = 0; i < kJackpots; ++i) looks.push_back(CoinLook(kMachine, {.symbol = kFirstJackpot + i}, WorthOf));
  for (const int symbol : {kCoin, kLargeCoin}) looks.push_back(CoinLook(kMachine, {.symbol = symbol}, WorthOf));
  std::ranges::move(MineLooks(), std::back_inserter(looks));
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10021, Cfg>>(
      kMachine, {.music = "basegame_bg",
                 .jackpots = {"MiniJackpot", "MinorJackpot", "MajorJackpot", "MaxiJackpot", "GrandJackpot"},
                 .jackpotDialogs = {"UIJPDialog_mini_10021", "UIJPDialog_minor_10021", "UIJPDialog_major_10021",
                                    "UIJPDialog_maxi_10021", "UIJPDialog_grand_10021"},
                 .dialogTimes = {.jackpot = {.pauseTime = 0.5F, .exitTime = 0.6F}, .jackpotMusic = DialogMusic::Fades},
                 .bell = "bell"});
}

}  // namespace Theme10021
