// A game that stays open for days shows the same as after a new login.

#include "api/game_app.h"
#include "api/machine.h"
#include "base/time_units.h"
#include "engine/time.h"
#include "game_fixture.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "seen.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"

namespace {

struct OpenForDays : GameFixture {
  OpenForDays() { Calendar::hasHolidays = true; }
  void ComeToTheLobby() {
    game.Until("GameEntry_1000", 60);
    game.Wait(15);
  }
  // Reads the lobby without the button for the day's reward, which looks different after the next login.
  static Seen Lobby() {
    Seen seen = Look(*LayerManager::FindPanel("UILobby")->node);
    std::erase_if(seen, [](const auto& each) { return each.first.find("/Sign/") != std::string::npos; });
    return seen;
  }
  void LogInAnew() {
    LogOut();
    TriggerEvents("signed 2 1 0\n");
    game.Tap("BtnLater");
    ComeToTheLobby();
  }
};

TEST_F(OpenForDays, TheLobbyFollowsTheCalendar) {
  constexpr int kSunday = 10;  // in days from now; the marble fest begins on the day after this Sunday
  Player::newcomer.level = 30;
  Time::SetWallMillis(Time::WallMillis() + kSunday * kDayMillis);
  LogIn("midnight 40\n");
  ComeToTheLobby();
  EXPECT_FALSE(game.Sees("RightContent/Halloween"));
  game.Wait(60);
  EXPECT_TRUE(game.Sees("RightContent/Halloween"));
  const Seen stayed = Lobby();
  LogInAnew();
  EXPECT_EQ(Difference(stayed, Lobby()), "");
}

TEST_F(OpenForDays, ANewLevelsFeaturesAreInTheLobbyAfterTheMachine) {
  constexpr int kFirstEvents = 10;
  Player::newcomer.level = kFirstEvents - 1;
  EnterAMachine("age 1\n");  // on an account's first day, there are no events
  TriggerEvents("levels 1\n");
  game.Wait(2);
  SpinOnce(game);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  ComeToTheLobby();
  EXPECT_TRUE(game.Sees("BtnBuy/nActivity")) << "the day's sale";
  const Seen stayed = Lobby();
  LogInAnew();
  EXPECT_EQ(Difference(stayed, Lobby()), "");
}

}  // namespace
