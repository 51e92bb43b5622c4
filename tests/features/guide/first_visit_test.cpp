// The new-player guide: from the login into the first machine, through its lessons, and out to the lobby.

#include "api/game_app.h"
#include "api/guide.h"
#include "api/panels/game.h"
#include "api/profile_model.h"
#include "api/user.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/ui/canvas.h"
#include "game_fixture.h"
#include "gateway/embedded_gateway.h"
#include "gateway/player.h"
#include "gateway/stand_in.h"
#include "heard.h"
#include "player/plat/plat_model.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/command_ids.h"
#include "shown.h"
#include "slot/events/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Visit : GameFixture {
  ExpectSounds sounds;
  EmbeddedGateway gateway;
  RequestLog* heard = nullptr;

  explicit Visit(Who player = Who::Newcomer) : GameFixture(player) {
    AddStandIn(*gateway, Folders::Persistent() + "/players.db", 1);
    heard = &gateway->Add<RequestLog>();
    game.balance.isExact = true;
    game.Until("BtnLogin");
  }
  std::vector<int> Dots() const {
    std::vector<int> dots;
    for (const GatewayMessage& message : heard->messages)
      if (message.id == MessageId{vexosdk::CMD_ID_PRIVATE, PlatEvent::DOT_NOVICE_GUIDE})
        dots.push_back(msg::Parse<PlatEvent::Req_DotNoviceGuide>(message.body)->guideDot);
    return dots;
  }
  // Checks that the guide's hand points to `control`, that its text is visible, and that no other button can be
  // pressed.
  void ExpectOnlyToPress(const std::string& guide, const char* control) {
    const Node& hand = game.Find(guide + "/nFinger");
    const Rect size = hand.LocalRect();
    const Vec3 tip = hand.ToWorld({size.x + size.width / 2, size.y + size.height});
    const Rect around = game.Find(control).WorldRect();
    EXPECT_TRUE(around.Contains(tip)) << guide << " points elsewhere";
    EXPECT_EQ(GroupsOver(game.Find(guide + "/Words")).alpha, 1);
    for (const char* const other : {"BtnMenu", "ButtonAddBet", control}) {
      const Node& button = game.Find(other);
      const Node* const hit = Input::At(Input::WorldToScreen(button.WorldRect().Center()));
      EXPECT_EQ(hit && (hit == &button || hit->IsBelow(&button)), other == control) << other;
    }
  }
  void LogInAgain() {
    LogOut();
    game.Tap("BtnLater");
  }
  static std::int64_t Gold() { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); }
};

TEST_F(Visit, ExplainsTheFirstMachineToANewPlayer) {
  game.Tap("BtnLogin");
  game.Until("UIGuideStart");
  const std::int64_t before = Gold();
  EXPECT_EQ(game.Text("UIGuideStart/lAward"), "5,000,000,000");
  game.Tap("UIGuideStart/BtnCollect");
  game.Until("UIGuideFirstSpin");
  EXPECT_EQ(Gold(), before + 5'000'000);
  game.Wait(0.1);
  EXPECT_EQ(Dots(), std::vector({1}));

  game.Wait(2);
  ExpectOnlyToPress("UIGuideFirstSpin", "ButtonSpin");
  game.Tap("ButtonSpin");
  game.Gone("UIGuideFirstSpin");
  game.Until("UIGuideSecondSpin");
  game.Wait(2);
  ExpectOnlyToPress("UIGuideSecondSpin", "ButtonMask");
  EXPECT_EQ(Dots(), std::vector({1, 2, 2}));
  game.Tap("ButtonMask");
  game.Gone("UIGuideSecondSpin");
  game.Until("UIGuideChangeBet");
  game.Wait(0.1);
  EXPECT_EQ(Dots(), std::vector({1, 2, 2, 3, 3, 4}));
  game.Tap("ButtonAddBet");
  game.Gone("UIGuideChangeBet");
  sounds.Expect({"New_players", "Newer_spin", "Newer_spin2", "Newer_bet"});

  game.Hold("ButtonSpin", 1.6);
  game.Until("BottomTimes/Button5", 2);  // automatic play is available from now on

  game.Tap("BtnMenu");
  game.Tap("UITop_Menu/Exit");
  game.Until("GameEntry_1001");
  LogInAgain();
  game.Until("GameEntry_1001");
}

