#pragma once
// How players bet who would outwit their luck. None shall win or lose by it.

#include <limits>
#include <vector>

#include "gateway/play/slot_machine.h"

struct Habit {
  struct Past {  // of his turns
    int turns = 0;
    int plain = 0;        // since the last feature
    double won = 0;       // by the last one, in bets
    bool isNear = false;  // he looks ahead, and what he has gathered is about to bring something
  };
  const char* name;
  int (*place)(const Past& past);               // of his next bet, among those of the machine
  int from = 0;                                 // the turns before only lead there
  int until = std::numeric_limits<int>::max();  // then somebody else comes
  bool leaves = false;                          // amid each feature, and comes again
  bool looksAhead = false;                      // which takes twice as long

  double mostBack = 105;  // in parts of a hundred
  static constexpr double kLeastBack = 85;
};
extern const std::vector<Habit> kHabits;

struct HabitOdds {
  double staked = 0, won = 0, squares = 0;  // squares: of what each turn won beyond its stake
  double PaysBack() const;
  double Error() const;  // so far from the truth that may be, in two of three cases
  bool IsWanted(const Habit& habit, double errors) const;
};
HabitOdds OddsOf(const SlotMachine& machine, const Habit& habit, int spins);
