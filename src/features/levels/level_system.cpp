#include "features/levels/level_system.h"

#include "api/connection.h"
#include "api/game_app.h"
#include "api/guide.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/plat.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/storage.h"
#include "engine/log.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/levels.msg.h"

using LevelInfo = msg::Sub<PlatEvent::Pro_PointLevelUpInfo>;

static constexpr auto kQueue = "LevelsToShow";

LevelSystem& PlayerLevels() { return dynamic_cast<LevelSystem&>(*GameApp::Interface().GetSystem<ILevelSystem>()); }

void LevelSystem::OnInit() {
  ListenToRushes();
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    lvlQueue_.clear();
    CurLv = -1;
  });
  Listen<LvlUpEvent>([this](const LvlUpEvent&) {
    const Ref<ILevelModel> levels = GetModel<ILevelModel>();
    const auto notice = levels->LevelUpInfo();
    if (!notice || notice->levelUpInfo.empty()) return;
    for (const LevelInfo& level : notice->levelUpInfo) {
      LogInfo("等级入" + msg::ToText(*level));
      lvlQueue_.push_back(level);
    }
    KeepQueue();
    const LevelInfo& last = notice->levelUpInfo.back();
    CurLv = last->pointLvl;
    // The new level's multiplier of rewards applies at once.
    if (const auto mult = levels->Mult(); mult && last->mult != 0) mult->lvMult = last->mult;
  });
  // Loads level-ups that weren't shown yet, and removes those that the server's data doesn't confirm.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    if (lvlQueue_.empty()) TakeQueue();
    const auto user = GetModel<IPlatModel>()->UserInfo();
    if (user) std::erase_if(lvlQueue_, [&](const LevelInfo& level) { return level->pointLvl > user->level; });
  });
}

// Loads the levels that were reached and not shown yet. They are saved on the device, and shown in the next machine.
void LevelSystem::TakeQueue() {
  const auto bytes = GetSystem<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(kQueue);
  const auto left = msg::Parse<PlatEvent::Rsp_PointLevelUp>(std::string(bytes.begin(), bytes.end()));
  if (left) lvlQueue_.assign(left->levelUpInfo.begin(), left->levelUpInfo.end());
}
void LevelSystem::KeepQueue() const {
  PlatEvent::Rsp_PointLevelUp left;
  left.levelUpInfo.assign(lvlQueue_.begin(), lvlQueue_.end());
  const std::string bytes = msg::Serialize(left);
  GetSystem<IStorageSystem>()->SetDataById(kQueue, std::vector<int>(bytes.begin(), bytes.end()));
}

LevelInfo LevelSystem::SetLvlUp() const {
  if (lvlQueue_.empty()) return {};
  LogInfo("等级取" + msg::ToText(*lvlQueue_.front()));
  return lvlQueue_.front();
}

int LevelSystem::PushLvlUp() {
  if (lvlQueue_.empty()) return 0;
  const LevelInfo shown = lvlQueue_.front();
  lvlQueue_.pop_front();
  KeepQueue();
  LogInfo("等级出" + msg::ToText(*shown));
  SendEvent(CheckRookieEvent{shown->pointLvl});
  GetSystem<IPopUISystem>()->PopSceneUI(PopScene::LevelUp);
  return LvlQueueCount();
}
