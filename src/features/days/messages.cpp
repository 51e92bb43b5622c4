#include "features/days/messages.h"

#include "api/lobby_events.h"
#include "api/service_locator.h"
#include "features/days/active_system.h"
#include "features/days/sign_in_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqReceiveSignAward(int type) { Ask(SIGN_AWARD, Req_ReceiveSignAward{.type = type}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {SIGN_AWARD, Relay<&RspReceiveSignAward::info>},
    {GET_TODAY_ADVERTISEMENT,
     Relay<&RspGetAdvertEvent::msg, [](const auto& msg) { ActiveSystem::Instance().TakeToday(msg->ad); }>},
};

}  // namespace

std::span<const PlatHandler> DaysAnswers() { return kAnswers; }
