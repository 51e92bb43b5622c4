// What each request says, and under which id it travels.

#include "api/game_app.h"
#include "api/plat.h"
#include "api/stamp.h"
#include "api/theme_features.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

// An optional argument: -1 stands for none.
msg::Field<std::int32_t> Given(int argument) {
  return argument == -1 ? msg::Field<std::int32_t>() : msg::Field<std::int32_t>(argument);
}

}  // namespace

// ---- The player and his login ----

void IPlatNet::ReqGetPlatInfo() { Send(GET_PLAT_INFO, Req_GetPlatInfo{}); }
void IPlatNet::RsqGetUserStatsInfo(std::int64_t userID) {
  constexpr std::int64_t kHimself = 1;
  Req_GetUserStatsInfo request;
  if (userID != kHimself) request.userID = userID;
  Send(GET_USER_STATS_INFO, request);
}
void IPlatNet::ReqOperClientStatus(ClientStatusType type) {
  Send(OPER_CLIENT_STATUS, Req_OperClientStatus{.type = int(type)});
}
void IPlatNet::ReqDotNoviceGuide(int step) { Send(DOT_NOVICE_GUIDE, Req_DotNoviceGuide{.guideDot = step}); }
void IPlatNet::ReqPluginBoot(int type) { Send(PLUGIN_BOOT_STATUS, Req_PluginBoot{.pluginPos = type}); }
void IPlatNet::ReqSendClientVer(int ver, int verType) {
  Send(VERSION_UPDATE_NOTICE, Req_SendClientVer{.ver = ver, .verType = verType});
}
void IPlatNet::ReqChangeUserPicUrl(const std::string& picUrl) {
  Send(CHANGE_USER_PICURL, Req_ChangeUserPicUrl{.picUrl = picUrl});
}
void IPlatNet::ReqChoosePropUses(PropUsesType type, const std::string& prop) {
  Send(CHOOSE_PROP_USES, Req_ChoosePropUses{.type = int(type), .propStr = prop});
}
void IPlatNet::ReqChangeUserIpInfo(const std::string& ipLocation) {
  Send(CHANGE_USER_IP_INFO, Req_ChangeUserIpInfo{.ipLocation = ipLocation});
}
void IPlatNet::ReqAccountBindAward(int bindType) {
  Send(RECEIVE_ACCOUNT_BIND_AWARD, Req_AccountBindAward{.bind = bindType});
}
void IPlatNet::ReqGetAllPropInfo() { Send(GET_ALL_PROP_INFO, Req_PropInfo{}); }

// ---- VIP, lounge, inbox, invitations, other players ----

void IPlatNet::ReqCollectVipDaily() { Send(COLLECT_VIP_DAILY, Req_CollectVipDaily{}); }
void IPlatNet::ReqCollectVipLvUp(int vipLv) { Send(COLLECT_VIP_UP_REWARD, Req_CollectVipLvUp{.vipLv = vipLv}); }
void IPlatNet::ReqGetUserLoungeInfo() { Send(GET_USER_LOUNGE_INFO, Req_GetUserLoungeInfo{}); }
void IPlatNet::ReqCheckClientHall() { Send(CHECK_CLIENT_HALL, Req_CheckClientHall{}); }
void IPlatNet::ReqGetMailGoodsCfg(int mailID, int giftPid) {
  Send(GET_MAIL_GOODS_CFG, Req_GetMailGoodsCfg{.mailID = mailID, .giftPid = giftPid});
}
void IPlatNet::ReqGivingMailRewardInfo(std::vector<int> mailIds, std::vector<int> giftPids) {
  Send(GIVING_MAIL_REWARD_INFO,
       Req_GivingMailRewardInfo{.mailIDs = std::move(mailIds), .giftPid = std::move(giftPids)});
}
void IPlatNet::ReqPropClientWindow(int type) { Send(PROP_CLIENT_WINDOW, Req_PropClientWindow{.type = type}); }
void IPlatNet::ReqLinkInviteAward() { Send(LINK_INVIT_AWARD, Req_LinkInvitAward{}); }
void IPlatNet::ReqLimitLinkAward(const std::string& linkId) {
  Send(LIMIT_LINK_AWARD, Req_LimitLinkAward{.linkId = linkId});
}
void IPlatNet::ReqGetUserAllSocialWin() { Send(GET_USER_ALL_SOCIAL_WIN, Req_GetUserAllSocialWin{}); }
void IPlatNet::ReqCollectSocialWin(int themeID, std::int64_t triggerTime, int sceneType) {
  Send(COLLECT_SOCIAL_WIN,
       Req_CollectSocialWin{.themeID = themeID, .triggerTime = triggerTime, .sceneType = sceneType});
}
void IPlatNet::ReqGetBroadcastList(std::vector<int> typeList, int version) {
  Send(GET_BROADCAST_LIST, Req_GetBroadcastList{.type = std::move(typeList), .version = version});
}

