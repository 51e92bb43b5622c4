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

// While respins turn, only their wilds are bright.
class UISymbol_10002 : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType type) override {
    constexpr Color kDark{0.4F, 0.4F, 0.4F, 1};
    SymbolId = value;
    const bool isRespin = slotGame && slotGame->InSpin && !slotGame->mIsNeedSendCommond;
    node->Get<Image>()->color = isRespin && type != SymbolType::Wild ? kDark : Color{};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  const auto standing = [](Node& root) { root.GetOrAdd<UISymbol_10002>(); };
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol, .standing = standing});
  for (int wild = kWild; wild <= kLastJackpotWild; ++wild) looks.push_back(StayingWildLook({.symbol = wild}));
  looks.push_back({.symbol = kScatter});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<UIEntry_10002>(kMachine, {.jackpot = "",
                                            .jackpots = {"mini_dialog_collect_show", "minor_dialog_collect_show",
                                                         "major_dialog_collect_show", "grand_dialog_collect_show"}});
}

}  // namespace Theme10002
