#include "features/road/messages.h"

#include "api/stamp.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqCollectNoviceReward(int noviceID) { Ask(COLLECT_NOVICE_REWARD, Req_CollectNoviceReward{.noviceID = noviceID}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {COLLECT_NOVICE_REWARD, Relay<&RspCollectNoviceReward::msg>},
};

}  // namespace

std::span<const PlatHandler> RoadAnswers() { return kAnswers; }
