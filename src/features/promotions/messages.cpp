#include "features/promotions/messages.h"

#include "api/activities.h"
#include "features/promotions/promotion_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

void ReqRefreshCActive() { Ask(REFRESH_ACTIVE_CFG_DATA, Req_RefreshActive{}); }

static constexpr PlatHandler kAnswers[] = {
    {COLLECT_ACTIVE_REWARD, Relay<&CLevelAward::msg>},
    {NOTIFY_USER_ACTIVE_INFO, Relay<&CLevelUserInfo::msg>},
    {REFRESH_ACTIVE_CFG_DATA, Relay<&CLevelActiveRefresh::msg>},
    {ACTIVE_OF_C_SEND, Relay<&RspActiveSendEvent::msg>, kResend},
};

std::span<const PlatHandler> PromotionsAnswers() { return kAnswers; }
