#include "features/ranks/messages.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/profile_model.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/service_locator.h"
#include "features/ranks/rank_model.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

namespace {

void TakeRankList(const Sub<Rsp_GetRankList>& msg) {
  Model<IRankModel>()->SetRankLst(msg);
  Tell(RspGetRankListEvent{.type = msg->rankType, .msg = msg});
}

void TakeRankPoint(const Sub<RankMachineOutPoint>& msg) {
  Model<IRankModel>()->UpdateRankScore(int(Define::C_Common::RankType::Rank), Model<IAccountModel>()->UserID(), msg);
  Tell<RankMachineOutPointEvent>();
}

// Updates the player's division at once, because the store's bonus depends on it. The panels for the season's end open
// later.
void TakeEnd(const Sub<RankMachineEnd>& msg) {
  RankModel::Instance().EndInfo(msg);
  if (Model<IProfileModel>()->UserStatsInfo()) Model<IProfileModel>()->SectionRank(msg->curDan);
}

constexpr PlatHandler kAnswers[] = {
    {GET_RANK_LIST, Handle<TakeRankList>},
    {RANK_END, Relay<&RankMachineEndEvent::msg, TakeEnd>},
    {RANK_POINT_OUT, Handle<TakeRankPoint>},
    {RANK_COMMON_END, Relay<&QuestRankEndEvent::msg>},
    {RANK_COMMON_POINT_OUT, Relay<&RankCommonAddPointEvent::msg>},
    {USER_RANK_REWARD_CHANGE, Relay<&UserRankDataInfoChangeEvent::msg>},
    {COLLECT_RANK_REWARD, Relay<&RspCollectRankRewardEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> RanksAnswers() { return kAnswers; }
