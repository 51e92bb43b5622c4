#pragma once
// The whole game as a player has it, from an empty folder on. The driver touches it and looks at it.

#include "balance_check.h"
#include "bare_spots.h"
#include "engine/driver.h"
#include "engine/world.h"
#include "stage_rules.h"
#include "told_numbers.h"
#include "turn_rules.h"

// Longer runs by hand: SEED=5 SPINS=1000 ... A seed stands for its chance and its date, so that a run can be repeated.
int Wanted(const char* name, int otherwise);

struct WholeGame : World {
  struct Tester : Driver {
    void Frame() override;
    bool isJudged = true;  // unless its gateway lies
    StageRules rules;
    TurnRules turns;
    int frames = 0;
    BalanceCheck balance;
    ToldNumbers numbers;
    BareSpots bare;
    double pace = 60;  // frames a second
  };
  Tester game;

  enum class Who { KnowsTheGame, Newcomer };
  explicit WholeGame(Who player = Who::KnowsTheGame);

  // What the game reports as an error fails its test at the end. Who provokes errors names them, and takes them away:
  //   EXPECT_EQ(Reported("no network"), 1U);                  by a few of their words
  //   EXPECT_EQ(Refused(PlatEvent::OPER_CLUB_INFO), 1U);      by the request that the gateway refuses
  std::size_t Reported(std::string_view words);
  std::size_t Refused(int command);
  void TearDown() override;

  std::string atFailure;                                // the first one
  virtual std::string Situation() const { return {}; }  // how things stand

  static std::int64_t AtGateway(const std::string& what = "coins");  // what it has kept of him
  static std::int64_t Coins();                                       // as the game knows them
  // What comes next, as in gateway/README.md: "levels 2\n". The gateway hears of it within a second.
  static void LetHappen(const std::string& events);
  static bool CanBePressed(const Node& node);  // a finger on its middle reaches it

  // The lobby's column has room for some buttons; the others stand in the bar behind it.
  void TapLobbyButton(const std::string& button);
  void PlayByItself();  // in a machine; holding SPIN opens the choice of how many
  void CollectAward();  // what he has won is shown, and leaves when he collects it
  void CloseVipNews();  // his first purchase has lifted his tier
  // Else the next pop-up would lie over the place that the first one leads to.
  void SeesFirst(const std::string& place, const std::string& cross, const char* popUp);
  void ExpectOpened(const std::string& page);       // closes it again
  void LogOut();                                    // as the phone tells it
  static void SetGuest(const std::string& userID);  // whom the phone logs in from now on
  // None comes unless it is named here, by its key, before he logs in: it would cover what a test looks for.
  static void LetOffer(const std::vector<int>& gifts);
  // What shall happen to him then, as in gateway/README.md: "age 8\nmidnight 40\n". His calendar waits for tomorrow.
  void LogIn(const std::string& events = "");
  // From there into the first machine, whose next spins bring nothing.
  void EnterAMachine(const std::string& events);
};
