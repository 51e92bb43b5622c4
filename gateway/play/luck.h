#pragma once
// A player's luck: how much was lost, and how long the player has waited for wins and features. It is the same at all
// machines. If a spin doesn't fit the player's luck, machine_session.cpp draws another one. A machine's own rules only
// say what spins pay.

#include <array>
#include <cstdint>
#include <map>
#include <string>

// The luck with one bet. All amounts are counted in this bet.
struct Luck {
  // Waiting for a win of at least `bets`, or for a feature. After `least` spins without one it may come, more likely
  // with each spin, and after `sure` more spins it does come. Players who are far ahead wait for `most` spins instead
  // of `least`.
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

  double lost = 0;     // loss in bets, beyond what machines keep in the long run; negative if the player is ahead
  bool holds = false;  // true during a lucky stretch, until the loss is won back
  // for each entry of kWaits: number of spins since the last such win or feature
  std::array<int, kWaits.size()> waited{};
  int spins = 0;  // number of spins with this bet

  void Stake(int keeps);  // `keeps`: the machine's share, in percent
  void Win(double bets);
  double Ahead() const;  // how far the player is ahead; 0: like most players, or behind them; 1: the maximum
  // true if the next spin should end this wait; `chance`: a random number
  bool IsDue(std::size_t wait, std::uint64_t chance) const;
};

// The luck with each bet. With one luck for all bets, players would wait with low bets and win with high ones. But a
// bet that was hardly played follows the luck of the bet before it. So a new player's lucky beginning comes once, and
// not again with each new bet.
class Lucks {
 public:
  Luck& With(std::int64_t bet);
  void Win(std::int64_t coins, std::int64_t bet);  // counts the win of a feature, whose bet may be an average

  std::string Kept() const;
  static Lucks From(const std::string& kept, std::int64_t usualBet);

 private:
  std::map<std::int64_t, Luck> byBet_;
  std::int64_t last_ = 0;  // the last played bet
};
