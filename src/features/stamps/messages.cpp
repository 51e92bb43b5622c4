#include "features/stamps/messages.h"

#include "api/goods.h"
#include "api/service_locator.h"
#include "api/stamp.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_system.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqStampExchange(int type, std::vector<msg::Sub<StampInfo>> exStamp) {
  Ask(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = type, .exStamp = std::move(exStamp)});
}
void ReqStampMagicExchange(msg::Sub<StampInfo> stampInfo, int highLow) {
  StampModel::Instance().IsChangeMagic = true;
  Ask(EXCHANGE_MAGIC_STAMP, Req_ExchangeMagicStamp{.magicEx = std::move(stampInfo), .highLow = highLow});
}
void ReqShinySpin(int type) { Ask(SPIN_SHINY, Req_SpinShiny{.spinAll = type}); }
void ReqShinySpinCollect() { Ask(COLLECT_SHINY_SPIN, Req_CollectShinySpin{}); }
void ReqHistoryStamp() { Ask(GET_STAMP_HISTORY, Req_GetStampHistory{}); }
void ReqGetSectHistory() { Ask(GET_SECT_HISTORY, Req_GetSectHistory{}); }
void ReqResetCurSeasonStamp(int clickType) {
  Ask(RESET_CUR_SEASON_STAMP, Req_ResetCurSeasonStamp{.clickType = clickType});
}
void ReqGetUserHisSeasonStamp(int season) { Ask(GET_CUR_YEAR_STAMP_INFO, Req_GetUserHisSeasonStamp{.season = season}); }
void ReqGetStampReCoin() { Ask(GET_STAMP_SEASON_RE_COIN, Req_GetStampReCoin{}); }

// --- Replies ---

namespace {

void TakeAlbum(const Sub<Rsp_NotifyAlbumCollect>& msg) {
  StampModel::Instance().FullBooks().push_back(msg);
  Model<IStampModel>()->UpdateStampInfo(msg->seasonReTime, msg->seasonRound);
}

void ResetSeason(const Sub<Rsp_ResetCurSeasonStamp>& msg) {
  Model<IStampModel>()->UpdateStampInfo(msg->seasonReTime, msg->seasonRound);
  Model<IGoodsModel>()->ResetSeasonStampCount(msg->season);
  if (msg->clickType != 0) UnseenRewards::ShowIfPageClosed("UIStamp", RewardInfo{.coin = *msg->changeCoin});
}

constexpr PlatHandler kAnswers[] = {
    {EXCHANGE_STAR_HOUSE, Relay<&RspStampExchangeEvent::msg>},
    {GET_STAMP_HISTORY, Relay<&RspStampHistoryEvent::msg>},
    {SPIN_SHINY, Relay<&RspShinySpinEvent::msg>},
    {COLLECT_SHINY_SPIN, Relay<&RspCollectShinySpinEvent::msg>},
    {NOTIFY_SPIN_STAMP,
     Handle<Rsp_NotifySpinStamp, [](const auto& msg) { Tell(RspGetStampSpinEvent{Need(msg->stamp)}); }>},
    {EXCHANGE_MAGIC_STAMP, Relay<&RspStampMagicExchangeEvent::msg>},
    {NOTIFY_ALBUM_COLLECT, Relay<&RspStampAlbumCollectEvent::msg, TakeAlbum>},
    {RESET_CUR_SEASON_STAMP, Relay<&Rsp_ResetCurSeasonStampEvent::msg, ResetSeason>},
    {GET_SECT_HISTORY, Relay<&Rsp_GetSectHistoryEvent::msg>},
    {GET_CUR_YEAR_STAMP_INFO, Relay<&Rsp_GetUserHisSeasonStampEvent::msg>},
    {GET_STAMP_SEASON_RE_COIN, Relay<&Rsp_GetStampReCoinEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> StampsAnswers() { return kAnswers; }
