#include "themes/theme10032/link_cfg.h"
#include "themes/theme10050/ui_theme.h"
#include "themes/themes.h"

namespace Theme10050 {

void Add() {
  AddLinkFrames();
  AddLinkSymbols("10050", kCoins, 7);
  AddMachine<MachineEntry<UITheme_10050, LinkCfg>>(
      "10050", {.hasLockSounds = true,
                .jackpots = {"Mini jackpot", "Minor jackpot", "Major jackpot", "Grand jackpot"},
                .dialogTimes = {.start = {.exitTime = 2, .continueDelay = 0},
                                .collect = {.exitTime = 1},
                                .jackpot = {.exitTime = 0.9F},
                                .jackpotMusic = DialogMusic::Fades},
                .autoPause = {2.4F, 1}});
}

}  // namespace Theme10050
