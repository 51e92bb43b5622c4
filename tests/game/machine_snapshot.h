#pragma once
// Records what a machine's panels show. Tests compare two such records, for example before and after re-entry.

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/math.h"

class Node;
class SlotGame;

class MachineSnapshot {
 public:
  // How reels are recorded. `OnlyHeld`: only symbols that stay above the reels while the reels turn
  enum class Reels { Skipped, OnlyHeld, Read };
  // `ending`: how the names of the machine's panels end, "_10099".
  explicit MachineSnapshot(std::string ending, Reels reels = Reels::Skipped)
      : ending_(std::move(ending)), reels_(reels) {}
  void Look();
  // true after enough calls of Look to tell moving parts from still ones
  bool IsSteady() const { return last_.size() == kLooks; }
  bool IsStill() const;  // true: nothing has changed in the last calls of Look
  using Picture = std::vector<std::string>;
  Picture Last() const;  // what the last call of Look has recorded, sorted
  // Compares this snapshot with an earlier one. Returns a line for each part that is new (+) or missing (-), such as:
  //   + Panel/Counter "3"
  std::string Against(const MachineSnapshot& before) const;
  std::string SumsLostSince(const MachineSnapshot& before) const;   // sums of coins that are lower now
  std::string MusicLostSince(const MachineSnapshot& before) const;  // a feature's own music that no longer plays

 private:
  static constexpr std::size_t kLooks = 4;
  struct Part {
    std::string shows;  // picture or text, with its path
    Vec2 at;
    float filled = 0;
    bool operator==(const Part& other) const;  // true if both are roughly the same
  };
  using Parts = std::vector<Part>;
  struct Place {  // has no rotation, because a wheel may stop at any angle
    Vec2 at, scale{1, 1};
  };
  void Read(const Node& node, const std::string& path, const Place& around, Parts& parts);
  using Open = std::function<bool(Vec2)>;  // true if a place on a board is visible
  static Open OpenOf(const SlotGame& board);
  void ReadBoard(const Node& node, const std::string& path, const Open& open, Parts& parts);
  std::string MissedBy(const MachineSnapshot& other, const char* sign) const;

  std::string ending_;
  Reels reels_;
  std::deque<Parts> last_;
  Parts ever_;
  std::map<std::string, std::int64_t> sums_;  // sums of coins by the path of their text, as last seen
  std::string music_;
};
