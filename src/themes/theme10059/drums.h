#pragma once
// Three drums above the reels. Landed symbols throw sparks into the drums.

#include "engine/element.h"
#include "slot/board/slot_game.h"

namespace Theme10059 {

class Drums : public AbstractMonoController {
 public:
  void Throw(int drum, Vec3 from);              // throws sparks from a landed symbol into the drum
  Task<> Swell(const std::vector<int>& drums);  // enlarges these drums when their bonus begins
  void Beat(int drum);
  void Write(int drum, std::int64_t coins);  // shows the coins in the drum
  Task<> Shrink(int drum);                   // returns the drum to its usual size after its bonus
  void Rest();

 private:
  static constexpr int kDrums = 3;
  Elements<Node> drums{*this, "Drum{}", kDrums};
  Elements<Text> amounts{*this, "DrumText{}", kDrums};
  Elements<Node> sparks{*this, "Spark{}", kDrums};  // templates of the sparks that fly to the drums
  Element<Node> flights{*this, "Flights"};
  Skeleton& BodyOf(int drum) const;
  void SetGlow(int drum, bool on);
};

void PlayDrum();

}  // namespace Theme10059
