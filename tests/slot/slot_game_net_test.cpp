#include "slot/net/slot_game_net.h"

#include "../sdk/sdk_fixture.h"
#include "api/game_app.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/table.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "sdk/modules/table_info.h"
#include "slot/machine/saved_progress.h"
#include "slot/systems/turn.h"

namespace {

// A game that all players at a machine play together goes on while the connection is lost. The player's actions are
// sent after the reconnect.
struct SlotNet : SdkWorld {};

TEST_F(SlotNet, KeepsMessagesForTheTableWideGameOverALostConnection) {
  Login();
  LoginResult();
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.Register();
  Messages();
  net.ConnectionLost();
  net.DoCbPlayerPick(1, 2, 3);
  net.ReqCbCollectCoin(4, 1);
  net.ReqClickFeedback();
  RunFor(0.1);
  EXPECT_EQ(Heard(), "");
  for (const char* const heard : {"302/5007 302/5004 302/4000 ", ""}) {
    net.ReqUnSendMsg();
    RunFor(0.1);
    EXPECT_EQ(Heard(), heard);
  }
  net.UnRegister();
}

// After a reconnect, the game repeats a spin that has no reply. A second repetition could cost another bet.
TEST_F(SlotNet, RepeatsASpinOnceAfterEachReconnect) {
  Login();
  LoginResult();
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.Register();
  Messages();
  net.ReqCommonSpin(100, 1, false);
  net.ReqUnSendMsg();  // sends nothing, because the connection was never lost
  RunFor(0.1);
  EXPECT_EQ(Heard(), "302/3001 ");
  for (int i = 0; i < 2; ++i) {
    net.ConnectionLost();
    net.ReqUnSendMsg();
    net.ReqUnSendMsg();
    RunFor(0.1);
    EXPECT_EQ(Heard(), "302/3001 ");
  }
  net.UnRegister();
}

// The player leaves during a spin, and is in the machine again before the server replies to the spin. The reels don't
// turn for this result, so it must not begin a turn.
TEST_F(SlotNet, IgnoresTheResultOfASpinFromBeforeReentry) {
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  constexpr int kBaseGame = int(E_FEATURE_GAME::FeatureMainGame);
  const auto result = msg::Serialize(Slot2::Rsp_Spin{.featureList = {kBaseGame}, .curFeature = kBaseGame});
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  net.OnGameMessage(3001, result);
  EXPECT_FALSE(slot->SpinResult);
  net.ReqCommonSpin(100, 1, false);
  net.OnGameMessage(3001, result);
  EXPECT_TRUE(slot->SpinResult);

  // During a bonus, another result could start the bonus again.
  GameApp::Interface().GetSystem<ISlotGameSystem>()->LocalCurStatus(E_FEATURE_GAME::FeatureBonusGame);
  net.OnGameMessage(3001, msg::Serialize(Slot2::Rsp_Spin{.betCoin = 30}));
  EXPECT_EQ(slot->SpinResult->betCoin, 0);
}

TEST_F(SlotNet, IgnoresAnotherMachineThatOpensTooLate) {
  constexpr int kUnknown = -1;
  struct Case {
    int table, notice;  // the machine's number in each message
    bool isIgnored;
  };
  for (const auto& [atTable, inNotice, isIgnored] :
       {Case{1000, 1056, true}, {1000, 1000, false}, {1001, 10001, false}, {kUnknown, 1000, false}}) {
    SlotGameNet net;
    net.SetArchitecture(GameApp::Interface());
    GameApp::Interface().GetModel<ITableModel>()->InitTableInfo(
        std::make_shared<TableInfo>(TableInfo{.gameType = atTable}), nullptr);
    const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
    slot->BetList({});
    net.OnGameMessage(3000, msg::Serialize(Slot2::Rsp_NotifyEnterTheme{.themeId = inNotice, .betList = {100}}));
    EXPECT_EQ(slot->BetList().empty(), isIgnored) << atTable << " and " << inNotice;
  }
}

// Some servers don't report what a feature has paid. The game must then add the win by itself.
TEST_F(SlotNet, ATurnsWinIncludesCollectedFeatures) {
  struct Told : SlotGameNet {
    using SlotGameNet::RspCollectCoin;
  } net;
  net.SetArchitecture(GameApp::Interface());
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  slot->MainGame = Slot2::TThemeInfo{.ngWin = 100};
  slot->FreeGame = Slot2::TFreeGame{.fgWin = 20};
  slot->BonusGame = Slot2::TBonusGame{.bonusWin = 3};
  const auto paid = [&] { return slot->FeatureTotalWin(E_FEATURE_GAME::FeatureMainGame); };
  net.RspCollectCoin(Slot2::Rsp_CollectCoin{.collectType = 1});
  EXPECT_EQ(paid(), 103);
  net.RspCollectCoin(Slot2::Rsp_CollectCoin{.collectType = 0, .themeInfo = Slot2::TThemeInfo{}});
  EXPECT_EQ(paid(), 123);
}

// Servers other than the built-in gateway send some replies differently:
//   - The list of jackpots also has jackpots that weren't won, with 0 coins.
//   - The reply for a bonus may have jackpots, but neither the bonus's win nor its bet.
//   - The reply to a collected feature lacks the machine's own message. The earlier message stays valid.
//   - A refusal doesn't say which request is refused.
TEST_F(SlotNet, CopesWithMissingData) {
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const msg::Sub<Slot2::TJpWin> jackpot = Slot2::TJpWin{.jpWin = 900};
  Slot2::TThemeInfo info{.ngWin = 500, .msgBytes = "meters"};
  for (const std::int64_t coins : {0, 500, 0}) info.jpWin.push_back(Slot2::TJpWin{.jpWin = coins});
  net.ReqCommonSpin(30, 1, false);
  net.OnGameMessage(3001, msg::Serialize(Slot2::Rsp_Spin{.betCoin = 30,
                                                         .featureList = {int(E_FEATURE_GAME::FeatureBonusGame)},
                                                         .themeInfo = std::move(info),
                                                         .bonusGame = Slot2::TBonusGame{.jpWin = {jackpot}}}));
  ASSERT_EQ(slot->MainGame->jpWin.size(), 1U);
  EXPECT_EQ(slot->MainGame->jpWin.front()->jpWin, 500);
  EXPECT_EQ(slot->BonusGame->bonusWin, 900);
  EXPECT_EQ(slot->BonusGame->bet, 30);

  net.OnGameMessage(3002, msg::Serialize(Slot2::Rsp_CollectCoin{.themeInfo = Slot2::TThemeInfo{}}));
  net.OnGameMessage(3002, msg::Serialize(Slot2::Rsp_CollectCoin{.themeInfo = Slot2::TThemeInfo{.msgBytes = ""}}));
  net.OnGameMessage(3002, msg::Serialize(Slot2::Rsp_CollectCoin{}));
  EXPECT_EQ(*slot->MainGame->msgBytes, "meters");
  EXPECT_EQ(slot->MainGame->ngWin, 500);

  net.ReqCommonSpin(30, 1, false);
  net.OnGameMessage(3001,
                    msg::Serialize(Slot2::Rsp_Spin{.featureList = {int(E_FEATURE_GAME::FeatureBonusGame)},
                                                   .bonusGame = Slot2::TBonusGame{.jpWin = {jackpot}, .bonusWin = 0}}));
  EXPECT_EQ(slot->BonusGame->bonusWin, 0) << "free games pay it";

  net.ReqCommonSpin(100, 1, false);
  net.OnGameMessage(1000, msg::Serialize(Slot2::Rsp_NotifyErrorMsg{.errCode = -1001}));
  EXPECT_FALSE(slot->ReqSpining.Value());
}

// Each new spin resets the saved progress. In this test, replies have no time stamp to tell them apart.
TEST_F(SlotNet, ProgressBelongsToItsReplyEvenWithoutATime) {
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const auto spin = [](int base, int free = 0) {
    const auto wheel = [](int symbol) { return Slot2::TWheelInfo{.reels = {Slot2::TReelInfo{.symbols = {symbol}}}}; };
    Slot2::Rsp_Spin answer{.themeInfo = Slot2::TThemeInfo{.wheel = wheel(base)}};
    if (free != 0) answer.freeGame = Slot2::TFreeGame{.wheel = wheel(free)};
    return answer;
  };
  SavedProgress<> place("Test");
  const auto afterSpin = [&](const Slot2::Rsp_Spin& answer) {
    net.ReqCommonSpin(30, 1, false);
    net.OnGameMessage(3001, msg::Serialize(answer));
    return place.Get();
  };
  const auto afterReturn = [&](Slot2::Rsp_Spin answer) {
    slot->SpinResult.clear();
    GameApp::Interface().GetSystem<ISlotGameSystem>()->LocalCurStatus(E_FEATURE_GAME::FeatureNone);
    net.OnGameMessage(3000, msg::Serialize(Slot2::Rsp_NotifyEnterTheme{.lastSpin = std::move(answer)}));
    return place.Get();
  };
  afterSpin(spin(1));
  place.Set(5);
  EXPECT_EQ(afterReturn(spin(1)), 5);
  EXPECT_EQ(afterSpin(spin(1)), 0);
  place.Set(5);
  EXPECT_EQ(afterReturn(spin(2)), 0) << "the connection broke before the reply arrived";

  afterSpin(spin(2, 1));
  place.Set(5);
  EXPECT_EQ(afterReturn(spin(2)), 5) << "the free games have been collected since";
  afterSpin(spin(2, 1));
  place.Set(5);
  EXPECT_EQ(afterReturn(spin(2, 3)), 0) << "the next free spin";
}

}  // namespace
