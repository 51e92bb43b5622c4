// Stamps, features inside machines, and seasonal events.

#include "api/goods.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "api/theme_features.h"
#include "player/plat/plat_handlers.h"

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

void EndGacha(const Sub<Rsp_GachaCancel>& msg) {
  Player().userGachaInfo = Need(msg->userGachaInfo);
  Model<IShopModel>()->NotifyGachaChange() = false;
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

void EndMarble(const Sub<Rsp_CollectMarbleSpinReward>& msg) {
  Player().userHolidayData = Need(msg->userHolidayData);
  Player().userHolidayData->spinResult = {};
}

// ---- The table ----

constexpr PlatHandler kHandlers[] = {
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
    {GACHA_CHANGE_EFFECT, Relay<&RspGachaChangeEvent::msg, TakeGacha>},
    {GACHA_CANCEL_PAY, Announce<RspGachaCancleEvent, Rsp_GachaCancel, EndGacha>},

    {OPEN_COR_TREASURE_CHEST,
     Relay<&RspOpenCorTreasureChestEvent::msg,
           [](const auto& msg) { Model<ITreasureModel>()->UpdateTreasureStatus(Need(msg->userStatus)); }>},
    {GET_TREASURE_USER_INFO, Announce<RspGetTreasureUserInfoEvent, Rsp_GetTreasureUserInfo,
                                      [](const auto& msg) { Model<ITreasureModel>()->TreasureInfo() = msg; }>},
    {TREASURE_OUT_COR_KEY, Handle<TakeTreasureKey>},
    {CHANGE_HUNT_SWITCH, Handle<TakeHuntSwitch>},
    {CHECK_OPEN_HUNT_LUCK,
     Handle<Rsp_CheckOpenHuntLuck, [](const auto& msg) { Tell(RspCheckOpenHuntLuckEvent{msg->extraCost}); }>},
    {OPEN_HUNT_TREASURE,
     Relay<&RspOpenHuntTreasureEvent::msg,
           [](const auto& msg) { Model<IWorldHuntModel>()->TreaHuntInfo() = Need(msg->treaInfo); }>},
    {NOTIFY_HUNT_PT_ADD_NEW, Relay<&RspHuntPointAddEvent::msg, AddHuntPoint>},
    {RISING_FORTUNE_SPIN, Relay<&ThreeDExtraBetSlotEvent::msg>},
    {COLLECT_RISING_SPIN, Relay<&ThreeDExtraBetCollectEvent::msg>},
    {OPEN_WIN_BOX_REWARD, Relay<&Rsp_OpenWinBoxEvent::msg>},
    {OUT_ONE_WIN_BOX, Relay<&Rsp_OutWinBoxEvent::msg>},
    {UNLOCK_WIN_PASS, Relay<&Rsp_UnlockWinBoxEvent::msg>},
    {ACCEPT_PASS_WIN_BOX, Relay<&RspAcceptPassWinBoxEvent::msg>},

    {OPEN_BOOK_NORMAL_BOX, Relay<&Rsp_OpenBookNormalBoxEvent::msg>},
    {OPEN_BOOK_WILD_BOX, Relay<&Rsp_OpenBookWildBoxEvent::msg>},
    {COLLECT_BOOK_RANDOM_BOX, Relay<&Rsp_ColBookRanBoxRewardEvent::msg>},
    {COLLECT_BOOK_FREE_AWARD, Relay<&Rsp_ColBookFreeRewardEvent::msg, TakeDreamTown>},
    {OUT_BOOK_BOX_FROM_SPIN, Relay<&Rsp_OutBookBoxEvent::msg>},
    {GET_DREAM_TOWN_INFO, Relay<&Rsp_GetDreamTownDataEvent::msg, TakeDreamTown>},
    {SET_DREAM_TOWN_GUIDE, Relay<&Rsp_SetDreamTownGuideEvent::msg,
                                 [](const auto& msg) { Model<IBuildDreamModel>()->GuideBit(msg->guideBit); }>},
    {COLLECT_HOLIDAY_PASS_REWARD,
     Relay<&RspCollectHolidayFreeEvent::msg,
           [](const auto& msg) { Player().userHolidayData->freeCollectTime = *msg->freeCollectTime; }>},
    {EXCHANGE_HOLIDAY_STORE_REWARD, Relay<&RspExchangeHolidayStoreEvent::msg>},
    {HOLIDAY_MARBLE_SPIN, Relay<&RspHolidayMarbleSpinEvent::msg,
                                [](const auto& msg) { Player().userHolidayData = Need(msg->userHolidayData); }>},
    {COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Relay<&RspCollectMarbleSpinRewardEvent::msg, EndMarble>},
    {COLLECT_HOLIDAY_GOLD_MARBLE_REWARD,
     Relay<&RspCollectGoldMarbleRewardEvent::msg,
           [](const auto& msg) { Player().userHolidayData->goldStatus = *msg->goldStatus; }>},
    {HOLIDAY_PASS_SPIN_OUT_EXP, Relay<&RspSpinOutHolidayPassExpEvent::msg>},
    {HOLIDAY_MARBLE_PACK_GEAR_CHANGE,
     Relay<&RspHolidayMarbleChangeEvent::msg,
           [](const auto& msg) { Player().userHolidayData->marblePackGear = *msg->marblePackGear; }>},
    {HOLIDAY_USER_DATA_CHANGE, Relay<&RspHolidayDataChangeEvent::msg,
                                     [](const auto& msg) { Player().userHolidayData = Need(msg->userHolidayData); }>},
    {HOLIDAY_MARBLE_GET_MUL, Relay<&RspHolidayMarbleGetMulEvent::msg,
                                   [](const auto& msg) { Player().userHolidayData->spinResult = msg->spinResult; }>},
    {HOLIDAY_GET_FIRST_SEND, Relay<&RspHolidaySendMarbleEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> SeasonHandlers() { return kHandlers; }