// ---- Sign-in and timed bonuses ----

void IPlatNet::ReqReceiveSignAward(int type) { Send(SIGN_AWARD, Req_ReceiveSignAward{.type = type}); }
void IPlatNet::ReqReceiveFixedTimeAward(int type) { Send(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = type}); }
void IPlatNet::ReqReceiveFixedTimeAwardCollect(int type) {
  Send(FIXED_TIME_COLLECT_AWARD, Req_ReceiveFixedTimeAwardCollect{.type = type});
}
void IPlatNet::ReqLiftTimeAward(int type) { Send(LIFT_TIME_AWARD, Req_LiftTimeAward{.type = type}); }
void IPlatNet::ReqCollectStoreFreeCoin() { Send(COLLECT_STORE_FREE_COIN, Req_CollectStoreFreeCoin{}); }

// ---- Shop, gifts and the piggy bank ----

void IPlatNet::ReqGetStoreInfo() { Send(GET_STORE_INFO, Req_GetStoreInfo{}); }
void IPlatNet::ReqFristGift() { Send(GET_USER_DOLLAR_PUR, Req_GetDollarPur{}); }
void IPlatNet::ReqSetOpenStore() { Send(SET_USER_OPEN_STORE, Req_SetOpenStore{}); }
void IPlatNet::ReqRefreshExchangeData() { Send(EXCHANGE_STORE_REFRESH, Req_RefreshExchangeData{}); }
void IPlatNet::ReqExchange(int id, int num) { Send(EXCHANGE_STORE, Req_exchangePoint{.id = id, .num = num}); }
void IPlatNet::ReqOpenStoreChest() { Send(STORE_OPEN_CHEST, Req_OpenStoreChest{}); }
void IPlatNet::ReqChangeCouponTakeEffect(int subPropID) {
  Send(CHANGE_COUPON_TAKE_EFFECT, Req_ChangeCouponTakeEffect{.subPropID = subPropID});
}
void IPlatNet::ReqGachaCancel() { Send(GACHA_CANCEL_PAY, Req_GachaCancel{}); }
void IPlatNet::ReqSaveInfo() { Send(GET_SAVE_INFO, Req_SaveInfo{}); }
void IPlatNet::ReqChangeSaveCouponTakeEffect(int subPropID) {
  Send(CHANGE_SAVE_COUPON_EFFECT, Req_ChangeSaveCouponTakeEffect{.subPropID = subPropID});
}
void IPlatNet::ReqCloseBrokenPack() { Send(CLOSE_BROKEN_PACK_INFO, Req_CloseBrokenPack{}); }
void IPlatNet::ReqCollectSpeedGift(int index) { Send(COLLECT_ACCEL_UP_AWARD, Req_CollectAccelUpAward{.index = index}); }
void IPlatNet::ReqGetUserMonthCardInfo() { Send(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo{}); }
void IPlatNet::ReqColMonthCard(int mcType) { Send(COLLECT_MONTH_CARD_REWARD, Req_ColMonthCard{.mcType = mcType}); }
void IPlatNet::ReqCollectFirstPay(int gear, int day) {
  Send(COLLECT_FIRST_PAY_AWARD, Req_CollectFirstPay{.gear = gear, .day = day});
}
void IPlatNet::ReqGetRGPackInfo(int type) { Send(GET_RGPACK_INFO, Req_GetRGPackInfo{.login = type}); }
void IPlatNet::ReqGetLimitedTimePack(int type, int choose) {
  Send(GET_LIMITED_TIME_PACK, Req_GetLimitedTimePack{.isLogin = type, .choose = choose});
}
void IPlatNet::ReqCollectNoviceReward(int noviceID) {
  Send(COLLECT_NOVICE_REWARD, Req_CollectNoviceReward{.noviceID = noviceID});
}
void IPlatNet::ReqAdvertisement() { Send(GET_TODAY_ADVERTISEMENT, Req_GetAdvertisement{}); }

