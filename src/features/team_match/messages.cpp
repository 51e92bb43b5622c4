#include "features/team_match/messages.h"

#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

namespace {

constexpr PlatHandler kAnswers[] = {
    {TEAM_MATCH_INTO_GROUP, Relay<&RspTeamMatchIntoGroup::msg>},
    {TEAM_MATCH_ADD_SCORE, Relay<&RspTeamMatchAddScore::msg>},
};

}  // namespace

std::span<const PlatHandler> TeamMatchAnswers() { return kAnswers; }
