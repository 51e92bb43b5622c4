#pragma once
// The big drum above the reels. Each wild sends little drums to it. When it is full, the player picks a jackpot.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "engine/skeleton.h"

namespace Theme10056 {

class BigDrum : public AbstractMonoController {
 public:
  std::function<int()> level;  // returns the drum's level in the last reply, 0 to 4
  Ref<Node> little, flights;   // little: the drum that is copied for each flight; flights: the parent of the copies

  void ShowAtOnce();
  void CollectWild(Vec3 wild);
  void SpinStarts() { Cancel(rests_), isHit_ = false; }
  void ShowFull();
  Vec3 Place() const { return body->node->Position(); }

 private:
  static constexpr int kLamps = 4;
  Element<Skeleton> body{*this, "DrumBody"};
  Element<Node> glow{*this, "DrumGlow"};
  Elements<Node> lamps{*this, "DrumLamp{}", kLamps};
  int shown_ = 0;
  bool isHit_ = false;  // true while the drum reacts to a wild
  TimerId rests_{};     // ends this reaction

  void Show(int level);
  void ShowNewLevel(int level);
  void SendWild(Vec3 from);
};

}  // namespace Theme10056
