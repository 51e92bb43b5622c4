#pragma once
// A player's luck: how much was lost, and how long the player has waited for wins and features. It is the same at all
// machines. If a spin doesn't fit the player's luck, machine_session.cpp draws another one. A machine's own rules only
// say what spins pay.

#include <array>
#include <cstdint>
#include <map>
#include <string>

// A player's luck at one bet. `lost` and `bets` are multiples of this bet.
struct Luck {
  // How long a player waits for a win of at least `bets`, or for a feature. After `least` spins without one, it may be
  // forced, more likely with each spin. After `sure` more spins, it is certain. For players who have won much, `least`
  // rises, up to `most`.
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

  // Loss in bets, without the few percent of each stake that the machines always keep. Negative: the player has won
  // more than lost.
  double lost = 0;
  bool holds = false;  // true during a lucky stretch, until the loss is won back
  // for each entry of kWaits: number of spins since the last such win or feature
  std::array<int, kWaits.size()> waited{};
  int spins = 0;  // number of spins with this bet

  void Stake(int keeps);  // counts the stake of a spin; `keeps`: the percentage of stakes that the machine keeps
  void Win(double bets);
  double Ahead() const;  // how far the player is ahead; 0: like most players, or behind them; 1: the maximum
  // true if the next spin should bring the win or feature of kWaits[wait]; `chance`: a random number
  bool IsDue(std::size_t wait, std::uint64_t chance) const;
};

// A player's luck, separate for each bet. Otherwise players could wait with low bets and win with high ones. A bet with
// few spins still shares the luck of the bet that was played before it. Otherwise each new bet would repeat the lucky
// beginning of a new player.
class Lucks {
 public:
  Luck& With(std::int64_t bet);
  // Counts the win of a feature. `bet`: the feature's bet; if it is the average of several spins, perhaps no spin had
  // it.
  void Win(std::int64_t coins, std::int64_t bet);

  std::string Kept() const;
  static Lucks From(const std::string& kept, std::int64_t usualBet);

 private:
  std::map<std::int64_t, Luck> byBet_;
  std::int64_t last_ = 0;  // the last played bet
};
