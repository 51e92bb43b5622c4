#include "slot/machine/staying_wilds.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "themes/themes.h"

namespace Theme10002 {

namespace {

class UIEntry_10002 : public EarlyEntry<UITheme_10002, Cfg_10002, RedcapGame> {
  std::vector<std::string> Preload() const override {
    return {"UIFreeDialog_10002", "UISuperFreeDialog_10002", "UIJPDialog_10002",
            "UIMap_10002",        "UIWheel_10002",           "UIBonusPick_10002"};
  }
};

// A moon jumps when it lands.
class UISymbolAnim_2001_10002 : public AbstractSlotSymbolAnim {
  void OnShowFirstStop() override {
    ShowSymbolAnim("start", false);
    AddAnimation(0, "loop", true);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (int wild = kWild; wild <= kLastJackpotWild; ++wild) looks.push_back(StayingWildLook({.symbol = wild}));
  looks.push_back({.symbol = kScatter, .moving = [](Node& root) { root.GetOrAdd<UISymbolAnim_2001_10002>(); }});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<UIEntry_10002>(kMachine);
}

}  // namespace Theme10002
