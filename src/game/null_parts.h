#pragma once
// These stand in for features that are not there, like the Null classes in src/api, but do a part of their work.

#include <deque>

#include "api/guide.h"
#include "api/level.h"
#include "api/plat.h"
#include "api/pop_ui.h"
#include "api/shop.h"
#include "api/switches.h"
#include "protocol/PlatData.msg.h"
#include "ui/panels/layer_manager.h"

class NullGiftSystem : public AbstractSystem, public IGiftSystem {
  void OnInit() override {}
  void LoadLocalValue() override {}
  void SetShowNormalGift() override {}
  void CheckShowLimitGiftChange() override {}
  void SetMonthCard() override {}
  void CheckMonthCardRed() override {}
  bool CheckShowNormalGift() override { return false; }
  void CheckMonthCardChange() override {}
  std::string GetNormalGiftIconPath() override { return "15"; }
  void OpenUINormalGift(int, PopScene) override {}
  void OpenUILimitGift(int, PopScene) override {}
  bool OpenUIMonthCard(int, PopScene) override {
    return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMonthCard));
  }
  void OpenUIThemeAutoSpin() override { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThemeAutoSpin); }
};

class NullLevelSystem : public AbstractSystem, public ILevelSystem {
  void OnInit() override {
    Listen<LvlUpEvent>([this](const LvlUpEvent&) {
      const auto notice = GetModel<IPlatModel>()->LevelUpInfo();
      if (!notice || notice->levelUpInfo.empty()) return;
      reached_.insert(reached_.end(), notice->levelUpInfo.begin(), notice->levelUpInfo.end());
      CurLv = notice->levelUpInfo.back()->pointLvl;
    });
  }
  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> SetLvlUp() const override {
    if (reached_.empty()) return {};
    return reached_.front();
  }
  int PushLvlUp() override {
    if (reached_.empty()) return 0;
    const int level = reached_.front()->pointLvl;
    reached_.pop_front();
    if ((GetModel<IPlatModel>()->UserInfo()->pbStatus & 1) && GetModel<IQHModel>()->GetNewPlayerGuideShow())
      SendEvent(CheckRookieEvent{level});
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::LevelUp);
    return LvlQueueCount();
  }
  int LvlQueueCount() const override { return int(reached_.size()); }

  std::deque<msg::Sub<PlatEvent::Pro_PointLevelUpInfo>> reached_;
};
