// Handlers for the login, the player's own data, props, and small functions of the lobby.

#include "api/account.h"
#include "api/active.h"
#include "api/activities.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/gifts.h"
#include "api/goods.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/machine_net.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/passes.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/profile_model.h"
#include "api/seasonal.h"
#include "api/service_locator.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/tips.h"
#include "base/main_thread.h"
#include "player/plat/events.h"
#include "player/plat/plat_handlers.h"
#include "player/plat/plat_model.h"
#include "player/plat/vip_gifts.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"

void PlatMessages::Ask(int cmdId, const msg::Message& request) {
  GameApp::Interface().GetNet<IPlatNet>()->Send(cmdId, request);
}
void PlatMessages::AskOnce(int cmdId, const msg::Message& request) {
  if (!GameApp::Interface().GetNet<IPlatNet>()->IsAwaited(cmdId)) Ask(cmdId, request);
}
PlatEvent::UserCommonInfo& PlatMessages::Player() { return *Model<IPlatModel>()->UserInfo(); }

using namespace PlatEvent;
using namespace PlatMessages;
using Common::SafeCall;
using Define::C_Common::EnumCollectSys;
using Define::C_UILobby::LobbyBtnIDEnum;
using msg::Sub;

namespace {

// ---- Login ----

void OnUserDataReady(const Sub<Rsp_UserDataReady>& msg) {
  LogInfo(msg->allReady ? "后台数据准备好了" : "后台数据没准备好");
  if (msg->allReady) {
    const auto net = GameApp::Interface().GetNet<IPlatNet>();
    net->ReqGetPlatInfo();
    net->RsqGetUserStatsInfo(Model<IAccountModel>()->UserID());
  }
  Tell<RspUserDataReadyEvent>();
}

void KeepHuntInfo(const Sub<HuntInfo>& hunt) {
  switch (EnumCollectSys(*hunt->huntID)) {
    case EnumCollectSys::WorldHunt:
      Model<IWorldHuntModel>()->TreaHuntInfo(Need(msg::Parse<TreaSureHuntInfo>(*hunt->info)));
      break;
    case EnumCollectSys::ThreeDExtraBet: {
      const auto info = Need(msg::Parse<RisingFortuneInfo>(*hunt->info));
      Model<IThreeDExtraBetModel>()->TakeRisingInfo(hunt, info);
      break;
    }
  }
}

// Stores the player's hunts, in which spins bring points for prizes. `info` is null if no hunt is open any more.
void HandleUserHuntInfo(const Sub<UserHuntInfo>& info) {
  Player().userHuntInfo = info;
  if (!info) return;
  for (const auto& hunt : info->huntInfos) SafeCall([&] { KeepHuntInfo(hunt); });
  System<IPlatSystem>()->HandleUserHuntInfoNext();
}

void TakePlatInfo(const Sub<Rsp_GetPlatInfo>& msg) {
  const PlatCommonCfg& cfg = *msg->cfg;
  const UserCommonInfo& info = *msg->info;
  Model<IPlatModel>()->SetPlatInfo(msg);
  // SafeCall() logs exceptions, so that an error in one feature doesn't stop the others.
  SafeCall([&] { Model<IMissionModel>()->NotifyPlusLv(cfg.passInfo->notifyPlusLv); });
  for (const auto& pass : {cfg.passInfo, cfg.islandPassInfo, cfg.challengePassInfo})
    if (pass) SafeCall([&] { System<IMissionSystem>()->ReadOlderGoods(*pass); });
  SafeCall([&] { System<IGoodsSystem>()->UpdateAllPropInfo(0, info.userPropInfo); });
  SafeCall([&] { HandleUserHuntInfo(info.userHuntInfo); });
  SafeCall([] { System<ILobbySystem>()->SetIsShowGrowthFund(); });
  SafeCall([] { System<IGiftSystem>()->SetShowNormalGift(); });
  SafeCall([] { System<INewTaskSystem>()->SetShowNewTask(); });
  SafeCall([] { System<IHalloweenSystem>()->SetShowHalloween(true); });
  GameApp::Interface().GetNet<IPlatNet>()->TryMapSendMsg();
  SafeCall([&] { Model<IShopModel>()->CurStoreCoinGear(cfg.storeCoinGear); });
  Tell<RspGetAllPropInfoEvent>();
  Tell<RspGetPlatInfoEvent>();
}

// ---- The player ----

void TakeLevelUp(const Sub<Rsp_PointLevelUp>& msg) {
  Need(msg->nextLevelInfo);
  Player();
  Model<ISlotGameModel>()->UpdateMachineInfo(msg->machineInfo);
  Model<ILevelModel>()->SetPointLevelUp(msg);
  Tell<RspPointLevelUpEvent>();
}

void TakeUserStats(const Sub<Rsp_GetUserStatsInfo>& msg) {
  const auto& stats = msg->userStatsInfo;
  if (stats->userBaseInfo->userID == Model<IAccountModel>()->UserID()) {
    PlatModel::Instance().UserStatsInfo() = stats;
    PlatModel::Instance().RspGetUserStatsInfo() = msg;
  }
  Tell(RspGetUserStatsInfoEvent{stats});
}

void TakeProps(const Sub<Rsp_PropInfo>& msg) {
  System<IGoodsSystem>()->UpdateAllPropInfo(msg->type, msg->prop);
  Tell<RspGetAllPropInfoEvent>();
}

Task<> TellPayResult(Sub<Rsp_NotifyPayResult> msg) {
  if (Model<IClientState>()->testDelay()) co_await DelayManager::WaitTimeAsync(1);
  Tell(RspNotifyPayResultEvent{msg});
}

void ShowException(const Sub<Rsp_Exception>& msg) {
  constexpr int kBoardIsFull = 13;  // the merge game shows this error itself
  if (msg->code == kBoardIsFull) return;
  const std::string text = msg::ToText(*msg);
  const std::string_view* known = Define::C_Error::ServerErrorText(msg->code);
  LogError("服务器异常消息" + text);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIToast,
                          UIToastData{.msg = known ? std::string(*known) : "System Error: " + text});
}

