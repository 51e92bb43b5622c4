#include "themes/theme10050/ui_theme.h"
#include "themes/themes.h"

namespace Theme10050 {

void Add() {
  AddLinkFrames();
  AddLinkSymbols("10050", kCoins);
  AddPlainMachine<PlainEntry<UITheme_10050, LinkCfg>>("10050");
}

}  // namespace Theme10050
