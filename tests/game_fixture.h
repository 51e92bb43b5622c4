#pragma once
// Starts the whole game with an empty data folder. Through the driver `game`, tests press its buttons and read its
// screen.

#include "balance_check.h"
#include "empty_element_checks.h"
#include "engine/driver.h"
#include "engine/world.h"
#include "frame_checks.h"
#include "number_checks.h"
#include "turn_checks.h"

// Returns the number in an environment variable, or `otherwise` if it isn't set. Such variables are for longer runs by
// hand: SEED=5 SPINS=1000 ./check ...
int EnvNumber(const char* name, int otherwise);

// Prints what is on the screen when a test fails for the first time, and the test's line if a helper has failed.
class FailureReport : public testing::EmptyTestEventListener {
 public:
  explicit FailureReport(const Driver& game);
  ~FailureReport() override;
  void OnTestPartResult(const testing::TestPartResult& result) override;

 private:
  const Driver& game_;
  bool hasPrinted_ = false;
};

struct GameFixture : World {
  struct Tester : Driver {
    void Frame() override;
    // Waits until pages have opened or closed completely: until no button has moved or faded for a quarter of a second.
    void Settle(TestLine line = TestLine::current());
    bool isJudged = true;  // false: nothing is checked, because the gateway sends wrong messages on purpose
    FrameChecks rules;
    TurnChecks turns;
    int frames = 0;
    BalanceCheck balance;
    NumberChecks numbers;
    EmptyElementChecks bare;
    double pace = 60;  // frames per second
  };
  Tester game;
  FailureReport report{game};

  enum class Who { KnowsTheGame, Newcomer };
  explicit GameFixture(Who player = Who::KnowsTheGame);

  // A test fails if the game reports an error. These functions remove expected errors, and return their number:
  //   EXPECT_EQ(Reported("no network"), 1U);                  errors that contain these words
  //   EXPECT_EQ(Refused(PlatEvent::OPER_CLUB_INFO), 1U);      errors about this refused request
  std::size_t Reported(std::string_view words);
  std::size_t Refused(int command);
  void TearDown() override;

  std::string atFailure;                                // result of Situation() when the first error was reported
  virtual std::string Situation() const { return {}; }  // describes what the game is doing, for failure messages

  // Returns a value that the gateway has saved for the player, such as "coins".
  static std::int64_t ServerValue(const std::string& what = "coins");
  static std::int64_t Coins();  // the balance that the game has stored; the screen may still show less
  // Makes something happen at the gateway within a second, e.g. "levels 2\n". gateway/README.md lists the possible
  // events.
  static void TriggerEvents(const std::string& events);
  static bool CanBePressed(const Node& node);  // false if another element covers the middle of the node

  // Taps a button of the lobby. If necessary, first opens the bar with all buttons.
  void TapLobbyButton(const std::string& button, TestLine line = TestLine::current());
  // Starts automatic play in a machine, by holding SPIN and choosing a number of spins.
  void PlayByItself(TestLine line = TestLine::current());
  void CollectAward(TestLine line = TestLine::current());  // waits for the panel with an award, and collects the award
  void CloseVipNews(
      TestLine line = TestLine::current());  // closes the panel about a new VIP level, which the first purchase opens
  // Checks that the page `place` opens, and the panel `popUp` doesn't. `cross`: the button that closes the page
  void SeesFirst(const std::string& place, const std::string& cross, const char* popUp,
                 TestLine line = TestLine::current());
  void ExpectOpened(const std::string& page,
                    TestLine line = TestLine::current());  // checks that the page is open, and closes it
  void LogOut(TestLine line = TestLine::current());        // logs the player out, as if the phone had reported a logout
  static void SetGuest(const std::string& userID);         // chooses the player for all later logins
  // Allows only the offers with these numbers to open. Call this before the login.
  static void AllowOffers(const std::vector<int>& gifts);
  // Logs in as a player who has already collected today's reward.
  // `events`: what happens at the login, such as "age 8\nmidnight 40\n"; gateway/README.md lists all events
  void LogIn(const std::string& events = "", TestLine line = TestLine::current());
  // Logs in and enters the first machine. The next spins there win nothing.
  void EnterAMachine(const std::string& events, TestLine line = TestLine::current());
};
