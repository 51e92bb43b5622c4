#pragma once
// How an evening goes for a player, where a machine's rules only settle what it pays. His luck goes with him from
// machine to machine; round.cpp follows it.

#include <cstdint>
#include <string>

struct Luck {
  std::int64_t lost = 0;  // coins, beyond what machines keep in the long run; below zero, he is ahead
  bool holds = false;     // a stretch of luck, until he has them back
  int poorSpins = 0;      // so many of the last ones brought less than their stake
  int plainSpins = 0;     // and so many no feature

  void Stake(std::int64_t bet, int keeps);  // the machine, of a hundred coins
  void Win(std::int64_t coins, std::int64_t bet);
  double Ahead(std::int64_t bet) const;  // from 0, also for who has lost, to 1
  // He has waited long enough for a feature: the longer, the more often. `chance` is any number.
  bool WantsFeature(std::int64_t bet, std::uint64_t chance) const;
  bool WantsWin(std::int64_t bet) const;  // and for what a spin costs

  std::string Kept() const;
  static Luck From(const std::string& kept);
};
