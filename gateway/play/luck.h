#pragma once
// How an evening goes for a player, where a machine's rules only settle what it pays. His luck goes with him from
// machine to machine; round.cpp follows it.

#include <cstdint>
#include <map>
#include <string>

// With one bet, in which all sums are counted.
struct Luck {
  double lost = 0;     // beyond what machines keep in the long run; below zero, he is ahead
  bool holds = false;  // a stretch of luck, until he has them back
  // So many of the last spins brought no feature; neither that nor a good win; not even their stake; nothing.
  int plainSpins = 0, smallSpins = 0, poorSpins = 0, emptySpins = 0;

  void Stake(int keeps);  // the machine, of a hundred coins
  void Win(double bets);
  double Ahead(double far = 150) const;  // from 0, also for who has lost, to 1: so many bets or more
  // He has waited long enough for a feature, for a win of some bets, for his stake, or for anything at all. `chance` is
  // any number.
  bool WantsFeature(std::uint64_t chance) const;
  bool WantsGoodWin(std::uint64_t chance) const;
  bool WantsStake(std::uint64_t chance) const;
  bool WantsAny(std::uint64_t chance) const;

 private:
  struct Patience;
  bool IsDue(int spins, const Patience& patience, std::uint64_t chance) const;
};

// Each bet has its own. Who could take it along would wait with low bets, and win with high ones.
class Lucks {
 public:
  Luck& With(std::int64_t bet);

  std::string Kept() const;
  static Lucks From(const std::string& kept);

 private:
  std::map<std::int64_t, Luck> byBet_;
};
