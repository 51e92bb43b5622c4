#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"

using namespace Slot2;

// Collected coins start this bonus, which is played at their average bet. A low bet for the last coin must not exclude
// large jackpots.
TEST(DragonMachine_10006, ALowerBetForTheLastCoinKeepsTheLargeJackpots) {
  constexpr int kMaxMatches = 2000, kMajor = 2;
  AtMachine at("10006");
  const std::int64_t high = at.machine->bets.back(), low = at.machine->bets.front();
  int large = 0;
  for (int match = 0; match < kMaxMatches && large == 0;) {
    at.session.last->themeInfo->msgBytes = msg::Serialize(TDragonFireThemeInfo{.waterLv = 5, .colBonusNum = 29});
    at.session.last->mapInfo = TMapInfo{.msgBytes = msg::Serialize(TDragonFireBonusGame{.totalBet = high})};
    at.Spin(low);
    const auto& jackpots = at.session.last->bonusGame->jpWin;
    match += !jackpots.empty();
    large += !jackpots.empty() && jackpots.front()->jpId >= kMajor;
    at.EndTurn();
  }
  EXPECT_GT(large, 0);
}
