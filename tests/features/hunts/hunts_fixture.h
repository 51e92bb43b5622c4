#pragma once
// A fixture that puts the player into a machine where the hunts run.

#include "api/bets.h"
#include "api/game_app.h"
#include "api/user.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "open_tools.h"
#include "spin_once.h"

struct Hunts : GameFixture {
  ExpectSounds sounds;
  Hunts() { game.balance.isExact = game.numbers.countsCoins = true; }
  void Enter(int level, const std::string& events = "") {
    Player::newcomer.level = level, Player::newcomer.coins = 10'000'000, Player::newcomer.usualBet = 60'000;
    EnterAMachine(events);
  }
  void Unfold(const char* tool) {
    OpenTools(game);
    game.Until(tool);
  }
  void TakePart(const char* tool) {
    Unfold(tool);
    game.Tap(std::string(tool) + "/BtnOn");
    game.Until(std::string(tool) + "/BtnOff");
  }
  void Spin() { SpinOnce(game, 4); }
  // Enters a machine, and prepares the next spin: it brings the points for many cards, but wins no coins.
  void WinManyCards() {
    Enter(10);
    TakePart("ToolWorldHunt");
    Spin();
    TriggerEvents("hunt points 400\n");
    ForceLosingSpins();
  }
  static std::int64_t Stake() { return GameApp::Interface().GetSystem<IBetSystem>()->GetTotalBet(false); }
  static std::int64_t Bet() { return GameApp::Interface().GetSystem<IBetSystem>()->GetCurBet(); }
};