void TakePassInfo(const Sub<Rsp_NotifyUserPassInfo>& msg) {
  if (!Model<IPlatModel>()->UserInfo()) return;
  switch (CPassInfo(*msg->type)) {
    case CPassInfo::GrowthFund: {
      const auto offer = Need(msg::Parse<GrowUPPassMsg>(*msg->otherMsg));
      UserGrowUpInfo& fund = *Player().userGrowUpInfo;
      fund.passInfo = Need(msg->userPassInfo);
      fund.deadStatus = *offer->deadStatus;
      System<ILobbySystem>()->SetIsShowGrowthFund();
      break;
    }
    case CPassInfo::Pyramid:
      System<ICLevelSystem>()->SetCLevelStanding(CLevel::Pyramid,
                                                 PyramidTreasureData{.userPassInfo = Need(msg->userPassInfo)});
      break;
    case CPassInfo::NewTask:
      Player().userNewbieTaskInfo->userPassInfo = Need(msg->userPassInfo);
      break;
    case CPassInfo::Halloween:
      Player().userHolidayData->passInfo = Need(msg->userPassInfo);
      System<IHalloweenSystem>()->SetShowHalloween(false);
      break;
    default:
      break;
  }
}

// ---- The table of handlers ----

constexpr PlatHandler kHandlers[] = {
    {NOTIFY_USER_DATA_READY_TOO, Handle<OnUserDataReady>},
    {NOTIFY_USER_DATA_READY, Handle<OnUserDataReady>},
    {GET_PLAT_INFO, Handle<TakePlatInfo>},
    {POINT_LEVEL_UP, Handle<TakeLevelUp>},
    {GET_USER_STATS_INFO, Handle<TakeUserStats>},
    {NOTIFY_PAY_RESULT, Handle<Rsp_NotifyPayResult, [](const auto& msg) { TellPayResult(msg).Detach(); }>},
    {NOTIFY_EXCEPTION, Relay<&RspRspExceptionEvent::Msg, ShowException>},
    {NOTIFY_USER_PASS_INFO, Relay<&RspNotifyUserPassInfoEvent::msg, TakePassInfo>},
    {NOTIFY_CB_DATA_SYNC,
     [](std::string_view) {
       if (const auto machine = ISlotGameNet::instance) machine->ReqRefreshCBData();
     }},
    {GET_ALL_PROP_INFO, Handle<TakeProps>},
    {GET_USER_HUNT_INFO, Announce<RspGetUserHuntInfoEvent, Rsp_GetUserHuntInfo,
                                  [](const auto& msg) { HandleUserHuntInfo(msg->userHuntInfo); }>},
    {CHOOSE_PROP_USES, Handle<Rsp_ChoosePropUses, [](const auto& msg) { LogInfo(msg::ToText(*msg)); }>},
    {OPER_CLIENT_STATUS,
     Relay<&RspOperClientStatusEvent::msg, [](const auto& msg) { Player().userIndepInfo->clientSt = *msg->clientSt; }>},
    {GET_BROADCAST_LIST, Relay<&RankGetBroadcastListEvent::msg>},
};

}  // namespace

void AddPlayerAnswers() { AddPlatHandlers(kHandlers); }