// ---- Timed activities ----

void IPlatNet::ReqCLevelAward(int type, int lv, int order, std::string otherMsg) {
  Req_CollectActiveReward request{.type = type, .lv = lv, .order = Given(order)};
  if (!otherMsg.empty()) request.otherMsg = std::move(otherMsg);
  Send(COLLECT_ACTIVE_REWARD, request);
}
void IPlatNet::ReqRefreshCActive() { Send(REFRESH_ACTIVE_CFG_DATA, Req_RefreshActive{}); }
void IPlatNet::ReqActiveSend(int type, std::string data) {
  Send(ACTIVE_OF_C_SEND, Req_ActiveSend{.type = type, .data = std::move(data)});
}
void IPlatNet::ReqCacheBingoPay(int index) { Send(CACHE_BINGO_PAY_INDEX, Req_CacheBingoPayIndex{.bingoIndex = index}); }

// ---- Missions and passes ----

void IPlatNet::ReqMissionInfo() { Send(GET_MISSION_INFO, Req_GetMissionInfo{}); }
void IPlatNet::ReqCollectMissionAward(int type, int order) {
  Send(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = type, .order = order});
}
void IPlatNet::ReqMissionGear() { Send(MISSION_GEAR, Req_MissionGear{}); }
void IPlatNet::RsqCollectPass(int level, int isPlus, int type) {
  Send(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = level, .plus = isPlus, .type = type});
}
void IPlatNet::RsqGoldExchangePass(int level) { Send(GOLD_EXCHANGE_PASS, Req_GoldExchangePass{.lv = level}); }
void IPlatNet::ReqOpenPassChest() { Send(OPEN_PASS_TREASURE_CHEST, Req_OpenPassTreasureChest{}); }
void IPlatNet::ReqCollectOneTimePassReward(int level, int isPlus, int type) {
  Send(COLLECT_ONT_TIME_PASS_REWARD, Req_CollectOneTimePassReward{.passType = type, .plus = isPlus, .lv = level});
}
void IPlatNet::ReqUnlockGoldPass(int type) { Send(UNLOCK_GOLD_PASS, Req_UnlockGoldPass{.passType = type}); }
void IPlatNet::ReqCollectNewbieMF(int colDay, int missionID) {
  Send(COLLECT_NEWBIE_AWARD, Req_CollectNewbieMF{.colDay = colDay, .missionID = missionID});
}

// ---- Passes of new machines ----

void IPlatNet::ReqNewSlots(int themeID, std::int64_t openMill, std::int64_t taskMill) {
  Send(GET_NEW_THEME_MISSION,
       Req_GetNewThemeMission{.newThemeID = themeID, .openMill = openMill, .taskMill = taskMill});
}
void IPlatNet::ReqOutNewThemeCard(int themeID) {
  Send(OUT_NEW_THEME_PUT_CARD, Req_OutNewThemeCard{.themeID = themeID});
}
void IPlatNet::ReqNewSlotsPassReward(int themeID, int order, int lv, int passType) {
  Send(COLLECT_NT_PASS_REWARD,
       Req_ColNewThemePassReward{.themeID = themeID, .themeOrder = order, .lv = lv, .plus = passType});
}
void IPlatNet::ReqUnlockNewThemePass(int themeID) {
  Send(UNLOCK_NEW_THEME_PASS, Req_UnlockNewThemePass{.themeID = themeID});
}
void IPlatNet::ReqColNMCardReward(int themeID) {
  Send(COLLECT_NEW_THEME_CARD_REWARD, Req_ColNMCardReward{.themeID = themeID});
}
void IPlatNet::ReqNewSlotsReset(int themeID) {
  Send(NEW_THEME_PUB_RESET_PASS, Req_ResetNewThemePass{.themeID = themeID});
}
void IPlatNet::ReqCacheNewThemeID(int themeID) { Send(CACHE_NEW_THEME_ID, Req_CacheNewThemeID{.themeID = themeID}); }

// ---- The island journey ----

