// Sends the lobby's requests to the server.

#include "api/constants.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;
using PlatMessages::Given;
using namespace Define::C_Common;

void IPlatNet::ReqGetPlatInfo() { Send(GET_PLAT_INFO, Req_GetPlatInfo{}); }
void IPlatNet::RsqGetUserStatsInfo(std::int64_t userID) {
  constexpr std::int64_t kOwnStats = 1;
  Req_GetUserStatsInfo request;
  if (userID != kOwnStats) request.userID = userID;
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
void IPlatNet::ReqGetBroadcastList(std::vector<int> typeList, int version) {
  Send(GET_BROADCAST_LIST, Req_GetBroadcastList{.type = std::move(typeList), .version = version});
}
void IPlatNet::ReqLiftTimeAward(int type) { Send(LIFT_TIME_AWARD, Req_LiftTimeAward{.type = type}); }
void IPlatNet::ReqGetStoreInfo() { Send(GET_STORE_INFO, Req_GetStoreInfo{}); }
void IPlatNet::ReqFristGift() { Send(GET_USER_DOLLAR_PUR, Req_GetDollarPur{}); }
void IPlatNet::ReqSetOpenStore() { Send(SET_USER_OPEN_STORE, Req_SetOpenStore{}); }
void IPlatNet::ReqSaveInfo() { Send(GET_SAVE_INFO, Req_SaveInfo{}); }
void IPlatNet::ReqAdvertisement() { Send(GET_TODAY_ADVERTISEMENT, Req_GetAdvertisement{}); }
void IPlatNet::ReqCLevelAward(int type, int lv, int order, std::string otherMsg) {
  Req_CollectActiveReward request{.type = type, .lv = lv, .order = Given(order)};
  if (!otherMsg.empty()) request.otherMsg = std::move(otherMsg);
  Send(COLLECT_ACTIVE_REWARD, request);
}
void IPlatNet::ReqActiveSend(int type, std::string data) {
  Send(ACTIVE_OF_C_SEND, Req_ActiveSend{.type = type, .data = std::move(data)});
}
void IPlatNet::RsqCollectPass(int level, int isPlus, int type) {
  // The player may have closed the page before the reply, and pressed again.
  if (type == askedPass && IsAwaited(COLLECT_PASS_AWARD)) return;
  askedPass = type;
  askedPassLevel = level;
  Send(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = level, .plus = isPlus, .type = type});
}
void IPlatNet::ReqOutNewThemeCard(int themeID) {
  Send(OUT_NEW_THEME_PUT_CARD, Req_OutNewThemeCard{.themeID = themeID});
}
void IPlatNet::ReqNewIslandPass() { Send(GET_NEW_ISLAND_PASS, Req_IslandPass{}); }
void IPlatNet::ReqGetRankList(RankType type, int setRank) {
  Send(GET_RANK_LIST, Req_GetRankList{.rankType = int(type), .setRank = setRank});
}
void IPlatNet::ReqCollectRankReward(RankType type) {
  Send(COLLECT_RANK_REWARD, Req_CollectRankReward{.rankType = int(type)});
}
void IPlatNet::ReqGetUserHuntInfo() { Send(GET_USER_HUNT_INFO, Req_GetUserHuntInfo{}); }
