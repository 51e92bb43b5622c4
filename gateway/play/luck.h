#pragma once
// How an evening goes for a player, where a machine's rules only settle what it pays. His luck goes with him from
// machine to machine; round.cpp follows it.

#include <cstdint>
#include <string>

struct Luck {
  std::int64_t lost = 0;  // coins, beyond what machines keep in the long run; below zero, he is ahead
  bool holds = false;     // a stretch of luck, until he has them back
  // So many of the last spins brought no feature; neither that nor a good win; not even their stake; nothing.
  int plainSpins = 0, smallSpins = 0, poorSpins = 0, emptySpins = 0;

  void Stake(std::int64_t bet, int keeps);  // the machine, of a hundred coins
  void Win(std::int64_t coins, std::int64_t bet);
  double Ahead(std::int64_t bet, double far = 150) const;  // from 0, also for who has lost, to 1: so many bets or more
  // He has waited long enough for a feature, for a win of some bets, for his stake, or for anything at all. `chance` is
  // any number.
  bool WantsFeature(std::int64_t bet, std::uint64_t chance) const;
  bool WantsGoodWin(std::int64_t bet, std::uint64_t chance) const;
  bool WantsStake(std::int64_t bet, std::uint64_t chance) const;
  bool WantsAny(std::int64_t bet, std::uint64_t chance) const;

  std::string Kept() const;
  static Luck From(const std::string& kept);

 private:
  struct Patience;
  bool IsDue(int spins, const Patience& patience, std::int64_t bet, std::uint64_t chance) const;
};
