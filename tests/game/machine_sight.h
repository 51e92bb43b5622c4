#pragma once
// What a player sees in a machine's panels over some moments, to be compared with what he saw there before.

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/math.h"

class Node;
class SlotGame;

class MachineSight {
 public:
  // They tell of a turn; once that is over, they stand anyhow. What is held above them stays while they turn.
  enum class Reels { Skipped, OnlyHeld, Read };
  // `ending`: of its panels' names.
  explicit MachineSight(std::string ending, Reels reels = Reels::Skipped) : ending_(std::move(ending)), reels_(reels) {}
  void Look();
  bool IsSteady() const { return last_.size() == kLooks; }  // he has looked long enough to know what moves
  bool IsStill() const;                                     // nothing has changed of late
  using Picture = std::vector<std::string>;
  Picture Last() const;  // all that he saw in his last look, in order
  // What stands still there now and was never seen in the other one: "+ Panel/Counter "3"", and the other way round:
  // "-".
  std::string Against(const MachineSight& before) const;
  std::string SumsLostSince(const MachineSight& before) const;   // which have fallen
  std::string MusicLostSince(const MachineSight& before) const;  // a feature's own

 private:
  static constexpr std::size_t kLooks = 4;
  struct Part {
    std::string shows;  // with its path
    Vec2 at;
    float filled = 0;
    bool operator==(const Part& other) const;  // roughly
  };
  using Parts = std::vector<Part>;
  struct Place {  // as if nothing was turned: a wheel may stand anywhere
    Vec2 at, scale{1, 1};
  };
  void Read(const Node& node, const std::string& path, const Place& around, Parts& parts);
  using Open = std::function<bool(Vec2)>;  // whether a place on a board is to be seen
  static Open OpenOf(const SlotGame& board);
  void ReadBoard(const Node& node, const std::string& path, const Open& open, Parts& parts);
  std::string MissedBy(const MachineSight& other, const char* sign) const;

  std::string ending_;
  Reels reels_;
  std::deque<Parts> last_;
  Parts ever_;
  std::map<std::string, std::int64_t> sums_;  // as he read them last
  std::string music_;
};
