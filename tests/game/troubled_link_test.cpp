// Whatever happens to the gateway's messages, the player can log in and play, or is told of the trouble and can go on.

#include "api/game_app.h"
#include "api/goods.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/shop.h"
#include "api/slot.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/time.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/messages.h"
#include "features/missions/panel_ids.h"
#include "features/quest/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/net_msg.h"
#include "sdk/net/net_work.h"
#include "slot/board/slot_game.h"
#include "slot/net/slot_game_net.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/blocking_request.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

struct TroubledLink : GameFixture {
  std::shared_ptr<BaseUDSocket> link;
  TroubledLink() {
    InjectNetworkFaults();
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
  }
  void TearDown() override {
    Reported("read through an absent"), Reported("unzip error");  // ignores errors about damaged messages
    GameFixture::TearDown();
  }
  // Presses buttons until `aim` returns true. Returns false if this takes more than 180 seconds.
  bool Reaches(const std::function<bool()>& aim) {
    for (int seconds = 0; seconds < 180; ++seconds) {
      if (aim()) return true;
      for (const char* const offered :
           {"UINetTip/btnSure", "UITip/btnSure", "BtnLogin", "BtnLater", "GameEntry_1000/BtnEntry"})
        if (game.Sees(offered)) {
          game.TapAt(Input::WorldToScreen(game.Find(offered).WorldRect().Center()));
          break;
        }
      game.Wait(1);
    }
    return false;
  }
};

TEST_F(TroubledLink, LetsThePlayerLogIn) {
  const auto isIn = [&] { return game.Sees("GameEntry_1000"); };
  game.Until("BtnLogin");
  plan = {.trouble = NetworkFault::Lost, .frame = -1};
  ASSERT_TRUE(Reaches(isIn));
  const int frames = plan->heard;
  for (int frame = 1; frame <= frames; ++frame)
    for (int trouble = 0; trouble < int(std::size(kTroubles)); ++trouble) {
      plan.reset();
      LogOut();
      plan = {.trouble = NetworkFault(trouble), .frame = frame};
      ASSERT_TRUE(Reaches(isIn)) << kTroubles[trouble] << " " << frame << game.Tree();
    }
}

TEST_F(TroubledLink, CostsNoCoinInTheMachine) {
  const auto canSpin = [&] {
    const Ref<SlotGame> board = SlotGame::instance;
    return board && board->Spinable() && game.Sees("ButtonSpin") && !game.Sees("UILoadingTable") &&
           !game.Sees("UINetCut");
  };
  ASSERT_TRUE(Reaches(canSpin));
  for (int frame = 1; frame <= 3; ++frame)
    for (int trouble = 0; trouble < int(std::size(kTroubles)); ++trouble) {
      SCOPED_TRACE(kTroubles[trouble] + std::to_string(frame));
      ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\nnothing\nnothing\n"));
      game.Wait(3);
      const std::int64_t before = ServerValue();
      plan = {.trouble = NetworkFault(trouble), .frame = frame};
      game.Tap("ButtonSpin");
      game.Wait(1);
      ASSERT_TRUE(Reaches(canSpin)) << game.Tree();
      game.Wait(8);
      ASSERT_TRUE(Reaches(canSpin)) << game.Tree();
      EXPECT_GE(ServerValue(), before - 30000) << "one stake, and no second one";
    }
  plan.reset();
  game.Tap("ButtonSpin");
  game.Wait(8);
  EXPECT_EQ(Coins(), ServerValue());
}

TEST_F(TroubledLink, TurnsReelsOnlyDuringATurn) {
  const auto slot = [] { return GameApp::Interface().GetModel<ISlotGameModel>(); };
  const auto canSpin = [&] {
    return SlotGame::instance && SlotGame::instance->AtRest() && !slot()->IsInTurn() && game.Sees("ButtonSpin");
  };
  ASSERT_TRUE(Reaches(canSpin));
  for (const double spins : {0.0, 0.05, 0.3}) {
    ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n"));
    game.Wait(3);
    game.Tap("ButtonSpin");
    game.Wait(spins);
    link->Close();
    for (int frame = 0; frame < 600; ++frame) {
      game.Wait(1 / 60.0);
      const Ref<SlotGame> board = SlotGame::instance;
      ASSERT_TRUE(!board || !board->InSpin || slot()->IsInTurn()) << spins << " " << frame;
    }
    ASSERT_TRUE(Reaches(canSpin)) << game.Tree();
  }
}

