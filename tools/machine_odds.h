#pragma once
// Measures how much of the stakes a machine of the built-in gateway pays back, and how often its features come.

#include "gateway/play/slot_machine.h"

struct MachineOdds {
  // Limits for all machines. `kMinPayback`, `kMaxPayback` and `kMaxSmallWins` are in percent. `kSmallWin` and
  // `kGoodWin` are in bets. All others are numbers of spins.
  static constexpr double kMinPayback = 88, kMaxPayback = 98, kMaxSmallWins = 5;
  static constexpr std::int64_t kSmallWin = 4, kGoodWin = 5;
  static constexpr int kMaxEmpty = 7, kMaxDull = 86, kMaxPlain = 300, kMaxFeatureInterval = 200,
                       kMaxJackpotInterval = 400'000;

  struct Share {
    std::int64_t times = 0, coins = 0;
    std::int64_t begun = 0;  // how often the base game's reels started this feature
    // How often the player collected coins from this feature, and how often that was only a small win.
    std::int64_t collected = 0, small = 0;
  };
  std::int64_t bet = 0;
  int spins = 0, wins = 0;
  int longestEmpty = 0;                    // most spins in a row that brought nothing
  int longestDull = 0;                     // most spins in a row without a feature or a good win
  int longestPlain = 0;                    // most spins in a row without a feature
  std::map<std::string, Share> shares;     // all coins that were paid, by their source
  std::map<std::int32_t, Share> jackpots;  // jackpots by their ID; their coins are also in `shares`
  // `closed`: IDs of jackpots that were won although the bet is too low for them; `missing`: IDs of jackpots that were
  // never won.
  std::set<std::int32_t> closed, missing;
  std::int64_t freeSpins = 0;
  // Rounds of free games in which a single game won more than half of the total, and in how many of them that was the
  // last game. `lastByChance`: in how many it would be the last one if each game were equally likely.
  std::int64_t oneWonMost = 0, lastWonMost = 0;
  double lastByChance = 0;
  double atTable = 0;  // coins from the table-wide game, which aren't in `shares`
  double squares = 0;  // for the standard error: the sum of win² of all turns, with wins in bets

  double PaysBack() const;  // payback in percent of the stakes
  double AtTable() const;   // payback of the table-wide game, in percent of the stakes
  double Error() const;     // standard error of the payback, in percent

  // Describes each value that is beyond its limit. A value may be beyond it by `errors` standard errors, because such
  // differences come by chance.
  std::vector<std::string> Faults(double errors) const;
};

// Plays this number of spins as one player, with all features that they bring.
MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins);
// Plays this number of spins. After every 40 spins, another player continues.
MachineOdds OddsOfVisits(const SlotMachine& machine, std::int64_t bet, int spins);
// Plays free games at a machine that isn't in the lobby. Players only get there by winning the free games in a feature.
MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games);