void IPlatNet::ReqIslandAward(int type, int chapterID, int islandID, int rewardID, int starCount) {
  Send(COLLECT_CHAPTER_ISLAND_CITY_AWARD, Req_IslandAward{.type = type,
                                                          .chapterID = Given(chapterID),
                                                          .islandID = Given(islandID),
                                                          .rewardID = Given(rewardID),
                                                          .starCount = Given(starCount)});
}
void IPlatNet::ReqIslandPass() { Send(GET_ISLAND_PASS, Req_IslandPass{}); }
void IPlatNet::ReqIslandSkip(int missionID) {
  Send(SKIP_ISLAND_MISSION, Req_SkipIslandMission{.missionID = missionID});
}
void IPlatNet::ReqNewIslandQuest(int type, int islandID, int cityIndexID) {
  Send(GET_NEW_ISLAND_CITY_INFO,
       Req_NewIslandQuest{.type = type, .islandID = Given(islandID), .cityIndexID = Given(cityIndexID)});
}
void IPlatNet::ReqNewIslandAward(int type, int islandID, int rewardID) {
  Send(COLLECT_NEW_ISLAND_REWARD,
       Req_NewIslandAward{.type = type, .islandID = Given(islandID), .rewardID = Given(rewardID)});
}
void IPlatNet::ReqNewIslandPass() { Send(GET_NEW_ISLAND_PASS, Req_IslandPass{}); }
void IPlatNet::ReqNewIslandSkip(int missionID) {
  Send(SKIP_NEW_ISLAND_MISSION, Req_SkipIslandMission{.missionID = missionID});
}
void IPlatNet::ReqOpenIslandStampBag(int stampBagID, int num) {
  Send(OPEN_ISLAND_STAMP_BAG, Req_OpenIslandStampBag{.stampBagID = stampBagID, .stampBagNum = num});
}
void IPlatNet::ReqUseIslandWildStamp(int stampID, int num) {
  Send(ISLAND_WILD_STAMP_EXCHANGE,
       Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = stampID, .num = num}});
}
void IPlatNet::ReqPassIslandStampRound() { Send(PASS_ISLAND_STAMP_ROUND, Req_PassIslandStampRound{}); }
void IPlatNet::ReqSetIslandStampGuide(int step) {
  // The server does not answer this one.
  const auto player = GameApp::Interface().GetModel<IPlatModel>()->UserInfo();
  if (player && player->islandStampInfo) player->islandStampInfo->islandStampGuide = step;
  Send(SET_ISLAND_STAMP_GUIDE, Req_SetIslandStampGuide{.stampGuide = step});
}

// ---- Challenge games: merge board and pipe game ----

