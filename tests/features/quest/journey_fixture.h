#pragma once
// Logs a player in for the quest, a journey over islands, and operates its screens.

#include "api/game_app.h"
#include "api/user.h"
#include "engine/course.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/coins/coins.h"

struct IslandJourney : GameFixture {
  void LogIn(const std::string& events) {
    Player::newcomer.level = 20;
    ForceLosingSpins();
    GameFixture::LogIn(events);
    game.Until("Quest", 60);
    for (const std::string invitation : {"UINewQuestRookiePop", "UIQuestNewDialog"}) {
      game.Wait(3);
      if (game.Sees(invitation)) game.Tap(invitation + "/cha");
    }
    game.Wait(1);
  }
  void Hears(const char* sound) {
    try {
      game.Until([sound] { return IsHeard(sound); }, 20);
    } catch (const DriveFailure&) {
      ADD_FAILURE() << sound << " isn't heard";
    }
  }
  void OpenIsland() {
    game.Tap("Quest/BtnItem");
    game.Until("UIQuestIsland", 30);
    game.Wait(2);
  }
  // Opens the second island by the lobby's button, and goes back to the first island over the map.
  void OpenTheIslandBefore() {
    OpenIsland();
    game.Tap("UIQuestIsland/CloseBtn");
    game.Gone("UIQuestIsland");
    game.Wait(1);
    game.Tap("Island1/icon");
    game.Until("UIQuestIsland", 30);
  }
  void EnterCity(const std::string& city) {
    game.Tap(city + "/btn");
    game.Until("UIQuestMissionDialog", 60);
    game.Wait(1);
    game.Tap("UIQuestMissionDialog/Button");
    game.Gone("UIQuestMissionDialog");
  }
  // Checks that the wheel points at the sector with this prize, or at the jackpot.
  void ExpectTheWheelToPointAt(std::int64_t coins) {
    const Vec3 pointer = game.Find("UIQuestWheel/Pointer").Position();
    const auto away = [&pointer](const Node* sector) {
      return Distance(FindElement(*sector, "Coins/Text")->Position(), pointer);
    };
    const auto sectors = game.Find("UIQuestWheel/wheelDi").Children();
    const Node& sector = **std::ranges::min_element(sectors, {}, away);
    EXPECT_EQ(Shown::Is(sector, "Jackpot"), game.Sees("UIQuestJpDialog"));
    if (!Shown::Is(sector, "Jackpot")) EXPECT_EQ(Shown::Words(sector, "Coins/Text"), Coins::TransSymbolValue(coins, 3));
    EXPECT_TRUE(game.Sees("UIQuestWheel/shine"));
    EXPECT_FALSE(game.Sees("UIQuestWheel/btn_close")) << "the wheel can't be closed before its last spin";
  }
  // Waits while the wheel uses up its spins, and collects all prizes.
  void LetTheWheelTurn() {
    const auto isWon = [this] { return game.Sees("UIAward") || game.Sees("UIQuestJpDialog"); };
    game.Until("UIQuestWheel", 30);
    for (int wait = 0; wait < 30; ++wait) {
      game.Wait(1);
      if (!isWon()) continue;
      EXPECT_FALSE(IsHeard("quest_wheel_spin"));
      game.Wait(1);
      EXPECT_LT(Shown(), Coins()) << "the prize isn't collected yet";
      ExpectTheWheelToPointAt(Coins() - Shown());
      const std::string won = game.Sees("UIAward") ? "UIAward" : "UIQuestJpDialog";
      game.Tap(won == "UIAward" ? "BtnCollect" : "cnllect");
      game.Gone(won);
      EXPECT_EQ(Shown(), Coins());
      wait = 0;
    }
    // Closes the wheel, if its last spin hasn't done so already.
    if (game.Sees("UIQuestWheel")) game.Tap("UIQuestWheel/btn_close");
    game.Gone("UIQuestWheel");
  }
  // Collects the unclaimed gifts of the journey's pass.
  void CollectGifts() {
    game.Until("UIPassCollect");
    game.Wait(1);
    game.Tap("UIPassCollect/collectButton");
    game.Gone("UIPassCollect");
    CollectAward();
  }
  // Wins the first stars of the first city. Afterwards, a dialog offers to go back to the island.
  void WinTheFirstStars() {
    LogIn("journey\ncities near 1\n");
    OpenIsland();
    EnterCity("City0");
    game.Tap("ButtonSpin");
    game.Until("UIQuestBackDialog", 30);
    game.Wait(1);
  }
  void EnterTheLastCity() {
    LogIn("journey\ncities 5\ncities near 1\n");
    OpenIsland();
    for (int chest = 0; chest < 5; ++chest) CollectAward();
    game.Wait(3);
    EnterCity("City5");
  }
  void SpinForTheLastStar() {
    EnterTheLastCity();
    game.Tap("ButtonSpin");
  }
  // After the last mission, chooses to stay in the machine instead of going back to the island.
  void WinTheCityAndStay() {
    SpinForTheLastStar();
    LetTheWheelTurn();
    game.Until("UIQuestBackDialog", 30);
    game.Wait(1);
    game.Tap("KeepBtn");
    game.Gone("UIQuestBackDialog");
  }
  static std::int64_t Shown() { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); }
};
