#pragma once
// The whole game, started with an empty data folder. The driver `game` presses its buttons and reads its screen.

#include "balance_check.h"
#include "empty_element_checks.h"
#include "engine/driver.h"
#include "engine/world.h"
#include "frame_checks.h"
#include "number_checks.h"
#include "turn_checks.h"

// Returns the number in an environment variable, else `otherwise`. Used for longer runs by hand: SEED=5 SPINS=1000
// ./check ... SEED decides the random numbers and the date, so that a run can be repeated.
int EnvNumber(const char* name, int otherwise);

struct GameFixture : World {
  struct Tester : Driver {
    void Frame() override;
    bool isJudged = true;  // false: no checks, for tests in which the gateway sends wrong messages on purpose
    FrameChecks rules;
    TurnChecks turns;
    int frames = 0;
    BalanceCheck balance;
    NumberChecks numbers;
    EmptyElementChecks bare;
    double pace = 60;  // frames a second
  };
  Tester game;

  enum class Who { KnowsTheGame, Newcomer };
  explicit GameFixture(Who player = Who::KnowsTheGame);

  // A test fails at its end if the game has reported an error. A test that causes errors on purpose removes them from
  // the list, and checks their number:
  //   EXPECT_EQ(Reported("no network"), 1U);                  finds errors by a few of their words
  //   EXPECT_EQ(Refused(PlatEvent::OPER_CLUB_INFO), 1U);      finds them by the request that the gateway refuses
  std::size_t Reported(std::string_view words);
  std::size_t Refused(int command);
  void TearDown() override;

  std::string atFailure;                                // the situation at the first error
  virtual std::string Situation() const { return {}; }  // for failure messages

  // Returns a number that the gateway has saved for the player.
  static std::int64_t ServerValue(const std::string& what = "coins");
  static std::int64_t Coins();  // the balance as the game knows it
  // Makes events happen, in the words of gateway/README.md: "levels 2\n". The gateway reads them within a second.
  static void TriggerEvents(const std::string& events);
  static bool CanBePressed(const Node& node);  // false if something covers the node's middle

  // Taps a button of the lobby. The lobby's column shows some of the buttons; the others are in a bar, which this
  // opens.
  void TapLobbyButton(const std::string& button);
  void PlayByItself();  // starts automatic play in a machine: holds SPIN, and chooses a number of spins
  void CollectAward();  // waits for the award panel, and collects it
  void CloseVipNews();  // closes the news of a new VIP tier, which a first purchase brings
  // Checks that the page `place` opens without being covered, and that `popUp` doesn't open after `place` is closed
  // with the button `cross`.
  void SeesFirst(const std::string& place, const std::string& cross, const char* popUp);
  void ExpectOpened(const std::string& page);       // closes the page again
  void LogOut();                                    // logs the player out, as the phone's system can do
  static void SetGuest(const std::string& userID);  // sets the player for the next logins
  // Allows the offers with these keys to open. All others stay closed, as they would cover what a test looks for. Call
  // it before the login.
  static void AllowOffers(const std::vector<int>& gifts);
  // Logs in. `events` happen at the login, in the words of gateway/README.md: "age 8\nmidnight 40\n". Today's reward of
  // the calendar has already been collected.
  void LogIn(const std::string& events = "");
  // Logs in and enters the first machine, whose next spins win nothing.
  void EnterAMachine(const std::string& events);
};
