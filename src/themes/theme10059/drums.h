#pragma once
// The three drums above the reels. Sparks fly into them from the reels; in a bonus they swell and beat.

#include "engine/element.h"
#include "slot/board/slot_game.h"

namespace Theme10059 {

class Drums : public AbstractMonoController {
 public:
  void Throw(int drum, Vec3 from);               // sparks, from a symbol that has landed
  Task<> Swell(const std::vector<int>& drums);   // their bonus begins
  void Beat(int drum);                           // something is added to it
  void Write(int drum, std::int64_t coins);      // what it has by now
  void Clear(int drum);                          // what is written on it moves on
  Task<> Shrink(const std::vector<int>& drums);  // their part is over
  void Rest();

 private:
  static constexpr int kDrums = 3;
  Elements<Node> drums{*this, "Drum{}", kDrums};
  Elements<Text> amounts{*this, "DrumText{}", kDrums};
  Elements<Node> sparks{*this, "Spark{}", kDrums};  // copies of them fly
  Element<Node> flights{*this, "Flights"};
  Skeleton& BodyOf(int drum) const;
  void SetGlow(int drum, bool on);
};

void PlayDrum();

}  // namespace Theme10059