TEST_F(Visit, GivesTheFirstAwardToEachNewPlayerOfTheDevice) {
  game.Tap("BtnLogin");
  game.Until("UIGuideStart");
  LogInAgain();
  game.Until("UIGuideStart");
  game.Tap("UIGuideStart/BtnCollect");
  game.Until("UIGuideFirstSpin");
  EXPECT_EQ(Gold(), Player::newcomer.coins);

  SetGuest("777");
  LogInAgain();
  game.Until("UIGuideStart");
}

TEST_F(Visit, WaitsOutOfSightWhileSomethingElseCoversTheMachine) {
  Player::newcomer.guideDot = 1;
  game.Tap("BtnLogin");
  game.Until("UIGuideFirstSpin");
  const Ref<UIPanel> page = LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet);
  game.Wait(0.1);
  EXPECT_FALSE(game.Sees("UIGuideFirstSpin"));
  GameApp::Interface().SendEvent(SpinGuideEvent{});
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIGuideSecondSpin"));
  page->CloseSelf();
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UIGuideSecondSpin"));
}

// A player who has left during the guide continues with the next step.
struct Resumed : Visit, testing::WithParamInterface<int> {};
TEST_P(Resumed, ContinuesAfterTheLastStep) {
  constexpr const char* kPanels[] = {"UIGuideFirstSpin", "UIGuideSecondSpin", "UIGuideChangeBet"};
  Player::newcomer.guideDot = GetParam();
  game.Tap("BtnLogin");
  game.Until(kPanels[GetParam() - 1]);
  EXPECT_EQ(Gold(), Player::newcomer.coins);
  constexpr const char* kSounds[] = {"Newer_spin", "Newer_spin2", "Newer_bet"};
  game.Gone("UILoadingTable");
  game.Wait(0.5);
  sounds.Expect({kSounds[GetParam() - 1]});
}
INSTANTIATE_TEST_SUITE_P(Guide, Resumed, testing::Values(1, 2, 3));

TEST_F(GameFixture, TheGuideIsForThoseWhoHaveNotSeenIt) {
  auto& stats = PlatModel::Instance().UserStatsInfo();
  const auto isDue = [&](int spins, int dot) {
    stats = PlatEvent::UserStatsInfo{.totalSpin = spins, .guideDot = dot};
    return GameApp::Interface().GetSystem<IGuideSystem>()->IsNeedGuide();
  };
  stats = nullptr;
  EXPECT_FALSE(GameApp::Interface().GetSystem<IGuideSystem>()->IsNeedGuide());
  for (const auto& [spins, dot, due] : {std::tuple(0, 0, true),
                                        {0, 1, true},
                                        {5, 1, true},
                                        {5, 3, true},
                                        {5, 4, false},
                                        {0, 4, false},
                                        {5, 0, false},
                                        {5, -1, false}})
    EXPECT_EQ(isDue(spins, dot), due) << spins << " spins, dot " << dot;
}

TEST_F(GameFixture, AHintBesideTheBetClosesByItself) {
  EnterAMachine("");
  for (const auto& [hint, words, stays] :
       {std::tuple(GuideAddBet::Raise, "Raise your bet to win\nmore rewards!, and a hand", 5),
        {GuideAddBet::NewMaxBet, "New bet\nunlocked", 3}}) {
    GameApp::Interface().GetSystem<IGuideSystem>()->ShowAddBet(hint);
    game.Wait(stays - 0.5);
    const Node& shown = game.Find("UIGuideAddBet");
    EXPECT_EQ(Shown::Words(shown, "lTip") + (Shown::Is(shown, "nFinger") ? ", and a hand" : ""), words);
    game.Gone("UIGuideAddBet", 1);
  }
}

TEST_F(Visit, APlayerWithoutCoinsGetsSomeOnce) {
  Player::newcomer = {.coins = 5000, .totalSpin = 100};
  TriggerEvents("signed 2 1 0\n");  // today's login reward is already collected
  game.Tap("BtnLogin");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Tap("ButtonSpin");
  game.Until("UIGuideAward");
  EXPECT_EQ(Gold(), 5000) << "the coins haven't flown yet";
  const std::string given = game.Text("UIGuideAward/lAward");
  game.Gone("UIGuideAward", 15);  // closes by itself, and gives the coins
  EXPECT_GT(Gold(), 5000);
  EXPECT_EQ(given, Coins::TransGoldValue(Gold() - 5000, 9));
  game.Tap("ButtonSpin");
  game.Until("ButtonStop");
}

}  // namespace