// The server refuses a spin because it is at another feature of the turn. It would refuse each further spin, too.
TEST_F(TroubledLink, AsksThePlayerToEnterAgainIfTheServerIsAtAnotherFeature) {
  ASSERT_TRUE(
      Reaches([this] { return SlotGame::instance && SlotGame::instance->Spinable() && game.Sees("ButtonSpin"); }));
  SlotGameNet::Instance->OnGameMessage(
      Slot2::CMD_NOTIFY_ERROR_MSG,
      msg::Serialize(Slot2::Rsp_NotifyErrorMsg{.errCode = Slot2::ERROR_SPIN_FEATURE, .cmdId = Slot2::CMD_SPIN}));
  game.Until("UINetTip");
}

// A table-wide game pauses the machine's time. If it begins while the player waits for a page whose reply is lost, the
// game's buttons must not stay covered.
TEST_F(TroubledLink, LoadingEndsDuringATableWideGame) {
  LogIn();
  game.Until("GameEntry_1000");
  game.Wait(3);
  Object owner;
  BlockingRequest request(owner);
  const std::function<void()> requests[] = {
      [] { GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Daily); },
      [&] { request.Begin(); }};
  for (const auto& ask : requests) {
    plan = {.trouble = NetworkFault::Lost, .frame = 1};
    ask();
    Time::SetScale(0);
    game.Until("UILoading");
    game.Gone("UILoading");
    Time::SetScale(1);
  }
}

// The player pays for a turn of the pipe game, and the reply is lost. The game repeats its request after the reconnect.
TEST_F(TroubledLink, ChargesOnceIfTheReplyIsLate) {
  const auto tokens = [] { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20001); };
  LogIn("pipe level 5\ntokens 8\n");
  game.Until("GameEntry_1000");
  Object listener;
  int turns = 0;
  GameApp::Interface().RegisterEvent<RspPipeStartTurnEvent>(listener, [&](const auto&) { ++turns; });
  for (const NetworkFault trouble : {NetworkFault::Cut, NetworkFault::Dead}) {
    TriggerEvents("pipe turn 5\n");  // the turn wins no tokens, so the balance only changes by its price
    game.Wait(2);
    const int before = tokens();
    turns = 0;
    plan = {.trouble = trouble, .frame = 1};
    ReqPipeStartTurn();
    game.Wait(40);
    EXPECT_EQ(turns, 1);
    EXPECT_EQ(tokens(), before - 1);
  }
}

// The connection breaks while the phone takes the payment. The bought spins must arrive after the reconnect.
TEST_F(TroubledLink, DeliversBingoSpinsThatWerePaid) {
  LogIn("bingo card 1\nbingo spin 2 2 2 2 2\n");
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 1\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("normalEmail/BtnPlay");
  game.Until("UIRazovo");
  game.Wait(5);
  for (int tip = 0; tip < 2; ++tip) game.Tap("UIRazovoSpinGuide/btn_bg");
  game.Tap("btn_spin");
  game.Until("UIRazovoPop", 60);
  game.Wait(2);
  plan = {.trouble = NetworkFault::Dead, .frame = 2};
  game.Tap("item_0/btn_buy");
  game.Until("UIAward", 60);
  EXPECT_EQ(game.Text("UIAward/value"), "8,000,000,000");
  EXPECT_FALSE(game.Sees("UIRazovoPop"));
  EXPECT_EQ(game.Text("spinCounts"), "8");
  CollectAward();
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward")) << "once more";
}

