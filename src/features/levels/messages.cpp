#include "features/levels/messages.h"

#include "api/activities.h"
#include "api/client_state.h"
#include "api/service_locator.h"
#include "features/levels/rush_data.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

namespace {

// A notice without `levelRushInfo` means that the level rush has ended.
void TakeLevelRush(const Sub<Rsp_NotifyRushInit>& msg) {
  Player().levelRushInfo = msg->levelRushInfo;
  msg->levelRushInfo ? Tell<RspNotifyRushInitEvent>() : Model<IClientState>()->ClearLevelRushInfo();
}

void TakeNewLevelRush(const Sub<Rsp_NewNotifyRushInit>& msg) {
  System<ICLevelSystem>()->SetCLevelInfo(
      CLevel::NewLevelRush, ActiveData{.type = int(CLevel::NewLevelRush), .data = msg::Serialize(*msg->levelRushInfo)});
}

constexpr PlatHandler kAnswers[] = {
    {NOTIFY_LEVEL_RUSH_REWARD, Relay<&RspNotifyRushRewardEvent::msg>},
    {NOTIFY_LEVEL_RUSH_INIT, Handle<TakeLevelRush>},
    {NOTIFY_NEW_LEVEL_RUSH_REWARD, Relay<&RspNewNotifyRushRewardEvent::msg>},
    {NOTIFY_NEW_LEVEL_RUSH_INIT, Relay<&RspNewNotifyRushInitEvent::msg, TakeNewLevelRush>},
};

}  // namespace

std::span<const PlatHandler> LevelsAnswers() { return kAnswers; }
