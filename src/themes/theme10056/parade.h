#pragma once
// Three drums march in a circle above the reels. When free games are won, a single drum replaces them.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10056 {

class Parade : public AbstractMonoController {
 public:
  std::function<void(Color drum)> onFront;  // called when another drum comes to the front

  void ShowAll();            // shows the three marching drums
  void ShowOnly(int level);  // shows only the drum for this kind of free games, numbered from 1

 private:
  static constexpr int kDrums = 3;
  Elements<Skeleton> drums{*this, "MarchingDrum{}", kDrums};  // the first one starts at the front
  Element<Skeleton> won{*this, "WonDrum"};
  int front_ = 0;
  float seconds_ = 0;

  void OnInit() override { ShowAll(); }
  void OnFrame() override;
  void PlaceDrum(int drum, float degrees);
};

}  // namespace Theme10056
