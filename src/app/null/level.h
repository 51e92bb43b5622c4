#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include <deque>

#include "app/events/progress.h"
#include "app/interfaces/level.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/pop_ui.h"
#include "framework/architecture.h"
#include "protocol/PlatData.msg.h"

class NullLevelSystem : public AbstractSystem, public ILevelSystem {
  void OnInit() override {
    Listen<LvlUpEvent>([this](const LvlUpEvent&) {
      if (const auto notice = GetModel<IPlatModel>()->LevelUpInfo())
        reached_.insert(reached_.end(), notice->levelUpInfo.begin(), notice->levelUpInfo.end());
    });
  }
  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const override {
    if (reached_.empty()) return {};
    return reached_.front();
  }
  int PushLvlUp() override {
    if (reached_.empty()) return 0;
    reached_.pop_front();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::LevelUp);
    return LvlQueueCount();
  }
  int LvlQueueCount() const override { return int(reached_.size()); }

  std::deque<msg::Sub<PlatEvent::Pro_PointLevelUpInfo>> reached_;
};
