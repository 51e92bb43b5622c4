#pragma once
// Measures what a machine of the stand-in gateway pays back.

#include "gateway/play/slot_machine.h"

struct MachineOdds {
  // Limits for all machines. `kMinPayback`, `kMaxPayback` and `kMaxSmallWins` are percentages, `kSmallWin` and
  // `kGoodWin` are in bets, all others are numbers of spins.
  static constexpr double kMinPayback = 88, kMaxPayback = 98, kMaxSmallWins = 5;
  static constexpr std::int64_t kSmallWin = 4, kGoodWin = 5;
  static constexpr int kMaxEmpty = 7, kMaxDull = 86, kMaxPlain = 300, kMaxFeatureInterval = 200,
                       kMaxJackpotInterval = 400'000;

  struct Share {
    std::int64_t times = 0, coins = 0;
    std::int64_t begun = 0;                 // how often the base game's reels began the feature
    std::int64_t collected = 0, small = 0;  // how often its coins were collected, and how often they were a small win
  };
  std::int64_t bet = 0;
  int spins = 0, wins = 0;
  int longestEmpty = 0;                    // longest series of spins that brought nothing
  int longestDull = 0;                     // longest series of spins with neither a feature nor a good win
  int longestPlain = 0;                    // longest series of spins without a feature
  std::map<std::string, Share> shares;     // all that was paid, by its source
  std::map<std::int32_t, Share> jackpots;  // by ID; also part of the shares
  // IDs of jackpots that were won though the bet is too low for them, and of jackpots that were never won
  std::set<std::int32_t> closed, missing;
  std::int64_t freeSpins = 0;
  double atTable = 0;  // coins from the table-wide game; not part of the shares
  double squares = 0;  // sum of the squares of each turn's win, in bets

  double PaysBack() const;  // in percent of the stakes
  double AtTable() const;   // the same for the table-wide game
  double Error() const;     // standard error, in percent

  // Describes each value beyond the limits. `errors`: by how many standard errors a value may be off by chance.
  std::vector<std::string> Faults(double errors) const;
};

// Plays this number of spins, with all features that they bring.
MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins);
// The same, but a new player comes after each 40 spins.
MachineOdds OddsOfVisits(const SlotMachine& machine, std::int64_t bet, int spins);
// Plays free games at a machine that is only open as the prize of a feature.
MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games);
