#include "features/welcome/messages.h"

#include "features/welcome/welcome_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqCollectNewbieMF(int colDay, int missionID) {
  Ask(COLLECT_NEWBIE_AWARD, Req_CollectNewbieMF{.colDay = colDay, .missionID = missionID});
}

// --- Replies ---

namespace {

void TakeNewbieMission(const Sub<Rsp_CollectNewbieMF>& msg) {
  const auto& tasks = Player().userNewbieTaskInfo;
  for (std::size_t i = 0; tasks && msg->missionInfo && i < tasks->dayMissionInfo.size(); ++i) {
    if (tasks->dayMissionInfo[i]->day != msg->colDay) continue;
    auto& missions = tasks->dayMissionInfo[i]->missionInfo;
    const auto known =
        std::ranges::find_if(missions, [&](const auto& each) { return each->missionID == msg->missionID; });
    if (known != missions.end()) *known = msg->missionInfo;
  }
  UnseenRewards::ShowIfPageClosed("UINewTask", msg->rewardInfo);
}

constexpr PlatHandler kAnswers[] = {
    {COLLECT_NEWBIE_AWARD, Relay<&RspCollectNewbieMFEvent::msg, TakeNewbieMission>},
};

}  // namespace

std::span<const PlatHandler> WelcomeAnswers() { return kAnswers; }