void IPlatNet::ReqChallengePass() { Send(GET_CHALLENGE_PASS, Req_ChallengePass{}); }
void IPlatNet::ReqSpinChallengeProgress() { Send(GET_CHALLENGE_PASS, Req_GetProgress{}); }
void IPlatNet::ReqChallengeProgress() { Send(NOTIFY_SPIN_CHALLENGE, Req_GetProgress{}); }
void IPlatNet::ReqGetChallengeGameInfo() { Send(GET_CHALLENGE_GAME_INFO, Req_GetChallengeGameInfo{}); }
void IPlatNet::ReqChallengeGetPropByGem(int gemsNum) { Send(EXCHANGE_PROP_GEMS, Req_ExchangeProp{.gemsNum = gemsNum}); }
void IPlatNet::ReqChallengeUseProp(int itemID) { Send(USE_PROP, Req_UseProp{.itemID = itemID}); }
void IPlatNet::ReqChooseChallengeMult(int mult) { Send(SET_CHALLENGE_MULTI, Req_ChooseMulti{.multi = mult}); }
void IPlatNet::ReqNextMult() { Send(GET_CHALLENGE_MULTI, Req_ChallengeMulti{}); }
void IPlatNet::ReqChallengeTreasureAward(int type, int diamond, int boxType, int keyType, int isExt) {
  Send(OPEN_TREASURE_CHEST,
       Req_OpenTreasureChest{.type = type, .diamond = diamond, .boxType = boxType, .keyType = keyType, .isExt = isExt});
}
void IPlatNet::ReqMergeMove(int type, int click, int to) {
  Send(PUT_MOVE_DEGRADE_TOOL, Req_MoveTool{.type = type, .click = Given(click), .to = Given(to)});
}
void IPlatNet::ReqMergeMoveTool1(msg::Sub<Merge_Wheel> wheels) {
  ReqMergeMoveNew(1, MoveTool1{.wheels = std::move(wheels)});
}
void IPlatNet::ReqMergeMoveTool2(std::vector<std::int64_t> disappearTS, std::vector<int> bubblePos) {
  ReqMergeMoveNew(2, MoveTool2{.disappearTS = std::move(disappearTS), .bubblePos = std::move(bubblePos)});
}
void IPlatNet::ReqMergeMoveTool3(std::int64_t disappearTS) {
  ReqMergeMoveNew(3, MoveTool3{.disappearTS = {disappearTS}});
}
void IPlatNet::ReqMergeMoveNew(int type, const msg::Message& tool) {
  Send(MERGE_MOVE_NEW, Req_MoveToolNew{.type = type, .data = msg::Serialize(tool)});
}
void IPlatNet::ReqMergeCollect(int type, int targetID, std::vector<int> pos, int sellPos, int extPos, int lvReward,
                               int changePos, int undoPos) {
  Req_MergeCollect request{.type = type};
  switch (type) {
    case 1:
      request.targetId = targetID, request.posId = std::move(pos);
      break;
    case 2:
      request.sellPos = sellPos;
      break;
    case 3:
      request.extPos = extPos;
      break;
    case 4:
      request.lvReward = lvReward;
      break;
    case 5:
      request.changePos = changePos;
      break;
    case 6:
      request.revokePos = undoPos;
      break;
  }
  Send(MERGE_COLLECT, request);
}
void IPlatNet::ReqPipeStartTurn() { Send(PIPE_GAME_START_TURN, Req_PipeStartTurn{}); }
void IPlatNet::ReqPipeCollectReward(int colType, int colLv) {
  Send(PIPE_COLLECT_REWARD, Req_PipeCollectReward{.colType = colType, .colLv = colLv});
}
void IPlatNet::ReqPipeChangeColor(int originColor, int setColor) {
  Send(PIPE_GAME_CHANGE_COLOR, Req_PipeSetColor{.originColor = originColor, .setColor = setColor});
}
void IPlatNet::ReqSetPipeGameMult(int mult) { Send(SET_PIPE_GAME_MULTI, Req_SetPipeGameMulti{.multi = mult}); }
void IPlatNet::ReqOpenPipeBox(int type, int diamond, int boxType, int keyType, int isExt, int boxMult) {
  Send(
      OPEN_PIPE_GAME_BOX,
      Req_OpenPipeBox{
          .type = type, .diamond = diamond, .keyType = keyType, .isExt = isExt, .boxType = boxType, .boxMul = boxMult});
}

// ---- Ranks ----

void IPlatNet::ReqGetRankList(RankType type, int setRank) {
  Send(GET_RANK_LIST, Req_GetRankList{.rankType = int(type), .setRank = setRank});
}
void IPlatNet::ReqCollectRankReward(RankType type) {
  Send(COLLECT_RANK_REWARD, Req_CollectRankReward{.rankType = int(type)});
}

// ---- Stamps ----

void IPlatNet::ReqStampExchange(int type, std::vector<msg::Sub<StampInfo>> exStamp) {
  Send(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = type, .exStamp = std::move(exStamp)});
}
void IPlatNet::ReqStampMagicExchange(msg::Sub<StampInfo> stampInfo, int highLow) {
  GameApp::Interface().GetModel<IStampModel>()->IsChangeMagic() = true;
  Send(EXCHANGE_MAGIC_STAMP, Req_ExchangeMagicStamp{.magicEx = std::move(stampInfo), .highLow = highLow});
}
void IPlatNet::ReqShinySpin(int type) { Send(SPIN_SHINY, Req_SpinShiny{.spinAll = type}); }
void IPlatNet::ReqShinySpinCollect() { Send(COLLECT_SHINY_SPIN, Req_CollectShinySpin{}); }
void IPlatNet::ReqHistoryStamp() { Send(GET_STAMP_HISTORY, Req_GetStampHistory{}); }
void IPlatNet::ReqGetSectHistory() { Send(GET_SECT_HISTORY, Req_GetSectHistory{}); }
void IPlatNet::ReqResetCurSeasonStamp(int clickType) {
  Send(RESET_CUR_SEASON_STAMP, Req_ResetCurSeasonStamp{.clickType = clickType});
}
void IPlatNet::ReqGetUserHisSeasonStamp(int season) {
  Send(GET_CUR_YEAR_STAMP_INFO, Req_GetUserHisSeasonStamp{.season = season});
}
void IPlatNet::ReqGetStampReCoin() { Send(GET_STAMP_SEASON_RE_COIN, Req_GetStampReCoin{}); }

