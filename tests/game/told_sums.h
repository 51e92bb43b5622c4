#pragma once
// What a machine tells a player on the way agrees with what he gets: a sum that is counted up from nothing grows by
// what he sees on a coin, or on all coins of the reels, and is what the next dialog says; what counts spins down loses
// one at a time, and nothing falls below zero. Each jackpot that the server pays is named to him.

#include <map>
#include <string>

class Text;

class ToldSums {
 public:
  explicit ToldSums(std::string ending) : ending_(std::move(ending)) {}  // of its panels' names
  void Look();                                                           // in each frame
  void Forget();                                                         // with a new turn

 private:
  using Numbers = std::map<const Text*, std::int64_t>;
  const Text* Dialog() const;
  void Read(const Text& text, Numbers& sums, Numbers& spins);
  static std::int64_t OnTheReels();
  bool IsShown(std::int64_t amount, std::int64_t sum) const;  // which has grown by it
  void Compare() const;
  void ReadJackpots();
  void FindJackpot(const Text& text, std::int64_t amount);

  const std::string ending_;
  int frames_ = 0;
  Numbers sums_, spins_;                     // as he has last seen them
  Numbers steady_;                           // what the sums were when they last stood still
  using Seen = std::map<std::int64_t, int>;  // the frame in which he has last seen that amount
  Seen shown_, together_;                    // on one coin, and on all of them
  std::int64_t counted_ = 0;                 // the sum that has grown last
  const Text* dialog_ = nullptr;
  std::int64_t sum_ = 0, said_ = 0, total_ = 0;  // before the dialog, in it, and in the bottom bar
  bool isOfFreeGames_ = false;
  std::map<std::int64_t, bool> jackpots_;  // what they have paid, and whether he has read that
};
