#include "api/user.h"
#include "../ui/panel_fixture.h"
#include "api/account.h"
#include "api/balance.h"
#include "api/level.h"
#include "api/report.h"
#include "api/slot.h"
#include "app/sdk/sdk_system.h"
#include "base/texts.h"
#include "engine/native_layer.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_user.h"
#include "sdk/net/net_work.h"

using namespace vexosdk;

namespace {

struct Player : PanelFixture {
  GFW_User& sdk = BaseModule::Module<GFW_User>();
  Ref<IUserModel> model = GameApp::Interface().GetModel<IUserModel>();
  Ref<IAccountModel> account = GameApp::Interface().GetModel<IAccountModel>();

  Player() {
    Hear<CheckGoldSyncEvent>([](const auto& e) {
      return FormatText("checked:{0}:{1}:{2}:{3}", int(e.type), e.newGold, e.reason, e.needSyncValue);
    });
    Hear<GoldChangeEvent>([](const auto& e) { return FormatText("gold:{0}>{1}", e.OldGold, e.NewGold); });
    Hear<DiamondChangeEvent>([](const auto& e) { return FormatText("diamond:{0}>{1}", e.OldDiamond, e.NewDiamond); });
    Hear<UpdateExEvent>([](const auto& e) { return FormatText("exp:{0}>{1}", e.lastExp, e.exp); });
  }
  // Passes a message of the gateway to the game, and returns the events that the game sends.
  std::string After(MsgCmdID command, const msg::Message& message) {
    NetWork::netMsgEvent(command, msg::Serialize(message), 0, 0);
    return TakeLog();
  }
  std::string AfterLogin(std::int64_t gold, int diamonds, std::int64_t exp) {
    return After(CMD_ID_USER_INFO,
                 Ans_Pro_GetUserInfo{.baseInfo = Ans_BaseInfo{.nikeName = "Guest", .picUrl = "6"},
                                     .gameInfo = Ans_GameInfo{.bean = gold, .points = exp, .gameGd = diamonds},
                                     .userID = 10001});
  }
  std::string AfterChange(std::int64_t gold, int why, std::int64_t change = 5) {
    return After(CMD_ID_USER_CHG, Ans_UserInfoChg{.subreason = why, .chgcoin = change, .coin = gold, .points = 300});
  }
};

TEST_F(Player, CoinsThatAreShownLaterAreHeldUntilThen) {
  EXPECT_EQ(account->UserID(), -1);
  EXPECT_EQ(model->Gold_S0() + "|" + model->Diamond_S0() + "|" + account->NickName(), "|0|");
  EXPECT_EQ(AfterLogin(1234567, 20, 300), "checked:1:1234567:0:True gold:0>1234567 diamond:0>20 exp:0>300 ");
  EXPECT_EQ(model->Gold_S0(), "1,234,567");
  EXPECT_EQ(account->UserID(), 10001);
  EXPECT_EQ(AfterLogin(1234567, 20, 300), "checked:1:1234567:0:True gold:1234567>1234567 diamond:20>20 ");

  EXPECT_EQ(AfterChange(1234572, 3), "checked:2:1234572:3:False diamond:20>20 ") << "a screen shows them";
  EXPECT_EQ(AfterChange(1234577, 5), "checked:2:1234577:5:True gold:1234567>1234572 diamond:20>20 ");
  model->RevealCoins(100);
  EXPECT_EQ(TakeLog(), "gold:1234572>1234577 ") << "never more than was held";
  model->HideCoins(-100);
  EXPECT_EQ(TakeLog(), "") << "never more than the player has";

  AfterChange(1234582, 3);
  EXPECT_EQ(AfterChange(1234482, 1, -100), "checked:2:1234482:1:True gold:1234577>1234477 diamond:20>20 ")
      << "its screen may still come";
  EXPECT_EQ(AfterChange(1234382, 1, -100), "checked:2:1234382:1:True gold:1234477>1234382 diamond:20>20 ")
      << "none has come for a whole turn";

  account->PicUrl("8");
  EXPECT_EQ(*sdk.UserBaseInfo()->picUrl, "8");
}

TEST_F(Player, ATurnsWinIsShownAtItsEnd) {
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  AfterLogin(1000, 0, 0);
  slot->ReqSpining = true;
  AfterChange(900, 1, -100);
  AfterChange(1400, 1, 500);
  EXPECT_EQ(model->VisibleGold(), 900);
  AfterChange(1450, 2, 50);
  model->RevealCoins(50);
  EXPECT_EQ(model->VisibleGold(), 950) << "a level within the turn";
  TakeLog();
  model->RevealTurnWin();
  EXPECT_EQ(TakeLog(), "gold:950>1450 ");
  slot->ReqSpining = false;
  AfterChange(1500, 1, 50);
  EXPECT_EQ(model->VisibleGold(), 1500) << "a win beside the reels";
}

// Some replies come before the notice about the coins that they have paid.
TEST_F(Player, CoinsThatFlyBeforeTheirNoticeAreShownOnce) {
  AfterLogin(1000, 0, 0);
  model->HideBeforeFlight(300);
  AfterChange(1350, 3, 350);
  EXPECT_EQ(model->VisibleGold(), 1000);
  model->RevealCoins(300);
  EXPECT_EQ(model->VisibleGold(), 1300) << "50 are of another reward";
}

TEST_F(Player, AChangeBeforeTheLoginChangesNothing) {
  EXPECT_EQ(AfterChange(500, 1), "");
  EXPECT_EQ(model->Gold(), 0);
}

// ---- Reports ----

struct Reports : PanelFixture {
  struct Sdk : SDKSystem {
    bool isNew = false;
    bool IsNewUser() const override { return isNew; }
  };
  Sdk& sdk = *new Sdk;
  Ref<IReportSystem> reports = GameApp::Interface().GetSystem<IReportSystem>();
  Reports() { GameApp::Interface().RegisterSystem<ISDKSystem>(&sdk); }

  // Returns the log lines that were sent to the native layer, without the beginning of each line.
  std::string Sent() {
    constexpr int kReport = 70;
    std::string lines;
    for (const NativeCall& call : NativeLayer::Calls())
      if (const auto at = call.text.find("|1017|"); call.code == kReport && at != call.text.npos)
        lines += call.text.substr(at + 6) + " ";
    NativeLayer::ForgetCalls();
    return lines;
  }
};

TEST_F(Reports, StartUpIsReportedOnceAndAgainForNewPlayers) {
  using namespace Define::C_Report;
  sdk.isNew = true;
  Sent();
  reports->ReportUserAction(UserAction::StartLogin);
  reports->ReportUserAction(UserAction::StartLogin);
  reports->ReportUserAction(UserAction::EnterLobbyScene);
  EXPECT_EQ(Sent(),
            "UserAction|StartLogin|6|0|0 UserAction|EnterLobbyScene|10|0|0 UserAction|EnterLobbyScene_NewUser|10|0|0 ");
  reports->Reset();
  reports->ReportUserAction(UserAction::StartLogin);
  EXPECT_EQ(Sent(), "UserAction|StartLogin|6|0|0 ");
  reports->ReportGiftAction(5, 0, 3, 1);
  scene.inGame = true;
  reports->ReportGiftAction(5, 7, 3, 1);
  EXPECT_EQ(Sent(), "GiftAction|5#0#2003#3#1|0|0|0 GiftAction|5#1#7#3#1|0|0|0 ");
}

}  // namespace
