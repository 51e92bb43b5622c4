#pragma once
// What a machine of the stand-in gateway gives its players, by its rules alone.

#include "gateway/play/slot_machine.h"

struct MachineOdds {
  // What is wanted of each, in parts of a hundred and in spins.
  static constexpr double kLeastBack = 88, kMostBack = 98, kMostSmall = 5;
  static constexpr std::int64_t kFewBets = 4, kGoodBets = 5;
  static constexpr int kMostEmpty = 7, kMostDull = 86, kMostPlain = 300, kMostApart = 200, kJackpotsApart = 400'000;

  struct Share {
    std::int64_t times = 0, coins = 0;
    std::int64_t begun = 0;                 // by the base game's reels
    std::int64_t collected = 0, small = 0;  // so often, and so often for few bets
  };
  std::int64_t bet = 0;
  int spins = 0, wins = 0;
  int longestEmpty = 0;                    // so many spins in a row brought nothing
  int longestDull = 0;                     // so many neither a feature nor a good win
  int longestPlain = 0;                    // and so many no feature
  std::map<std::string, Share> shares;     // of all that is paid
  std::map<std::int32_t, Share> jackpots;  // among the above
  std::set<std::int32_t> closed, missing;  // jackpots that were paid though the bet doesn't open them; that never came
  std::int64_t freeSpins = 0;
  double atTable = 0;  // coins, by the game of the whole table; beside the above
  double squares = 0;  // of what each turn paid, in bets

  double PaysBack() const;  // so much of the stakes
  double AtTable() const;   // and so much more by the game of the whole table
  double Error() const;     // so far from the truth that may be, in two of three cases

  // What isn't as it is wanted. So many errors are put down to chance.
  std::vector<std::string> Faults(double errors) const;
};

// As many spins, with all that they bring.
MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins);
// The same, by players who come for the first time and stay for some 40 spins.
MachineOdds OddsOfVisits(const SlotMachine& machine, std::int64_t bet, int spins);
// Free games that a feature has won him, at a machine that has no other spins.
MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games);
