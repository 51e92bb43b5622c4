// Stamps, features inside machines, and seasonal events.

#include "app/events/seasonal.h"
#include "app/events/shop.h"
#include "app/events/stamps.h"
#include "app/events/theme_features.h"
#include "app/interfaces/goods.h"
#include "app/interfaces/seasonal.h"
#include "app/interfaces/shop.h"
#include "app/interfaces/stamp.h"
#include "app/interfaces/theme_features.h"
#include "app/plat/plat_handlers.h"

using namespace PlatEvent;
using namespace PlatMessages;
using Define::C_Common::EnumCollectSys;
using msg::Sub;

namespace {

// ---- Stamps ----

void TakeAlbum(const Sub<Rsp_NotifyAlbumCollect>& msg) {
  Model<IStampModel>()->AlbumCollect() = msg;
  Model<IStampModel>()->UpdateStampInfo(msg->seasonReTime, msg->seasonRound);
}
void ResetSeason(const Sub<Rsp_ResetCurSeasonStamp>& msg) {
  Model<IStampModel>()->UpdateStampInfo(msg->seasonReTime, msg->seasonRound);
  Model<IGoodsModel>()->ResetSeasonStampCount(msg->season);
}
void TakeGacha(const Sub<Rsp_GachaChange>& msg) {
  Player().userGachaInfo = Need(msg->userGachaInfo);
  Model<IShopModel>()->NotifyGachaChange() = true;
}

// ---- Features inside machines ----

void TakeTreasureKey(const Sub<Rsp_TreasureOutCorKey>& msg) {
  Model<ITreasureModel>()->UpdateTreasureStatus(Need(msg->userStatus));
  if (msg->keyType == 1 || msg->keyType == 2) Model<ITreasureModel>()->IsGetTipKey() = true;
  Tell(RspTreasureOutCorKeyEvent{msg->keyType});
}

void TakeHuntSwitch(const Sub<Rsp_ChangeHuntSwitch>& msg) {
  // For a hunt that the player does not have, this is an entry of nobody's.
  System<IPlatSystem>()->GetCollectSys(msg->huntID)->open = *msg->select;
  Tell(RspChangeHuntSwitchEvent{.open = msg->select, .type = msg->huntID});
}

void AddHuntPoint(const Sub<Rsp_HuntPtAddNew>& msg) {
  if (msg->huntID == int(EnumCollectSys::WorldHunt)) System<IWorldHuntSystem>()->AddHuntPoint(msg);
  if (msg->huntID == int(EnumCollectSys::ThreeDExtraBet)) System<IThreeDExtraBetSystem>()->AddHuntPoint(msg);
}

// ---- Seasonal events ----

template <class T>
void TakeDreamTown(const Sub<T>& msg) {
  Model<IBuildDreamModel>()->UserDreamData() = Need(msg->userDreamTownData);
}

// ---- The table ----

constexpr PlatHandler kHandlers[] = {
    {EXCHANGE_STAR_HOUSE, Publish<&RspStampExchangeEvent::msg>},
    {GET_STAMP_HISTORY, Publish<&RspStampHistoryEvent::msg>},
    {SPIN_SHINY, Publish<&RspShinySpinEvent::msg>},
    {COLLECT_SHINY_SPIN, Publish<&RspCollectShinySpinEvent::msg>},
    {NOTIFY_SPIN_STAMP,
     Handle<Rsp_NotifySpinStamp, [](const auto& msg) { Tell(RspGetStampSpinEvent{Need(msg->stamp)}); }>},
    {EXCHANGE_MAGIC_STAMP, Publish<&RspStampMagicExchangeEvent::msg>},
    {NOTIFY_ALBUM_COLLECT, Publish<&RspStampAlbumCollectEvent::msg, TakeAlbum>},
    {RESET_CUR_SEASON_STAMP, Publish<&Rsp_ResetCurSeasonStampEvent::msg, ResetSeason>},
    {GET_SECT_HISTORY, Publish<&Rsp_GetSectHistoryEvent::msg>},
    {GET_CUR_YEAR_STAMP_INFO, Publish<&Rsp_GetUserHisSeasonStampEvent::msg>},
    {GET_STAMP_SEASON_RE_COIN, Publish<&Rsp_GetStampReCoinEvent::msg>},
    {GACHA_CHANGE_EFFECT, Publish<&RspGachaChangeEvent::msg, TakeGacha>},
    {GACHA_CANCEL_PAY, Announce<RspGachaCancleEvent, Rsp_GachaCancel,
                                [](const auto& msg) { Player().userGachaInfo = Need(msg->userGachaInfo); }>},

    {OPEN_COR_TREASURE_CHEST,
     Publish<&RspOpenCorTreasureChestEvent::msg,
             [](const auto& msg) { Model<ITreasureModel>()->UpdateTreasureStatus(Need(msg->userStatus)); }>},
    {GET_TREASURE_USER_INFO, Announce<RspGetTreasureUserInfoEvent, Rsp_GetTreasureUserInfo,
                                      [](const auto& msg) { Model<ITreasureModel>()->TreasureInfo() = msg; }>},
    {TREASURE_OUT_COR_KEY, Handle<TakeTreasureKey>},
    {CHANGE_HUNT_SWITCH, Handle<TakeHuntSwitch>},
    {CHECK_OPEN_HUNT_LUCK,
     Handle<Rsp_CheckOpenHuntLuck, [](const auto& msg) { Tell(RspCheckOpenHuntLuckEvent{msg->extraCost}); }>},
    {OPEN_HUNT_TREASURE,
     Publish<&RspOpenHuntTreasureEvent::msg,
             [](const auto& msg) { Model<IWorldHuntModel>()->TreaHuntInfo() = Need(msg->treaInfo); }>},
    {NOTIFY_HUNT_PT_ADD_NEW, Publish<&RspHuntPointAddEvent::msg, AddHuntPoint>},
    {RISING_FORTUNE_SPIN, Publish<&ThreeDExtraBetSlotEvent::msg>},
    {COLLECT_RISING_SPIN, Publish<&ThreeDExtraBetCollectEvent::msg>},
    {OPEN_WIN_BOX_REWARD, Publish<&Rsp_OpenWinBoxEvent::msg>},
    {OUT_ONE_WIN_BOX, Publish<&Rsp_OutWinBoxEvent::msg>},
    {UNLOCK_WIN_PASS, Publish<&Rsp_UnlockWinBoxEvent::msg>},
    {ACCEPT_PASS_WIN_BOX, Publish<&RspAcceptPassWinBoxEvent::msg>},

    {OPEN_BOOK_NORMAL_BOX, Publish<&Rsp_OpenBookNormalBoxEvent::msg>},
    {OPEN_BOOK_WILD_BOX, Publish<&Rsp_OpenBookWildBoxEvent::msg>},
    {COLLECT_BOOK_RANDOM_BOX, Publish<&Rsp_ColBookRanBoxRewardEvent::msg>},
    {COLLECT_BOOK_FREE_AWARD, Publish<&Rsp_ColBookFreeRewardEvent::msg, TakeDreamTown>},
    {OUT_BOOK_BOX_FROM_SPIN, Publish<&Rsp_OutBookBoxEvent::msg>},
    {GET_DREAM_TOWN_INFO, Publish<&Rsp_GetDreamTownDataEvent::msg, TakeDreamTown>},
    {SET_DREAM_TOWN_GUIDE, Publish<&Rsp_SetDreamTownGuideEvent::msg,
                                   [](const auto& msg) { Model<IBuildDreamModel>()->GuideBit(msg->guideBit); }>},
    {COLLECT_HOLIDAY_PASS_REWARD,
     Publish<&RspCollectHolidayFreeEvent::msg,
             [](const auto& msg) { Player().userHolidayData->freeCollectTime = *msg->freeCollectTime; }>},
    {EXCHANGE_HOLIDAY_STORE_REWARD, Publish<&RspExchangeHolidayStoreEvent::msg>},
    {HOLIDAY_MARBLE_SPIN, Publish<&RspHolidayMarbleSpinEvent::msg>},
    {COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Publish<&RspCollectMarbleSpinRewardEvent::msg>},
    {COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Publish<&RspCollectGoldMarbleRewardEvent::msg>},
    {HOLIDAY_PASS_SPIN_OUT_EXP, Publish<&RspSpinOutHolidayPassExpEvent::msg>},
    {HOLIDAY_MARBLE_PACK_GEAR_CHANGE, Publish<&RspHolidayMarbleChangeEvent::msg>},
    {HOLIDAY_USER_DATA_CHANGE, Publish<&RspHolidayDataChangeEvent::msg,
                                       [](const auto& msg) { Player().userHolidayData = Need(msg->userHolidayData); }>},
    {HOLIDAY_MARBLE_GET_MUL, Publish<&RspHolidayMarbleGetMulEvent::msg>},
    {HOLIDAY_GET_FIRST_SEND, Publish<&RspHolidaySendMarbleEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> SeasonHandlers() { return kHandlers; }
