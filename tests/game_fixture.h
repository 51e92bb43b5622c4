#pragma once
// The whole game, started with an empty data folder. The driver `game` presses its buttons and reads its screen.

#include "balance_check.h"
#include "empty_element_checks.h"
#include "engine/driver.h"
#include "engine/world.h"
#include "frame_checks.h"
#include "number_checks.h"
#include "turn_checks.h"

// Returns the number in an environment variable, else `otherwise`. For longer runs by hand: SEED=5 SPINS=1000 ... A
// seed decides random numbers and the date, so that a run can be repeated.
int EnvNumber(const char* name, int otherwise);

struct GameFixture : World {
  struct Tester : Driver {
    void Frame() override;
    bool isJudged = true;  // false: no checks, while the gateway sends wrong messages on purpose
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

  // An error that the game reports fails its test at the end. A test that causes errors on purpose names them, which
  // removes them:
  //   EXPECT_EQ(Reported("no network"), 1U);                  by a few of their words
  //   EXPECT_EQ(Refused(PlatEvent::OPER_CLUB_INFO), 1U);      by the request that the gateway refuses
  std::size_t Reported(std::string_view words);
  std::size_t Refused(int command);
  void TearDown() override;

  std::string atFailure;                                // the situation at the first error
  virtual std::string Situation() const { return {}; }  // for failure messages

  // Returns a number that the gateway has saved for the player.
  static std::int64_t ServerValue(const std::string& what = "coins");
  static std::int64_t Coins();  // the balance that the game knows
  // Makes events happen, in the words of gateway/README.md: "levels 2\n". The gateway reads them within a second.
  static void TriggerEvents(const std::string& events);
  static bool CanBePressed(const Node& node);  // false if something covers the node's middle

  // Taps a button of the lobby. The column there has room for some of them; the others are in a bar that opens.
  void TapLobbyButton(const std::string& button);
  void PlayByItself();  // starts automatic play in a machine: holds SPIN, and chooses how many
  void CollectAward();  // waits for the award panel, and collects it
  void CloseVipNews();  // closes the news of a new VIP tier, which a first purchase brings
  // Checks that `place` opens without being covered, and that `popUp` doesn't open once `place` is closed by its
  // `cross`.
  void SeesFirst(const std::string& place, const std::string& cross, const char* popUp);
  void ExpectOpened(const std::string& page);       // and closes the page again
  void LogOut();                                    // as if the phone's system logged the player out
  static void SetGuest(const std::string& userID);  // the player whom the phone logs in from now on
  // Allows these offers to open, by their keys. Call it before the login. All others stay closed: they would cover what
  // a test looks for.
  static void AllowOffers(const std::vector<int>& gifts);
  // Logs in. `events` happen at the login, in the words of gateway/README.md: "age 8\nmidnight 40\n". Today's reward of
  // the calendar has already been collected.
  void LogIn(const std::string& events = "");
  // Logs in and enters the first machine, whose next spins win nothing.
  void EnterAMachine(const std::string& events);
};
