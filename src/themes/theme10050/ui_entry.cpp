#include "slot/config/big_win_style.h"
#include "themes/theme10032/link_cfg.h"
#include "themes/theme10050/ui_theme.h"
#include "themes/themes.h"

namespace Theme10050 {

class Cfg : public LinkCfg {
  std::optional<BigWinStyle> BigWins() const override { return BigWinStyle{.panel = "UIBigwin_10050", .stands = 1.5F}; }
};

void Add() {
  AddLinkFrames();
  AddLinkSymbols("10050", kCoins);
  AddPlainMachine<PlainEntry<UITheme_10050, Cfg>>(
      "10050", {.locks = true,
                .jackpots = {"Mini jackpot", "Minor jackpot", "Major jackpot", "Grand jackpot"},
                .autoPause = {2.4F, 1}});
}

}  // namespace Theme10050
