#include "slot/net/slot_game_net.h"

#include "../sdk/sdk_fixture.h"
#include "api/game_app.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

namespace {

// What the player did in the table's common game while he was away reaches the others once he is back.
struct SlotNet : SdkWorld {};

TEST_F(SlotNet, KeepsWordsForTheCommonGameOverALostConnection) {
  Login();
  LoginResult();
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.Register();
  Messages();
  net.ConnectionLost();
  net.DoCbPlayerPick(1, 2, 3);
  net.ReqCbCollectCoin(4, 1);
  RunFor(0.1);
  EXPECT_EQ(Heard(), "");
  for (const char* const heard : {"302/5007 302/5004 ", ""}) {
    net.ReqUnSendMsg();
    RunFor(0.1);
    EXPECT_EQ(Heard(), heard);
  }
  net.UnRegister();
}

// The server may have heard it and would take a second stake.
TEST_F(SlotNet, AsksOnceMoreForASpinAfterEachReturn) {
  Login();
  LoginResult();
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.Register();
  Messages();
  net.ReqCommonSpin(100, 1, false);
  net.ReqUnSendMsg();  // it was never away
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

// Another server may tell no more of a feature's end than that it has ended.
TEST_F(SlotNet, ATurnHasPaidWhatWasCollected) {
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

// Another server lists all jackpots, says of a bonus only these, has no news of a feature's end, and doesn't name what
// it refuses.
TEST_F(SlotNet, GoesOnWithWhatItKnows) {
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const msg::Sub<Slot2::TJpWin> jackpot = Slot2::TJpWin{.jpWin = 900};
  Slot2::TThemeInfo info{.ngWin = 500, .msgBytes = "meters"};
  for (const std::int64_t coins : {0, 500, 0}) info.jpWin.push_back(Slot2::TJpWin{.jpWin = coins});
  net.OnGameMessage(3001, msg::Serialize(Slot2::Rsp_Spin{.betCoin = 30,
                                                         .featureList = {int(E_FEATURE_GAME::FeatureBonusGame)},
                                                         .themeInfo = std::move(info),
                                                         .bonusGame = Slot2::TBonusGame{.jpWin = {jackpot}}}));
  ASSERT_EQ(slot->MainGame->jpWin.size(), 1U);
  EXPECT_EQ(slot->MainGame->jpWin.front()->jpWin, 500);
  EXPECT_EQ(slot->BonusGame->bonusWin, 900);
  EXPECT_EQ(slot->BonusGame->bet, 30);

  net.OnGameMessage(3002, msg::Serialize(Slot2::Rsp_CollectCoin{.themeInfo = Slot2::TThemeInfo{}}));
  net.OnGameMessage(3002, msg::Serialize(Slot2::Rsp_CollectCoin{}));
  EXPECT_EQ(*slot->MainGame->msgBytes, "meters");
  EXPECT_EQ(slot->MainGame->ngWin, 500);

  net.OnGameMessage(3001,
                    msg::Serialize(Slot2::Rsp_Spin{.featureList = {int(E_FEATURE_GAME::FeatureBonusGame)},
                                                   .bonusGame = Slot2::TBonusGame{.bonusWin = 0, .jpWin = {jackpot}}}));
  EXPECT_EQ(slot->BonusGame->bonusWin, 0) << "free games pay it";

  net.ReqCommonSpin(100, 1, false);
  net.OnGameMessage(1000, msg::Serialize(Slot2::Rsp_NotifyErrorMsg{.errCode = -1001}));
  EXPECT_FALSE(slot->ReqSpining.Value());
}

}  // namespace
