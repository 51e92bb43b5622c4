#pragma once
// Three drums that march in a circle above the reels: one after the other comes to the front. When free games are won,
// the drum of their colour takes their place.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10056 {

class Parade : public AbstractMonoController {
 public:
  std::function<void(Color drum)> onFront;  // another one comes there

  void March();             // all three again
  void Present(int level);  // the free games' drum, from 1 on

 private:
  static constexpr int kDrums = 3;
  Elements<Skeleton> drums{*this, "MarchingDrum{}", kDrums};  // the first one begins at the front
  Element<Skeleton> won{*this, "WonDrum"};
  int front_ = 0;
  float seconds_ = 0;

  void OnInit() override { March(); }
  void OnFrame() override;
  void Place(int drum, float degrees);
};

}  // namespace Theme10056
