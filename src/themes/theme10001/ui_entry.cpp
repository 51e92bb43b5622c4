#include "themes/theme10001/art.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "themes/themes.h"

namespace Theme10001 {

namespace {

class UIEntry_10001 : public EarlyEntry<UITheme_10001, ThemeLocalCfg, FirstGame> {
  std::vector<std::string> Preload() const override {
    return {"UIFreeDialog_10001", "UIWheelDialog_10001", "UISuperFreeDialog_10001", "UIJPDialog_10001",
            "UIPayTable_10001",   "UIMap_10001",         "UICollect_10001"};
  }
};

}  // namespace

void Add() {
  AddPictures(PiggySymbols());
  AddPictures(PiggyPlaces());
  AddSymbols();
  AddPlainMachine<UIEntry_10001>("10001");
}

}  // namespace Theme10001
