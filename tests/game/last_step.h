#pragma once
// Who leaves a bonus comes back to what its last step had left there, whole:
//
//   last.Await();
//   game.Until([&] { return last.HasBegun(); });
//   Leave(), GoIn();
//   game.Until([&] { return last.IsSeen(); });

#include <array>
#include <deque>
#include <string>

#include "machine_sight.h"

class LastStep {
 public:
  explicit LastStep(std::string ending) : ending_(std::move(ending)) {}
  void Look();   // in each frame
  void Await();  // the next step
  void Forget() { looks_ = Looks::Away; }
  bool HasBegun();  // a moment ago; the device forgets it again, as if it had ended at once
  bool IsSeen() const { return differences_.empty(); }  // again, since then
  std::string Missing() const;                          // "": nothing

 private:
  using Picture = MachineSight::Picture;
  struct Places {
    std::array<int, 5> steps{};  // how far each kind of bonus has come; that is kept when the next one begins
    std::vector<int> taps;       // of a pick
    bool IsBefore(const Places& next) const;
  };
  static Places Kept();
  Picture Now() const;

  enum class Looks { Away, Before, After } looks_ = Looks::Away;
  const std::string ending_;
  int frames_ = 0, since_ = 0;
  Places places_{};
  std::deque<Picture> left_;  // around the moment in which the next step begins
  Picture differences_;       // the fewest
};
