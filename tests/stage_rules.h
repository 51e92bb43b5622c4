#pragma once
// What holds in every frame, whatever is played.

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "api/slot.h"
#include "slot/board/slot_game.h"
#include "ui/popup/pop_back_view.h"

class StageRules {
 public:
  void Watch() {
    if (SlotGame::instance) WatchStakes(*SlotGame::instance);
    const std::string together = CameByThemselves();
    if (std::ranges::count(together, ' ') > 1 && together != together_)
      ADD_FAILURE() << "opened by themselves at the same time: " << together;
    together_ = together;
  }

 private:
  void WatchStakes(const SlotGame& board) {
    const bool isCovered = board.IsCovered();
    const bool asks = GameApp::Interface().GetModel<ISlotGameModel>()->ReqSpining.Value();
    if (!wasAsking_ && asks && wasCovered_ && isCovered)
      ADD_FAILURE() << "a stake is taken while the machine is covered";
    wasAsking_ = asks, wasCovered_ = isCovered;
  }
  static std::string CameByThemselves() {
    constexpr std::string_view kAlways[] = {"UILvlUp",
                                            "UIVipLvUp",
                                            "UIPassLevelUp",
                                            "UISprintLevelInit",
                                            "UISprintLevelReward",
                                            "UISprintLevelFinalReward",
                                            "UINewSprintLevelInit",
                                            "UINewSprintLevelReward",
                                            "UINewSprintLevelFinalReward",
                                            "UIQuestBackDialog",
                                            "UISocialTrigger"};
    std::string names;
    for (const UIPanel* const panel : UIKit::Table()) {
      const auto* const popUp = dynamic_cast<const PopBackView*>(panel);
      const bool isByItself =
          std::ranges::count(kAlways, panel->node->name) > 0 || (popUp && popUp->popScene != PopScene::None);
      if (isByItself && panel->node->Active() && !panel->Leaving()) names += panel->node->name + " ";
    }
    return names;
  }

  bool wasAsking_ = false, wasCovered_ = false;
  std::string together_;
};