// The connection breaks right after the payment for a pass. The pass's gifts must still be unlocked.
TEST_F(TroubledLink, UnlocksTheGiftsOfAPassThatWasPaid) {
  Player::newcomer.level = 20;
  LogIn("journey\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  LayerManager::OpenPanel(LayerID::UIQuestPassInfo);
  game.Until("level1/track1/lock");
  LayerManager::OpenPanel(LayerID::UIQuestPassBuy);
  game.Until("BuyBtn_gold");
  game.Wait(1);
  GameApp::Interface().RegisterEvent<RspNotifyPayResultEvent>(
      *UIKit::Root().node, [](const RspNotifyPayResultEvent&) { plan = {.trouble = NetworkFault::Dead, .frame = 1}; });
  game.Tap("BuyBtn_gold");
  game.Gone("level1/track1/lock", 60);
}

// The player opens the offer again before the server has reported the purchase.
TEST_F(TroubledLink, SellsNoPassTwice) {
  Player::newcomer.level = 20;
  LogIn("journey\nholiday 1\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  const struct {
    int offer;
    const char* price;
    bool hasOther;  // true: the panel also sells a diamond pass, which the player may buy in addition to the gold pass
  } passes[] = {{LayerID::UIQuestPassBuy, "BuyBtn_gold", true},
                {LayerID::UIHalloweenPassBuy, "BuyBtn_gold", true},
                {LayerID::UIPassBuyPlus, "normalBuy", false}};
  for (const auto& [offer, price, hasOther] : passes) {
    ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 1\n");
    LayerManager::OpenPanel(offer);
    game.Until(price);
    game.Wait(1);
    plan = {.trouble = NetworkFault::Dead, .frame = 1};
    game.Tap(price);
    game.Wait(1.3);
    LayerManager::OpenPanel(offer);
    game.Until("UIAward", 60);
    game.Wait(1);
    EXPECT_FALSE(game.Sees(price)) << price;
    EXPECT_EQ(game.Sees("BuyBtn_diamond"), hasOther);
    // closes the pages that open after the purchase, such as the award and the news of a VIP tier
    for (int news = 0; news < 8; ++news) {
      LayerManager::CloseAllPanel(UILevel::System);
      game.Wait(2);
    }
  }
  LayerManager::OpenPanel(LayerID::UIPassLevelUp);
  game.Until("UIPassLevelUp");
  EXPECT_FALSE(game.Sees("UIPassLevelUp/unlockButton"));
}

struct ClosedGateway : GameFixture {
  struct Link : FaultySocket {
    ClosedGateway& gateway;
    Object time;
    Link(std::shared_ptr<BaseUDSocket> road, ClosedGateway& gateway)
        : FaultySocket(std::move(road)), gateway(gateway) {}
    bool Connect(const std::string& ip, std::int32_t port) override {
      ++gateway.tries;
      if (gateway.isOpen) return FaultySocket::Connect(ip, port);
      ::After(time, 0, [this] { ConnectError(); });
      return true;
    }
  };
  bool isOpen = false;
  int tries = 0;
  ClosedGateway() {
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return std::make_shared<Link>(make(), *this); };
  }
  // Checks that the game tries to connect every four seconds, and gives up after `seconds` with a message to the
  // player.
  void TriesFor(int seconds) {
    tries = 0;
    game.Until("UINetTip", seconds + 6);
    EXPECT_LE(tries, seconds / 4 + 2);
    EXPECT_GE(tries, seconds / 4);
    tries = 0;
    game.Wait(20);
    EXPECT_EQ(tries, 0) << "behind the dialog that tells of it";
  }
};

TEST_F(ClosedGateway, IsTriedEveryFourSecondsUntilThePlayerIsTold) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  TriesFor(12);

  isOpen = true;
  game.Tap("UINetTip/btnSure");
  game.Until("GameEntry_1000", 60);
  game.Wait(10);
  isOpen = false;
  GameSDK::Net().Close();
  TriesFor(60);

  isOpen = true;
  game.Tap("UINetTip/btnSure");
  game.Until("BtnLater");
  game.Tap("BtnLater");
  game.Until("GameEntry_1000", 60);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin");
  game.Wait(10);
  isOpen = false;
  GameSDK::Net().Close();
  TriesFor(30);
  EXPECT_EQ(Reported("网络重连失败"), 1U);
}

// After the login, a new player is led into a first machine. Here, the gateway's reply is lost.
struct NoTable : GameFixture {
  struct Link : FaultySocket {
    using FaultySocket::FaultySocket;
    void Hear(std::string bytes) override {
      std::string_view rest = bytes;
      NetMsg frame;
      const bool isWhole = frame.BytesToObject(false, rest) == NetMsg::Cut::Whole;
      if (!isWhole || frame.msgHead.mCmd != vexosdk::CMD_ID_ENTER_TABLE) NetDataRecv(bytes);
    }
  };
  NoTable() : GameFixture(Who::Newcomer) {
    linkHost.makeSocket = [make = linkHost.makeSocket] { return std::make_shared<Link>(make()); };
  }
};

TEST_F(NoTable, LeavesANewPlayerInTheLobby) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000", 60);
}

}  // namespace
