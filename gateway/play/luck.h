#pragma once
// A player's luck: how much the player has lost, and how many spins ago the last wins and features were. All machines
// share this record. If a spin doesn't fit it, for example after a long wait for a feature, machine_session.cpp draws
// another spin. A machine's own rules only say what spins pay.

#include <array>
#include <cstdint>
#include <map>
#include <string>

// A player's luck at one bet. `lost` and `bets` are multiples of this bet.
struct Luck {
  // How long a player waits for a win of at least `bets`, or for a feature (kFeature). After `least` spins without it,
  // the next spin may be forced to bring it, more likely with each spin. After `sure` more spins, this is certain. For
  // players who have won much, `least` rises, up to `most`.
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
  // True during a lucky stretch, in which the player wins more. It begins after a large loss, and ends when this loss
  // is won back.
  bool holds = false;
  // for each entry of kWaits: number of spins since the last such win or feature
  std::array<int, kWaits.size()> waited{};
  int spins = 0;  // number of spins with this bet

  void Stake(int keeps);  // counts the stake of a spin; `keeps`: the percentage of stakes that the machine keeps
  void Win(double bets);
  // How far the player has won more than lost. 0: at most kUsual bets, as for most players. 1: kFar bets or more
  // (luck.cpp).
  double Ahead() const;
  // True if the player has waited long enough for the win or feature that kWaits[wait] describes, so that the next spin
  // should bring it. `chance`: a random number.
  bool IsDue(std::size_t wait, std::uint64_t chance) const;
};

// A player's luck, separate for each bet. Otherwise players could wait for their luck with low bets, and then win with
// high ones. A new bet begins with the luck of the previous bet, not with that of a new player.
class Lucks {
 public:
  Luck& With(std::int64_t bet);
  // Counts the win of a feature. `bet`: the feature's bet. It can be the average of several spins' bets, so it needn't
  // be a bet that was played.
  void Win(std::int64_t coins, std::int64_t bet);

  std::string Kept() const;
  static Lucks From(const std::string& kept, std::int64_t usualBet);

 private:
  std::map<std::int64_t, Luck> byBet_;
  std::int64_t last_ = 0;  // the last played bet
};
