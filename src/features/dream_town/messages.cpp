#include "features/dream_town/messages.h"

#include "api/parts.h"
#include "api/seasonal.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Questions ---

void ReqOpenBookNormalBox(int openType) { Ask(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = openType}); }
void ReqOpenBookWildBox(int bookID) { Ask(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = bookID}); }
void ReqColBookRanBoxReward(int bookID) { Ask(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward{.bookID = bookID}); }
void ReqColBookFreeReward(int bookID) { Ask(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = bookID}); }
void ReqGetDreamTownData() { Ask(GET_DREAM_TOWN_INFO, Req_GetDreamTownData{}); }
void ReqSetDreamTownGuide(std::int64_t guideBit, int needReward) {
  Ask(SET_DREAM_TOWN_GUIDE, Req_SetDreamTownGuide{.guideBit = guideBit, .needReward = needReward});
}

// --- Answers ---

namespace {

template <class T>
void TakeDreamTown(const Sub<T>& msg) {
  Model<IBuildDreamModel>()->UserDreamData() = Need(msg->userDreamTownData);
}

constexpr PlatHandler kAnswers[] = {
    {OPEN_BOOK_NORMAL_BOX, Relay<&Rsp_OpenBookNormalBoxEvent::msg>, kAskedAgain},
    {OPEN_BOOK_WILD_BOX, Relay<&Rsp_OpenBookWildBoxEvent::msg>, kAskedAgain},
    {COLLECT_BOOK_RANDOM_BOX, Relay<&Rsp_ColBookRanBoxRewardEvent::msg>, kAskedAgain},
    {COLLECT_BOOK_FREE_AWARD, Relay<&Rsp_ColBookFreeRewardEvent::msg, TakeDreamTown>, kAskedAgain},
    {OUT_BOOK_BOX_FROM_SPIN, Relay<&Rsp_OutBookBoxEvent::msg>},
    {GET_DREAM_TOWN_INFO, Relay<&Rsp_GetDreamTownDataEvent::msg, TakeDreamTown>},
    {SET_DREAM_TOWN_GUIDE, Relay<&Rsp_SetDreamTownGuideEvent::msg,
                                 [](const auto& msg) { Model<IBuildDreamModel>()->GuideBit(msg->guideBit); }>},
};

}  // namespace

std::span<const PlatHandler> DreamTownAnswers() { return kAnswers; }
