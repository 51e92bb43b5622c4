#include "themes/theme10032/link_cfg.h"
#include "themes/theme10050/ui_theme.h"
#include "themes/themes.h"

namespace Theme10050 {

void Add() {
  AddLinkFrames();
  AddLinkSymbols("10050", kCoins);
  AddPlainMachine<PlainEntry<UITheme_10050, LinkCfg>>(
      "10050", {.locks = true,
                .jackpots = {"Mini jackpot", "Minor jackpot", "Major jackpot", "Grand jackpot"},
                .dialogTimes = {.start = {.leaves = 2, .goesOn = 0},
                                .collect = {.leaves = 1},
                                .jackpot = {.leaves = 0.9F},
                                .jackpotFades = true},
                .autoPause = {2.4F, 1}});
}

}  // namespace Theme10050
