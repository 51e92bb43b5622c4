#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/panels/features.h"
#include "api/player_flags.h"
#include "api/seasonal.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "troubled_link.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Common;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

struct Marbles : WholeGame {
  static constexpr int kFirst = 10;
  void LogIn(const std::string& events) {
    Player::newcomer.level = 20;
    if (!isNew) Player::newcomer.clientSt |= 1 << int(ClientStatusType::UIHalloweenMarble);
    WholeGame::LogIn("holiday 1\n" + events);

    game.Until("Mission", 60);
    game.Wait(6);
    if (game.Sees("UIHalloweenMain")) game.Tap("UIHalloweenMain/BtnClose");
    Open();
  }
  void Open() {
    LayerManager::OpenPanel(LayerID::UIHalloweenMarble);
    game.Until("UIHalloweenMarble");
    game.Wait(0.5);
  }
  void Wish(const std::string& events) {
    ReplaceFile(Folders::Persistent() + "/next_events.txt", events);
    game.Wait(1.5);
  }
  void TurnWheel() {
    game.Tap("btn_spin");
    game.Wait(7);
    game.Expect("btn_spin/Text", "START");
  }
  void UntilItCanSpin() {
    for (int wait = 0; wait < 30 && game.Text("btn_spin/Text") != "SPIN"; ++wait) game.Wait(0.5);
    game.Expect("btn_spin/Text", "SPIN");
  }
  static int Count(int marbles) { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(marbles); }
  static int Gold() { return Count(GoodsID::HalloweenGoldMarble); }
  static int Silver() { return Count(GoodsID::HalloweenSliverMarble); }

  bool isNew = false;
};

