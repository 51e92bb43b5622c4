#include "api/bets.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "slot/systems/turn.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "themes/themes.h"

namespace Theme10002 {

namespace {

using UIEntry_10002 = LegacyEntry<UITheme_10002, Cfg_10002, RedcapGame>;

// Darkens all symbols but wilds while respins turn.
class UISymbol_10002 : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType type) override {
    constexpr Color kDark{0.4F, 0.4F, 0.4F, 1};
    SymbolId = value;
    const bool isRespin = slotGame && slotGame->InSpin && !slotGame->mIsNeedSendCommond;
    node->Get<Image>()->color = isRespin && type != SymbolType::Wild ? kDark : Color{};
  }
};

// Landed wilds (apples) keep moving until they fly into the basket.
class AppleAnim : public StickyWildAnim {
  void OnShowFirstStop() override {
    if (GetSystem<ISlotGameSystem>()->LocalCurStatus() != E_FEATURE_GAME::FeatureMainGame) return;
    ShowSymbolAnim("start", false);
    if (GetSystem<IBetSystem>()->GetCurBet() >= GetModel<ISlotGameModel>()->UnLockBgCoin) AddAnimation(0, "loop", true);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  const auto standing = [](Node& root) { root.GetOrAdd<UISymbol_10002>(); };
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol, .standing = standing});
  const auto apple = [](Node& root) { root.GetOrAdd<AppleAnim>(); };
  looks.push_back(StickyWildLook({.symbol = kWild, .moving = apple}));
  for (int wild = kFirstJackpotWild; wild <= kLastJackpotWild; ++wild)
    looks.push_back(StickyWildLook({.symbol = wild}));
  looks.push_back({.symbol = kScatter});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<UIEntry_10002>(kMachine, {.hasLockSounds = true,
                                       .jackpot = "",
                                       .jackpots = {"mini_dialog_collect_show", "minor_dialog_collect_show",
                                                    "major_dialog_collect_show", "grand_dialog_collect_show"},
                                       .dialogTimes = {.jackpot = {.exitTime = 1}},
                                       .bell = "bell"});
}

}  // namespace Theme10002
