#pragma once
// Checks that a machine's numbers agree with what it pays: sums that count up, the number of spins left, and jackpots.

#include <map>
#include <string>

class Text;

class SumChecks {
 public:
  explicit SumChecks(std::string ending)
      : ending_(std::move(ending)) {}  // how the names of the machine's panels end: "_10099"
  void Look();                         // call it in each frame
  void Forget();                       // call it when a new turn begins

 private:
  using Numbers = std::map<const Text*, std::int64_t>;
  const Text* Dialog() const;
  void Read(const Text& text, Numbers& sums, Numbers& spins);
  static std::int64_t OnTheReels();
  // Returns true if the screen has just shown coins worth `amount`. `sum`: the total after adding them
  bool IsShown(std::int64_t amount, std::int64_t sum) const;
  void Compare() const;
  void ReadJackpots();
  void FindJackpot(const Text& text, std::int64_t amount);

  const std::string ending_;
  int frames_ = 0;
  Numbers sums_, spins_;                     // sums, and numbers of spins left, as last seen
  Numbers steady_;                           // the sums when they last stopped counting up
  using Seen = std::map<std::int64_t, int>;  // each amount, with the last frame that has shown it
  Seen shown_, together_;     // `shown_`: amounts on single coins. `together_`: sums of all coins on the reels.
  std::int64_t counted_ = 0;  // the last sum that has grown
  const Text* dialog_ = nullptr;
  // Sums of coins:
  //   - `sum_`: counted up before the dialog
  //   - `said_`: shown in the dialog
  //   - `total_`: shown in the bottom bar
  std::int64_t sum_ = 0, said_ = 0, total_ = 0;
  bool isOfFreeGames_ = false;
  std::map<std::int64_t, bool> jackpots_;  // each jackpot's win, and whether a text has shown it
};
