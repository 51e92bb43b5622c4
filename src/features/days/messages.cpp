#include "features/days/messages.h"

#include "api/active.h"
#include "api/lobby_events.h"
#include "api/mail.h"
#include "api/service_locator.h"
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
     Relay<&RspGetAdvertEvent::msg, [](const auto& msg) { System<IActiveSystem>()->Data() = msg->ad; }>},
};

}  // namespace

std::span<const PlatHandler> DaysAnswers() { return kAnswers; }