// ---- Features inside machines ----

void IPlatNet::ReqOpenCorTreasureChest(int keyType, int index) {
  Send(OPEN_COR_TREASURE_CHEST, Req_OpenCorTreasureChest{.keyType = keyType, .index = index});
}
void IPlatNet::ReqGetTreasureUserInfo() { Send(GET_TREASURE_USER_INFO, Req_GetTreasureUserInfo{}); }
void IPlatNet::ReqChangeHuntSwitch(int type, int huntID) {
  Send(CHANGE_HUNT_SWITCH, Req_ChangeHuntSwitch{.select = type, .huntID = huntID});
}
void IPlatNet::ReqCheckOpenHuntLuck() { Send(CHECK_OPEN_HUNT_LUCK, Req_CheckOpenHuntLuck{}); }
void IPlatNet::ReqOpenHuntTreasure(int use) { Send(OPEN_HUNT_TREASURE, Req_OpenHuntTreasure{.use = use}); }
void IPlatNet::ReqGetUserHuntInfo() { Send(GET_USER_HUNT_INFO, Req_GetUserHuntInfo{}); }
void IPlatNet::ReqRisingFortuneSpin() { Send(RISING_FORTUNE_SPIN, Req_RisingFortuneSpin{}); }
void IPlatNet::ReqCollectRising() { Send(COLLECT_RISING_SPIN, Req_CollectRisingSpin{}); }
void IPlatNet::ReqOpenWinBox(std::int64_t createTime, int lv, int type, int diamonds, std::int64_t upTime) {
  GameApp::Interface().GetModel<IWishGemModel>()->GetAwardBoxLv() = lv;
  Send(OPEN_WIN_BOX_REWARD,
       Req_OpenWinBox{
           .createTime = createTime, .boxLevel = lv, .openType = type, .diamondNum = diamonds, .upTime = upTime});
}
void IPlatNet::ReqAcceptWinBox(std::int64_t createTime, int lv, int type) {
  Send(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = createTime, .boxLevel = lv, .acceptType = type});
}
void IPlatNet::ReqUnlockWinBox(std::int64_t createTime, int lv) {
  Send(UNLOCK_WIN_PASS, Req_UnlockWinBox{.createTime = createTime, .boxLevel = lv});
}

// ---- Seasonal events ----

void IPlatNet::ReqOpenBookNormalBox(int openType) {
  Send(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = openType});
}
void IPlatNet::ReqOpenBookWildBox(int bookID) { Send(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = bookID}); }
void IPlatNet::ReqColBookRanBoxReward(int bookID) {
  Send(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward{.bookID = bookID});
}
void IPlatNet::ReqColBookFreeReward(int bookID) {
  Send(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = bookID});
}
void IPlatNet::ReqGetDreamTownData() { Send(GET_DREAM_TOWN_INFO, Req_GetDreamTownData{}); }
void IPlatNet::ReqSetDreamTownGuide(std::int64_t guideBit, int needReward) {
  Send(SET_DREAM_TOWN_GUIDE, Req_SetDreamTownGuide{.guideBit = guideBit, .needReward = needReward});
}
void IPlatNet::ReqCollectHolidayFree() { Send(COLLECT_HOLIDAY_PASS_REWARD, Req_CollectHolidayFree{}); }
void IPlatNet::ReqExchangeHolidayStore(int id, int num) {
  Send(EXCHANGE_HOLIDAY_STORE_REWARD, Req_exchangeHolidayStore{.id = id, .num = num});
}
void IPlatNet::ReqCollectGoldMarbleReward(int lv) {
  Send(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Req_CollectGoldMarbleReward{.lv = lv});
}
void IPlatNet::ReqHolidayMarbleSpin(int num) { Send(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = num}); }
void IPlatNet::ReqCollectMarbleSpinReward() { Send(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Req_CollectMarbleSpinReward{}); }
void IPlatNet::ReqHolidayMarbleGetMul() { Send(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul{}); }
void IPlatNet::ReqHolidaySendMarble() { Send(HOLIDAY_GET_FIRST_SEND, Req_HolidaySendMarble{}); }
