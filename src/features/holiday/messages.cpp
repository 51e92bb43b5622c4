#include "features/holiday/messages.h"

#include "features/holiday/holiday_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqCollectHolidayFree() { AskOnce(COLLECT_HOLIDAY_PASS_REWARD, Req_CollectHolidayFree{}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {COLLECT_HOLIDAY_PASS_REWARD,
     Relay<&RspCollectHolidayFreeEvent::msg,
           [](const auto& msg) { Player().userHolidayData->freeCollectTime = *msg->freeCollectTime; }>},
    {HOLIDAY_PASS_SPIN_OUT_EXP, Relay<&RspSpinOutHolidayPassExpEvent::msg>},
    {HOLIDAY_USER_DATA_CHANGE, Relay<&RspHolidayDataChangeEvent::msg,
                                     [](const auto& msg) { Player().userHolidayData = Need(msg->userHolidayData); }>},
};

}  // namespace

std::span<const PlatHandler> HolidayAnswers() { return kAnswers; }
