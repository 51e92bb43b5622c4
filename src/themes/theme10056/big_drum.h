#pragma once
// The big drum. Each wild sends it a swarm of little ones; it has five looks, and with the last one it opens.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10056 {

class BigDrum : public AbstractMonoController {
 public:
  std::function<int()> level;  // as the server says, from 0 to 4
  Ref<Node> little, flights;   // what flies, and where: the drum itself may be small

  void ShowAtOnce();
  void Catch(Vec3 wild);
  void SpinStarts() { isHit_ = false; }
  void Win();  // it is full
  Vec3 Place() const { return body->node->Position(); }

 private:
  static constexpr int kLamps = 4;
  Element<Skeleton> body{*this, "DrumBody"};
  Element<Node> glow{*this, "DrumGlow"};
  Elements<Node> lamps{*this, "DrumLamp{}", kLamps};
  int shown_ = 0;
  bool isHit_ = false;  // by a wild of this spin

  void Show(int level);
  void Rise(int level);
  void SendOne(Vec3 from);
};

}  // namespace Theme10056
