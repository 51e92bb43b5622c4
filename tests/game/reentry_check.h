#pragma once
// Tests re-entry to a bonus. A player who leaves during a step must find the screen as it was before this step.
//
//   last.Await();
//   game.Until([&] { return last.HasBegun(); });
//   Leave(), GoIn();
//   game.Until([&] { return last.IsSeen(); });

#include <array>
#include <deque>
#include <string>

#include "machine_snapshot.h"

class ReentryCheck {
 public:
  explicit ReentryCheck(std::string ending) : ending_(std::move(ending)) {}
  void Look();   // records the screen; call it in each frame
  void Await();  // starts to watch for the bonus's next step, which is its next spin or pick
  void Forget() { looks_ = Looks::Away; }
  // True when the next step has just begun. Also removes this step's saved progress, as if the game had ended before
  // the step.
  bool HasBegun();
  bool IsSeen() const { return differences_.empty(); }  // true once the screen has looked the same as before
  std::string Missing() const;                          // what still differs, or ""

 private:
  using Picture = MachineSnapshot::Picture;
  struct Places {
    std::array<int, 5> steps{};  // for each kind of bonus, the number of the step that the game has saved for re-entry
    std::vector<int> taps;       // tiles that were picked
    bool IsBefore(const Places& next) const;
  };
  static Places Kept();
  Picture Now() const;

  enum class Looks { Away, Before, After } looks_ = Looks::Away;
  const std::string ending_;
  int frames_ = 0, since_ = 0;
  Places places_{};
  std::deque<Picture> left_;  // how the screen looked shortly before and after the bonus's next spin or pick began
  Picture differences_;       // what differs between the screen after re-entry and the most similar picture in `left_`
};
