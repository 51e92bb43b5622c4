#include "api/game_app.h"
#include "api/user.h"
#include "features/pyramid/pyramid_pass.h"
#include "game_fixture.h"
#include "gateway/player.h"

namespace {

struct Pyramid : WholeGame {
  void Enter(const std::string& events) {
    Player::newcomer.level = 12;
    Player::newcomer.clientSt |= 0xf << 16;  // he knows the gems
    EnterAMachine("activity 15\n" + events);
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

TEST_F(Pyramid, WhatASpinReachesIsCollectedOnce) {
  constexpr std::int64_t kBet = 30'000, kFreeCoins = 9 * kBet;
  Enter("pyramid 399\n");  // level 4 needs 400
  const std::int64_t before = Coins();
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 20);
  EXPECT_EQ(Coins(), before - kBet + kFreeCoins);
  EXPECT_EQ(PyramidPass::Now().player->lv, 4);
  EXPECT_TRUE(PyramidPass::Now().Waiting().empty());
  game.Wait(5);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->ShownGold(), Coins()) << "the balance lacks what was shown";
  game.Tap("ButtonSpin");
  game.Wait(6);
  EXPECT_EQ(Coins(), before - 2 * kBet + kFreeCoins);
  EXPECT_FALSE(game.Sees("UIThemePyramidAward"));
  game.Tap("UIThemePyramid/BtnEntry");
  game.Until("UIPyramidMain");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UIPyramidMain/StarValue"), "5/200");
  game.Tap("UIPyramidMain/BtnClose");
  game.Gone("UIPyramidMain");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Pyramid, TheBalanceWaitsForTheLastOfManyGifts) {
  Enter("pyramid 900\n");
  const auto shown = [] { return GameApp::Interface().GetModel<IUserModel>()->ShownGold(); };
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  const std::int64_t before = shown();
  game.Wait(4.5);
  EXPECT_TRUE(game.Sees("UIThemePyramidAward"));
  EXPECT_EQ(shown(), before);
  game.Gone("UIThemePyramidAward", 20);
  game.Wait(2);
  EXPECT_EQ(shown(), Coins());
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Pyramid, ItsTopIsReachedWithBothTracks) {
  game.numbers.isTold = false;
  Enter("pyramid 99999 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 60);  // eight times five rewards
  const PyramidPass pass = PyramidPass::Now();
  EXPECT_TRUE(pass.IsAtEnd());
  EXPECT_TRUE(pass.Waiting().empty());
  EXPECT_EQ(game.Text("UIThemePyramid/StarValue"), "MAX");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
