#pragma once
// The three drums above the reels. Sparks fly into them from the reels; in a bonus they swell and beat.

#include "engine/element.h"
#include "slot/board/slot_game.h"

namespace Theme10059 {

class Drums : public AbstractMonoController {
 public:
  void Throw(int drum, Vec3 from);               // sparks, from a landed symbol
  Task<> Swell(const std::vector<int>& drums);   // at the start of these drums' bonus
  void Beat(int drum);                           // when coins are added
  void Write(int drum, std::int64_t coins);      // the drum's coins so far
  Task<> Shrink(const std::vector<int>& drums);  // at the end of these drums' bonus
  void Rest();

 private:
  static constexpr int kDrums = 3;
  Elements<Node> drums{*this, "Drum{}", kDrums};
  Elements<Text> amounts{*this, "DrumText{}", kDrums};
  Elements<Node> sparks{*this, "Spark{}", kDrums};  // copies of these fly
  Element<Node> flights{*this, "Flights"};
  Skeleton& BodyOf(int drum) const;
  void SetGlow(int drum, bool on);
};

void PlayDrum();

}  // namespace Theme10059
