#pragma once
// How an evening goes for a player, where a machine's rules only settle what it pays. His luck goes with him from
// machine to machine; round.cpp follows it.

#include <array>
#include <cstdint>
#include <map>
#include <string>

// With one bet, in which all sums are counted.
struct Luck {
  // He waits for one of so many bets, or for a feature. After `least` spins without it it may come, more often with
  // each one that follows, and `sure` ones later it does. Who is far ahead waits for `most`.
  struct Wait {
    double bets;
    int least, most, sure;
  };
  static constexpr double kFeature = 1e9;
  static constexpr std::array<Wait, 4> kWaits = {{
      {.bets = 1, .least = 5, .most = 10, .sure = 5},
      {.bets = kFeature, .least = 24, .most = 80, .sure = 50},
      {.bets = 5, .least = 6, .most = 36, .sure = 50},
      {.bets = 0.1, .least = 2, .most = 4, .sure = 3},
  }};

  double lost = 0;                          // beyond what machines keep in the long run; below zero, he is ahead
  bool holds = false;                       // a stretch of luck, until he has them back
  std::array<int, kWaits.size()> waited{};  // spins, for each
  int spins = 0;                            // that he has played with this bet

  void Stake(int keeps);  // the machine, of a hundred coins
  void Win(double bets);
  double Ahead() const;                                      // from 0, also for who is as far ahead as most, to 1
  bool IsDue(std::size_t wait, std::uint64_t chance) const;  // `chance` is any number
};

// Each bet has its own: who could take it along would wait with low bets, and win with high ones. But the less he has
// played a bet, the more it goes by the one before. So a newcomer has his kind start once, however many bets he tries.
class Lucks {
 public:
  Luck& With(std::int64_t bet);
  void Win(std::int64_t coins, std::int64_t bet);  // by a feature, which may be played at the mean of his bets

  std::string Kept() const;
  static Lucks From(const std::string& kept, std::int64_t usualBet);

 private:
  std::map<std::int64_t, Luck> byBet_;
  std::int64_t last_ = 0;  // the bet that he has played last
};
