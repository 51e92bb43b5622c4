#pragma once
// Ways of betting with which players might try to outsmart their luck. None of them should pay more or less than
// others.

#include <limits>
#include <vector>

#include "gateway/play/slot_machine.h"

struct Habit {
  struct Past {  // what has happened so far
    int turns = 0;
    int plain = 0;        // turns since the last feature
    double won = 0;       // in the last turn, in bets
    bool isNear = false;  // a meter is about to bring a feature; only known with looksAhead
  };
  const char* name;
  int (*place)(const Past& past);               // returns the index of the next bet in the machine's list
  int from = 0;                                 // number of turns that only prepare the habit, and don't count
  int until = std::numeric_limits<int>::max();  // number of turns after which a new player begins
  bool leaves = false;                          // leaves the machine during each feature, and comes back
  bool looksAhead = false;                      // sets `isNear`, which takes twice as long

  double maxPayback = 105;  // highest accepted payback, in percent
  static constexpr double kMinPayback = 85;
};
extern const std::vector<Habit> kHabits;

struct HabitOdds {
  double staked = 0, won = 0, squares = 0;  // squares: sum of the squares of each turn's win without its stake
  double PaysBack() const;
  double Error() const;  // standard error, in percent
  bool IsWanted(const Habit& habit, double errors) const;
};
HabitOdds OddsOf(const SlotMachine& machine, const Habit& habit, int spins);
