#pragma once
// Habits of players who change their bets to win more. No habit should win more or less than the others.

#include <limits>
#include <vector>

#include "gateway/play/slot_machine.h"

struct Habit {
  struct Past {  // what the player has experienced so far
    int turns = 0;
    int plain = 0;        // number of turns since the last feature
    double won = 0;       // win of the last turn, as a number of bets
    bool isNear = false;  // true: a meter is almost full and will bring a feature; always false without `looksAhead`
  };
  const char* name;
  int (*place)(const Past& past);               // returns the index of the next bet in the machine's list of bets
  int from = 0;                                 // number of turns at the beginning that aren't counted
  int until = std::numeric_limits<int>::max();  // number of turns after which a new player begins
  bool leaves = false;      // true: the player leaves the machine during each feature, and comes back
  bool looksAhead = false;  // true: finds out whether a meter is almost full (`isNear`), which takes twice as long

  double maxPayback = 105;  // highest allowed payback in percent
  static constexpr double kMinPayback = 85;
};
extern const std::vector<Habit> kHabits;

struct HabitOdds {
  // `squares` is for the standard error: the sum of (win - stake)² of all turns.
  double staked = 0, won = 0, squares = 0;
  double PaysBack() const;
  double Error() const;  // standard error of the payback, in percent
  bool IsWanted(const Habit& habit, double errors) const;
};
HabitOdds OddsOf(const SlotMachine& machine, const Habit& habit, int spins);
