#pragma once
// A player's luck: how much the player has lost, and how many spins ago the last wins and features were. If a spin
// doesn't fit the player's luck, machine_session.cpp draws another one.

#include <array>
#include <cstdint>
#include <map>
#include <string>

// A player's luck at one bet. Wins and losses are counted in bets, not in coins.
struct Luck {
  // How long a player waits for a win of at least `bets`, or for a feature (kFeature):
  //   - `least`: spins without such a win, after which the next spin may be forced to bring one
  //   - `most`: the same for players who have won much
  //   - `sure`: further spins, after which the win is certain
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

  // The player's loss in bets, without the few percent that machines always keep. Negative if the player has won.
  double lost = 0;
  // True during a lucky stretch, in which the player wins more. It lasts until a large loss is won back.
  bool holds = false;
  // for each entry of kWaits: number of spins since the last such win or feature
  std::array<int, kWaits.size()> waited{};
  int spins = 0;  // number of spins with this bet

  void Stake(int keeps);  // counts the stake of a spin; `keeps`: the percentage of stakes that the machine keeps
  void Win(double bets);
  // How far the player's wins are ahead of the losses, from 0 to 1. Players who are further ahead win less.
  double Ahead() const;
  // True if the next spin should bring the win or feature of kWaits[wait]. `chance`: a random number.
  bool IsDue(std::size_t wait, std::uint64_t chance) const;
};

// A player's luck, separate for each bet. Otherwise, losing with low bets would help to win with high bets.
class Lucks {
 public:
  Luck& With(std::int64_t bet);
  // Counts the win of a feature. `bet`: the feature's bet, which may be the average of several bets.
  void Win(std::int64_t coins, std::int64_t bet);

  std::string Kept() const;
  static Lucks From(const std::string& kept, std::int64_t usualBet);

 private:
  std::map<std::int64_t, Luck> byBet_;
  std::int64_t last_ = 0;  // the last played bet
};