TEST_F(Marbles, WinWhatTheServerDecides) {
  LogIn("marbles 50\n");
  // Multiplier, win, open holes, holes that the ball opens.
  const struct {
    const char* wish;
    int gold;
    bool ends;  // in an open hole
  } rounds[] = {{"marble 5 1 3 0\n", 10, true}, {"marble 10 0 6 1\n", 2, false}, {"marble 2 1 1 2\n", 4, true}};
  std::string hole;
  GameApp::Interface().RegisterEvent<HalloweenBallTouchEndEvent>(
      game.Find("UIHalloweenMarble"),
      [&](const HalloweenBallTouchEndEvent& event) { hole = "award_" + event.name.substr(event.name.size() - 1); });
  game.Tap("btn_addBet");
  for (const auto& round : rounds) {
    Wish(round.wish);
    const int gold = Gold(), silver = Silver();
    hole.clear();
    TurnWheel();
    game.Tap("btn_spin");
    for (int wait = 0; wait < 150 && hole.empty(); ++wait) game.Wait(0.1);
    ASSERT_FALSE(hole.empty());
    EXPECT_EQ(game.Sees(hole + "/end"), round.ends) << round.wish;
    EXPECT_TRUE(game.Sees(hole + (round.ends ? "/big" : "/small")));
    UntilItCanSpin();
    EXPECT_EQ(Gold(), gold + round.gold);
    EXPECT_EQ(Silver(), silver - 2);
    game.Expect("prop/Text", std::to_string(Gold()));
  }
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Marbles, WhatWasBegunGoesOnWhenHeComesBack) {
  LogIn("marbles 50\n");
  Wish("marble 5 1 3 0\n");
  game.Tap("btn_spin");
  game.Wait(2);  // he leaves as soon as the wheel stands
  const auto comeBack = [this] {
    game.Tap("UIHalloweenMarble/btn_close");
    game.Gone("UIHalloweenMarble");
    Open();
  };
  comeBack();
  game.Expect("btn_spin/Text", "START");
  game.Expect("winNode/Text", "5");
  game.Tap("btn_spin");
  game.Wait(1.5);
  comeBack();
  UntilItCanSpin();
  EXPECT_EQ(Gold(), 5);
  EXPECT_EQ(Silver(), kFirst + 49);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Marbles, WithoutSilverOnesHeIsOfferedSome) {
  LogIn("vip 11 9000000\n");  // a purchase leads to no higher tier
  game.Wait(0.5);
  EXPECT_EQ(Silver(), kFirst) << "each holiday begins with some, also for those who know the game";
  Wish("marbles -" + std::to_string(kFirst) + "\n");
  TurnWheel();
  game.Tap("btn_spin");
  game.Until("UIHalloweenGift");
  game.Wait(1);
  game.Tap("Pack0/Buy");
  game.Until("UIAward", 60);
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Gone("UIHalloweenGift");
  EXPECT_EQ(Silver(), 10);
  game.Expect("award/Text", "10");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Marbles, GoldOnesAreExchangedAndLeadToRewards) {
  LogIn("marbles 50 200\n");
  const auto collect = [this] {
    game.Until("UIAward", 30);
    game.Wait(1);
    game.Tap("BtnCollect");
    game.Gone("UIAward");
    game.Wait(1);
  };
  game.Tap("btn_shop");
  game.Until("UIHalloweenEXShop");
  game.Wait(1);
  const std::string limited = "EXContent/pbItem";
  game.Tap(limited + "/buy");
  game.Until("UIHalloweenExchangePop");
  game.Wait(1);
  game.Tap("UIHalloweenExchangePop/btn_add");
  const int price = std::stoi(game.Text("UIHalloweenExchangePop/price"));
  game.Tap("btn_ex");
  game.Gone("UIHalloweenExchangePop");
  collect();
  EXPECT_EQ(Gold(), 200 - price);
  game.Expect("UIHalloweenEXShop/prop/Text", std::to_string(Gold()));
  game.Tap("UIHalloweenEXShop/btn_close");
  game.Gone("UIHalloweenEXShop");

  Wish("marble 10 1 3 0\n");
  TurnWheel();
  for (int more = 0; more < 9; ++more) game.Tap("btn_addBet");
  game.Tap("btn_spin");
  UntilItCanSpin();
  const std::int64_t coins = GameApp::Interface().GetModel<IUserModel>()->Gold();
  game.Tap("progressAwards/item_0/getAward");
  collect();
  EXPECT_GT(GameApp::Interface().GetModel<IUserModel>()->Gold(), coins);
  EXPECT_TRUE(game.Sees("progressAwards/item_0/done"));
  EXPECT_FALSE(game.Sees("progressAwards/item_0/getAward"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Marbles, ARewardWhoseAnswerWasLostIsShownAsTaken) {
  TroubleTheLink();
  LogIn("marbles 50\n");
  Wish("marble 10 1 3 0\n");
  TurnWheel();
  for (int more = 0; more < 9; ++more) game.Tap("btn_addBet");
  game.Tap("btn_spin");
  UntilItCanSpin();
  plan = {.trouble = Trouble::Cut, .frame = 1};
  game.Tap("progressAwards/item_0/getAward");
  game.Wait(15);
  EXPECT_TRUE(game.Sees("progressAwards/item_0/done"));
  EXPECT_FALSE(game.Sees("progressAwards/item_0/getAward"));
}

TEST_F(Marbles, ANewPlayerIsLedToHisFirstShot) {
  isNew = true;
  LogIn("");
  game.Until("UIHalloweenFirstStep");
  game.Wait(1);
  EXPECT_GT(Silver(), 0);
  game.Tap("UIHalloweenFirstStep/btn_spin");
  game.Until("UIHalloweenSceondStep");
  game.Wait(1);
  game.Tap("UIHalloweenSceondStep/Button");
  game.Until("UIHalloweenThirdStep");
  game.Until("UIHalloweenFourthStep", 10);  // by itself
  game.Gone("UIHalloweenFourthStep", 10);
  game.Expect("btn_spin/Text", "START");
  game.Tap("btn_spin");
  UntilItCanSpin();
  EXPECT_GT(Gold(), 0);
  game.Tap("UIHalloweenMarble/btn_close");
  game.Gone("UIHalloweenMarble");
  Open();
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIHalloweenFirstStep"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
