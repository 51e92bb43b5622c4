// Tests how the game handles the server's replies and notices, and what its requests contain.

#include "../null_lobby.h"
#include "../ui/panel_fixture.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/gems.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/profile_model.h"
#include "api/service_locator.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "api/tables_model.h"
#include "api/tips.h"
#include "base/texts.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/messages.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "features/gems/messages.h"
#include "features/gems/wish_gem_system.h"
#include "features/lobby/lobby_events.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/missions/mission_events.h"
#include "features/quest/messages.h"
#include "features/shop/shop_events.h"
#include "features/stamps/messages.h"
#include "features/stamps/stamp_system.h"
#include "player/plat/events.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;
using msg::Sub;

namespace {

struct Platform : PanelFixture {
  struct Net : PlatNet {
    std::string sent;
    void Send(int cmdId, const msg::Message& request) override {
      sent += std::to_string(cmdId) + " " + msg::ToText(request);
    }
  };
  Net& net = *new Net;
  Ref<IPlatModel> plat = GameApp::Interface().GetModel<IPlatModel>();

  Platform() {
    GameApp::Interface().RegisterNet<IPlatNet>(&net);
    Run(0.02);  // lets the previous test's network objects end
    PlatModel::Instance().UserInfo() = UserCommonInfo{.level = 12};
    PlatModel::Instance().UserStatsInfo() = UserStatsInfo{.userBaseInfo = UserBaseInfo{.userID = 1}};
    PlatModel::Instance().PlatCfg() = PlatCommonCfg{};
  }
  // Passes a message of the server to the game, and returns the events that the game sends.
  std::string After(int cmdId, std::string_view body) {
    GFW_GamePrivate::gamePrivateMsgEvent(cmdId, body);
    return TakeLog();
  }
  std::string After(int cmdId, const msg::Message& message) { return After(cmdId, msg::Serialize(message)); }
};

TEST_F(Platform, RequestsContainOnlyTheGivenFields) {
  struct Case {
    std::function<void()> ask;
    const char* sent;
  };
  const Case cases[] = {
      {[&] { net.RsqGetUserStatsInfo(1); }, "20005 { }"},
      {[&] { net.RsqGetUserStatsInfo(2); }, R"(20005 { "userID": "2" })"},
      {[&] { ReqNewIslandQuest(1); }, R"(20117 { "type": 1 })"},
      {[&] { ReqNewIslandAward(2, 5); }, R"(20119 { "type": 2, "islandID": 5 })"},
      {[&] { net.ReqCLevelAward(15, 3); }, R"(20056 { "type": 15, "lv": 3 })"},
      {[&] { ReqMergeCollect(1, 7, {1, 2}, 3, 4, 5, 6, 8); },
       R"(20039 { "type": 1, "targetId": 7, "posId": [ 1, 2 ] })"},
      {[&] { ReqMergeCollect(3, 7, {1, 2}, 3, 4, 5, 6, 8); }, R"(20039 { "type": 3, "extPos": 4 })"},
      {[&] { ReqMergeCollect(7, 7, {1, 2}, 3, 4, 5, 6, 8); }, R"(20039 { "type": 7 })"},
      {[&] { ReqUseIslandWildStamp(4, 2); }, R"(20115 { "stampInfo": { "stampID": 4, "num": 2 } })"},
  };
  for (const Case& want : cases) {
    want.ask();
    EXPECT_EQ(std::exchange(net.sent, {}), want.sent);
  }
  ReqMergeMoveTool3(5);
  EXPECT_EQ(net.sent,
            "20086 " + msg::ToText(Req_MoveToolNew{.type = 3, .data = msg::Serialize(MoveTool3{.disappearTS = {5}})}));
}

TEST_F(Platform, SomeRequestsChangeTheStateBeforeTheirReply) {
  plat->UserInfo()->islandStampInfo = UserIslandStampInfo{};
  ReqSetIslandStampGuide(4);
  ReqStampMagicExchange(StampInfo{.stampID = 3}, 1);
  ReqOpenWinBox(1, 5, 0, 0, 0);
  EXPECT_EQ(plat->UserInfo()->islandStampInfo->islandStampGuide, 4);
  EXPECT_TRUE(StampModel::Instance().IsChangeMagic);
  EXPECT_EQ(WishGemModel::Instance().OpenedLevel, 5);
}

// The server may send malformed or empty messages. None of them may crash the game.
TEST_F(Platform, SurvivesUselessMessages) {
  Hear<RspGetUserStatsInfoEvent>([](const auto&) { return "stats"; });
  Hear<RspSaveCouponLoginRewardEvent>([](const auto&) { return "coupon"; });
  Hear<RspGetPlatInfoEvent>([](const auto&) { return "plat"; });
  Hear<RspPointLevelUpEvent>([](const auto&) { return "level"; });
  Hear<RspMissionInfoEvent>([](const auto&) { return "missions"; });
  for (int cmdId = 20000; cmdId < 20210; ++cmdId) {
    if (cmdId != GET_MISSION_INFO) EXPECT_EQ(After(cmdId, ""), "") << cmdId;
    EXPECT_EQ(After(cmdId, "\xff\xff"), "") << cmdId;
  }
  EXPECT_EQ(After(GET_USER_STATS_INFO, Rsp_GetUserStatsInfo{.userStatsInfo = UserStatsInfo{}}), "");
  EXPECT_EQ(After(SAVE_COUPON_LOGIN_REWARD, Rsp_SaveCouponLoginReward{.reward = RewardInfo{}}), "");
  EXPECT_EQ(Model<ILevelModel>()->PerformLevel(), -1);
  PlatModel::Instance().UserInfo() = nullptr;
  PlatModel::Instance().UserStatsInfo() = nullptr;
  PlatModel::Instance().PlatCfg() = nullptr;
  for (int cmdId = 20000; cmdId < 20210; ++cmdId) After(cmdId, "");
}

TEST_F(Platform, AFeatureThatFailsDoesNotKeepThePlayerOut) {
  struct Broken : NullLobbySystem {
    void SetIsShowGrowthFund() override { throw std::runtime_error("a fault"); }
  };
  GameApp::Interface().RegisterSystem<ILobbySystem>(new Broken);
  Hear<RspGetPlatInfoEvent>([&](const auto&) { return Model<ILevelModel>()->Level_S0(); });
  EXPECT_EQ(After(GET_PLAT_INFO, Rsp_GetPlatInfo{.cfg = PlatCommonCfg{}, .info = UserCommonInfo{.level = 3}}), "LV.3 ");
}

TEST_F(Platform, AsksForThePlayersStateWhenItIsReady) {
  Hear<RspUserDataReadyEvent>([](const auto&) { return "ready"; });
  EXPECT_EQ(After(NOTIFY_USER_DATA_READY, Rsp_UserDataReady{.status = 0}), "ready ");
  EXPECT_EQ(net.sent, "");
  EXPECT_EQ(After(10009, Rsp_UserDataReady{.status = 0, .allReady = true}), "ready ");
  EXPECT_EQ(net.sent, R"(20002 { }20005 { "userID": "-1" })");
}

TEST_F(Platform, ABonusIsReportedBeforeItsTimersChange) {
  plat->UserInfo()->ftInfo = FixedTimeInfo{.nextStartTime2 = 5, .progress4 = 1};
  const auto timers = [&] {
    const FixedTimeInfo& bonus = *plat->UserInfo()->ftInfo;
    return FormatText("{0}:{1}:{2}", *bonus.nextStartTime1, *bonus.nextStartTime2, *bonus.progress4);
  };
  Hear<RspReceiveFixedTimeAwardCollectEvent>([&](const auto&) { return timers(); });
  const auto collected = [](int type) {
    return Rsp_ReceiveFixedTimeAwardCollect{.type = type, .progress4 = type + 1, .nextStartTime = 9};
  };
  EXPECT_EQ(After(FIXED_TIME_COLLECT_AWARD, collected(2)), "0:5:1 ");
  EXPECT_EQ(After(FIXED_TIME_COLLECT_AWARD, collected(3)), "0:9:3 ");
  EXPECT_EQ(timers(), "0:9:4");

  Hear<RspReceiveFixedTimeAward>([](const auto&) { return "award"; });
  EXPECT_EQ(After(FIXED_TIME_AWARD, Rsp_ReceiveFixedTimeAward{.ret = 1}), "");
  EXPECT_EQ(After(FIXED_TIME_AWARD, Rsp_ReceiveFixedTimeAward{}), "award ");
}

TEST_F(Platform, KeepsWinsOfTableWideGamesUntilTheyAreCollected) {
  const auto win = [](int theme, int time) { return TriggerWin{.triggerTime = time, .themeID = theme}; };
  const auto list = [&] {
    std::string story;
    for (const auto& each : Model<ITablesModel>()->TriggerWinsList())
      story += FormatText("{0}@{1} ", *each->themeID, *each->triggerTime);
    return story;
  };
  Rsp_GetUserAllSocialWin all;
  all.wins = {win(1, 10), win(2, 30), win(3, 10), win(2, 30)};
  After(GET_USER_ALL_SOCIAL_WIN, all);
  EXPECT_EQ(list(), "2@30 2@30 1@10 3@10 ");
  After(NOTIFY_SOCIAL_WIN, Rsp_NotifySocialWin{.win = win(4, 40)});
  Rsp_CollectSocialWin collected;
  collected.wins = {win(2, 30), win(9, 9), win(3, 10)};
  After(COLLECT_SOCIAL_WIN, collected);
  EXPECT_EQ(list(), "2@30 1@10 4@40 ");
}

TEST_F(Platform, HuntsAreReadByTheirKind) {
  const auto model = GameApp::Interface().GetModel<IWorldHuntModel>();
  UserHuntInfo hunts;
  hunts.huntInfos = {HuntInfo{.info = msg::Serialize(TreaSureHuntInfo{.treaPoint = 7}), .huntID = 1, .open = 1},
                     HuntInfo{.info = "\xff", .huntID = 2}, HuntInfo{.info = "\xff", .huntID = 3}};
  After(GET_USER_HUNT_INFO, Rsp_GetUserHuntInfo{.userHuntInfo = std::move(hunts)});
  EXPECT_EQ(model->TreaHuntInfo()->treaPoint, 7);
  After(CHANGE_HUNT_SWITCH, Rsp_ChangeHuntSwitch{.select = 0, .huntID = 1});
  EXPECT_EQ(plat->GetCollectSys(1)->open, 0);
  After(GET_USER_HUNT_INFO, Rsp_GetUserHuntInfo{});
  EXPECT_FALSE(plat->UserInfo()->userHuntInfo);
}

TEST_F(Platform, PassesOfNewMachinesAreChangedWhereTheyAre) {
  auto& passes = GameApp::Interface().GetModel<NewSlotsPassModel>()->PassInfos();
  NewThemePassInfo pass{.themeID = 1068};
  pass.passInfo = {UserPassInfo{.lv = 1}, UserPassInfo{.lv = 2}};
  pass.up20Status = {0, 0};
  passes[1068] = std::move(pass);
  Hear<RspNewSlotsPassNotify>([](const auto& e) { return TextOf(*e.msg->themeOrder); });
  const auto notice = [](int theme, int order) {
    return Rsp_NoticeUserNewThemePassInfo{
        .themeID = theme, .themeOrder = order, .userPassInfo = UserPassInfo{.lv = 9}, .up20Status = 1};
  };
  for (const int order : {0, 3, -5}) EXPECT_EQ(After(NOTICE_USER_NT_PASS_INFO, notice(1068, order)), "") << order;
  EXPECT_EQ(After(NOTICE_USER_NT_PASS_INFO, notice(1, 1)), "");
  EXPECT_EQ(After(NOTICE_USER_NT_PASS_INFO, notice(1068, 2)), "2 ");
  EXPECT_EQ(passes[1068]->passInfo[0]->lv, 1);
  EXPECT_EQ(passes[1068]->passInfo[1]->lv, 9);
  EXPECT_EQ(passes[1068]->up20Status, (std::vector{0, 1}));
}

TEST_F(Platform, BoxesOfThePipeGameOpenLikeOthers) {
  GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo() = PipeGame{};
  Hear<RspOpenChestNormalEvent>([](const auto& e) { return msg::ToText(*e.msg); });
  Rsp_OpenPipeBox answer{.reward = RewardInfo{.coin = 5}};
  answer.boxData = {PipeBoxData{.boxType = 3}, PipeBoxData{.boxType = 1}};
  EXPECT_EQ(After(OPEN_PIPE_GAME_BOX, answer), R"({ "reward": { "coin": "5" }, "box": [ 3, 1 ] } )");
  EXPECT_EQ(GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo()->pipeBoxData.size(), 2);
}

TEST_F(Platform, TasksOfNewPlayersAreReplacedOnTheirDay) {
  NewbieTaskInfo tasks;
  for (const int day : {1, 2, 2}) {
    tasks.dayMissionInfo.push_back(NewbieDayMissionInfo{.day = day});
    tasks.dayMissionInfo.back()->missionInfo = {MissionInfo{.missionID = 4}, MissionInfo{.missionID = 5}};
  }
  plat->UserInfo()->userNewbieTaskInfo = std::move(tasks);
  After(COLLECT_NEWBIE_AWARD,
        Rsp_CollectNewbieMF{.colDay = 2, .missionID = 5, .missionInfo = MissionInfo{.missionID = 5, .status = 2}});
  std::string collected;
  for (const auto& day : plat->UserInfo()->userNewbieTaskInfo->dayMissionInfo)
    for (const auto& mission : day->missionInfo) collected += TextOf(*mission->status);
  EXPECT_EQ(collected, "000202");
}

TEST_F(Platform, TellsThePlayerOfFaults) {
  Hear<RspRspExceptionEvent>([](const auto& e) { return TextOf(*e.Msg->code); });
  const auto toast = [&](int code) {
    After(NOTIFY_EXCEPTION, Rsp_Exception{.cmd = 20017, .code = code});
    const auto panel = LayerManager::FindPanel("UIToast");
    const std::string text = panel ? panel->Info()->UIData.As<UIToastData>()->msg : "none";
    UIKit::ClosePanel("UIToast");
    Run(0.1);
    return text;
  };
  EXPECT_EQ(toast(13), "none") << "the merge board shows that itself";
  EXPECT_EQ(toast(99999), R"(System Error: { "cmd": 20017, "code": 99999 })");
}

TEST_F(Platform, DevelopersCanDelayPayments) {
  Hear<RspNotifyPayResultEvent>([](const auto&) { return "paid"; });
  EXPECT_EQ(After(NOTIFY_PAY_RESULT, Rsp_NotifyPayResult{}), "paid ");
  Model<IClientState>()->testDelay(true);
  EXPECT_EQ(After(NOTIFY_PAY_RESULT, Rsp_NotifyPayResult{}), "");
  Run(1.1);
  EXPECT_EQ(TakeLog(), "paid ");
}

}  // namespace
