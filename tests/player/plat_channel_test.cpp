// Tests the platform's messages on a real connection to a gateway.

#include "../sdk/sdk_fixture.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/level_model.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/tables_model.h"
#include "app/scene/scene_system.h"
#include "engine/folders.h"
#include "engine/stand_ins.h"
#include "features/marbles/messages.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

struct Channel : SdkWorld {
  struct Scene : SceneSystem {
    std::string name = "LobbyScene";
    const std::string& GetCurSceneName() const override { return name; }
  };
  Scene& scene = *new Scene;
  Ref<IPlatNet> net = GameApp::Interface().GetNet<IPlatNet>();

  Channel() {
    UseStandIns();
    UseStandInBundles();
    ResKit::Init();
    UIKitWithResKitInit::Init();
    GameApp::Interface().RegisterSystem<ISceneSystem>(&scene);
    GameApp::Interface().RegisterEvent<RspGetPlatInfoEvent>(scene, Teller("known"));
    Do([](Gateway& gateway) { gateway.Add<Conversation>(gateway, "gateway/conversations/platinfo_returning.txt"); });
    Play(R"(
      when 100
        send 100 vexosdk.Ans_Login { ret: 0 time: $now }
        send 320/20001 PlatEvent.Rsp_UserDataReady { status: 0 allReady: true }
    )");
  }
  void LogIn() {
    Module<GFW_Login>().ReLogin([](auto&&...) {});
    EXPECT_TRUE(Until([] { return !told.empty(); }));
    TakeLog();
    RunFor(0.2);
  }
  void LoseConnection() {
    Do([](Gateway& gateway) { gateway.Clients()[0]->Close(); });
    RunFor(0.2);
  }
};

TEST_F(Channel, TheLoginBringsThePlayersState) {
  LogIn();
  EXPECT_THAT(Heard(), testing::StartsWith("100 320/20002 320/20005 "));
  const Ref<ILevelModel> levels = GameApp::Interface().GetModel<ILevelModel>();
  EXPECT_EQ(levels->Level_S0(), "LV.12");
  EXPECT_EQ(GameApp::Interface().GetModel<ITablesModel>()->GetPlayID(102), 1002);
  EXPECT_TRUE(
      GameApp::Interface().GetModel<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType::SET_HEAD));
}

TEST_F(Channel, ARequestThatWasLostIsSentAgainOnce) {
  const auto spins = [this] {  // returns the stake of each request for a marble spin: "1 2 "
    std::string story;
    for (const GatewayMessage& message : Messages())
      if (message.id.inner == HOLIDAY_MARBLE_SPIN)
        story += TextOf(*msg::Parse<Req_HolidayMarbleSpin>(message.body)->silverNum) + " ";
    return story;
  };
  const auto spinsAfterNewLogin = [&] {
    LoseConnection();
    Messages();
    LogIn();
    return spins();
  };
  LogIn();
  ReqHolidayMarbleSpin(1);
  ReqHolidayMarbleSpin(2);
  net->ReqGetPlatInfo();
  RunFor(0.2);
  EXPECT_EQ(spins(), "1 2 ") << "on the same connection, the replies are still due";
  EXPECT_EQ(spinsAfterNewLogin(), "1 ");
  EXPECT_TRUE(net->IsAwaited(HOLIDAY_MARBLE_SPIN));
  EXPECT_EQ(spinsAfterNewLogin(), "") << "the game disconnected again before the reply";
  EXPECT_FALSE(net->IsAwaited(HOLIDAY_MARBLE_SPIN));

  ReqHolidayMarbleSpin(3);
  net->ClearUnSendMsg();
  EXPECT_EQ(spinsAfterNewLogin(), "");

  scene.name = "LoginScene";
  ReqHolidayMarbleSpin(4);
  EXPECT_EQ(spinsAfterNewLogin(), "");

  scene.name = "LobbyScene";
  Play("when 320/20196 \n send 320/20196 PlatEvent.Rsp_HolidayMarbleSpin { }");
  ReqHolidayMarbleSpin(5);
  RunFor(0.2);
  EXPECT_EQ(spinsAfterNewLogin(), "") << "it was answered";

  Play("when 320/20196 \n send 320/20020 PlatEvent.Rsp_Exception { cmd: 20196 code: 50 }");
  ReqHolidayMarbleSpin(6);
  RunFor(0.2);
  EXPECT_FALSE(net->IsAwaited(HOLIDAY_MARBLE_SPIN));
  EXPECT_EQ(spinsAfterNewLogin(), "") << "it was refused";

  LoseConnection();
  ReqHolidayMarbleSpin(7);
  LogIn();
  EXPECT_EQ(spins(), "7 ") << "there was no connection";
}

}  // namespace
