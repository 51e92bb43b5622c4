// Level rushes, which reward players who reach certain levels in time. There are two styles, an older and a newer one.

#include "features/levels/level_system.h"

#include "api/activities.h"
#include "api/client_state.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "engine/time.h"
#include "features/levels/panel_ids.h"
#include "features/levels/rush_data.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr double kPauseAfterLevelUp = 1.5;

using Tasks = std::vector<Sub<LevelRushTask>>;

bool IsLast(const Tasks& tasks, int reachLevel) { return !tasks.empty() && tasks.back()->reachLevel == reachLevel; }

bool IsRunning(const Tasks& tasks, std::int64_t expireTime, int level, std::int64_t now) {
  return now < expireTime && !tasks.empty() && level < tasks.back()->reachLevel;
}

}  // namespace

void LevelSystem::ListenToRushes() {
  // Clears a reward that wasn't shown before the logout. UnseenRewards shows it when the same player logs in again.
  Lifecycle::At(LifecycleEvent::Login, *this, [this] { newNotifyRushReward = nullptr; });
  // A rush whose announcement the last player hasn't seen must not hide the next player's.
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    GetModel<IClientState>()->BShowLevelRush(true);
    GetModel<IClientState>()->BShowNewLevelRush(true);
  });
  Listen<RspNotifyRushInitEvent>([this](const RspNotifyRushInitEvent&) { ShowSprintLevelInit().Detach(); });
  Listen<RspNotifyRushRewardEvent>([this](const auto& event) {
    UnseenRewards::Keep(kUnseenTitle,
                        GetSystem<INotifySystem>()->MergeReward(event.msg->rewardInfo, event.msg->finishRewardInfo));
    ShowSprintLevelReward(event.msg).Detach();
  });
  Listen<RspNewNotifyRushInitEvent>([this](const auto& event) { ShowNewSprintLevelInit(event.msg); });
  Listen<RspNewNotifyRushRewardEvent>([this](const auto& event) {
    UnseenRewards::Keep(kUnseenTitle, event.msg->rewardInfo);
    if (GetIsSprintLevelFirst(event.msg->first))
      newNotifyRushReward = event.msg;
    else
      ShowNewSprintLevelReward(event.msg).Detach();
  });
}

// Announces a new rush, after the rewards of the last one have been shown.
Task<> LevelSystem::ShowSprintLevelInit() {
  GetModel<IClientState>()->BShowLevelRush(false);
  co_await Until([this] { return rushRewards_ == 0; });
  co_await ShowInTurn(LayerID::UISprintLevelInit, {});
}

// Waits in the pop-up queue, then opens the panel and waits until the panel is closed.
Task<bool> LevelSystem::ShowInTurn(int panel, IUIData data, Sub<RewardInfo> reward) {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::LevelRush, *this);
  if (!mine.IsHis()) co_return false;
  if (reward) GetSystem<INotifySystem>()->UpdateUserCache(reward);
  co_await Closed(LayerManager::OpenPanel(panel, std::move(data)));
  co_return true;
}

Task<> LevelSystem::ShowSprintLevelReward(Sub<Rsp_NotifyRushReward> msg) {
  const Sub<UserLevelRushInfo> rush = GetModel<IPlatModel>()->Section<UserLevelRushInfo>();
  const auto shown = [&](const Sub<RewardInfo>& reward) {
    UISprintLevelFinalRewardData data;
    data.rewardInfo = reward, data.reachLevel = msg->reachLevel, data.rush = rush;
    return data;
  };
  ++rushRewards_;
  co_await Seconds(kPauseAfterLevelUp);
  const UISprintLevelRewardData reached = shown(msg->rewardInfo);
  // `rush` is null if the server has already removed the rush, because its last level was reached
  const bool isLast = rush ? IsLast(rush->tasks, msg->reachLevel) : bool(msg->finishRewardInfo);
  if (co_await ShowInTurn(LayerID::UISprintLevelReward, reached, msg->rewardInfo)) {
    UnseenRewards::MarkSeen(kUnseenTitle,
                            GetSystem<INotifySystem>()->MergeReward(msg->rewardInfo, msg->finishRewardInfo),
                            isLast ? msg->finishRewardInfo : nullptr);
    if (isLast &&
        co_await ShowInTurn(LayerID::UISprintLevelFinalReward, shown(msg->finishRewardInfo), msg->finishRewardInfo))
      UnseenRewards::MarkSeen(kUnseenTitle, msg->finishRewardInfo);
  }
  --rushRewards_;
}

void LevelSystem::ShowSprintLevelMain() {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const Sub<UserLevelRushInfo> rush = plat->UserInfo() ? plat->UserInfo()->levelRushInfo : nullptr;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (rush && IsRunning(rush->tasks, rush->expireTime, GetModel<ILevelModel>()->PerformLevel(), now))
    LayerManager::OpenPanel(LayerID::UISprintLevel);
}

// ---- The newer style ----

bool LevelSystem::GetIsSprintLevelFirst(int first) const {
  const int group = GetModel<IQHModel>()->GetNewLevelRushCfg().group;
  return group == 1 || (group == 0 && first == 1);
}

void LevelSystem::ShowNewSprintLevelInit(const Sub<Rsp_NewNotifyRushInit>& msg) {
  if (GetIsSprintLevelFirst(msg->first)) msg->first = 1;
  GetModel<IClientState>()->BShowNewLevelRush(false);
  ShowInTurn(LayerID::UINewSprintLevelInit, UINewSprintLevelInitData{.first = msg->first}).Detach();
}

Task<> LevelSystem::ShowNewSprintLevelReward(Sub<Rsp_NewNotifyRushReward> msg) {
  const Sub<UserNewLevelRushInfo> rush = GetSystem<ICLevelSystem>()->GetNewLevelRushInfo();
  const Tasks tasks = rush ? rush->tasks : Tasks();
  co_await Seconds(kPauseAfterLevelUp);
  const bool isTold = co_await ShowInTurn(
      LayerID::UINewSprintLevelReward,
      UINewSprintLevelRewardData{.rewardInfo = msg->rewardInfo, .reachLevel = msg->reachLevel}, msg->rewardInfo);
  if (!isTold) co_return;
  UnseenRewards::MarkSeen(kUnseenTitle, msg->rewardInfo);
  if (IsLast(tasks, msg->reachLevel))
    co_await ShowInTurn(LayerID::UINewSprintLevelFinalReward,
                        UINewSprintLevelFinalRewardData{.index = msg->curBingoIndex});
}

bool LevelSystem::ShowNewSprintLevelMain(int from, bool animate) {
  const Sub<UserNewLevelRushInfo> rush = GetSystem<ICLevelSystem>()->GetNewLevelRushInfo();
  const int level = GetModel<ILevelModel>()->PerformLevel();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  return rush && IsRunning(rush->tasks, rush->expireTime, level, now) &&
         LayerManager::OpenPanel(LayerID::UINewSprintLevel, UINewSprintLevelData{.bPlayAnim = animate, .from = from});
}
