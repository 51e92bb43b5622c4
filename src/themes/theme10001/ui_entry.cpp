#include "themes/theme10001/art.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "themes/themes.h"

namespace Theme10001 {

namespace {

using UIEntry_10001 = LegacyEntry<UITheme_10001, ThemeLocalCfg, FirstGame>;

}  // namespace

void Add() {
  AddPictures(PiggySymbols());
  AddPictures(PiggyPlaces());
  AddSymbols();
  AddMachine<UIEntry_10001>("10001", {.hasLockSounds = true, .jackpot = "", .bell = "fg_bell", .autoPause = {2.4F, 1}});
}

}  // namespace Theme10001
