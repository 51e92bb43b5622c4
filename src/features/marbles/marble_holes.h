#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/marbles/marble_path.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MarbleSpinResult;
}

// The holes at the bottom of the table. If the ball ends in an open hole, the win is multiplied. On its way, the ball
// can open more holes.
class MarbleHoles : public AbstractMonoController {
 public:
  static constexpr int kHoles = 8, kNone = -1, kBig = 1;

  void AddPaths(HalloweenBallGame game);  // adds ball paths, from which GetBallResultPath chooses

  // Opens `count` random holes, and closes all others.
  // - `times`: the multiplier that open holes show
  // - `mark`: the multiplier's picture
  void Open(int count, int times, const AssetRef<Sprite>& mark);
  void AddHole();
  void Close();

  // Returns a recorded path of the ball to a hole that fits the result, or null if there is none.
  const HalloweenBallLaunchCfg* GetBallResultPath(const PlatEvent::MarbleSpinResult& result);
  void ShowResult(int hole, bool isBig);
  void HideResult();

  // Returns `count` different random holes, but never all holes.
  static std::vector<int> GenerateUniqueRandomNumbers(int count);
  // Returns a random hole that isn't in `excluded`. Returns kNone if all holes are excluded.
  static int GetRandomNumberExcluding(const std::vector<int>& excluded);

 private:
  void Mark(int hole, const std::string& text);

  Elements<Image> end_{*this, "award_{}/end", kHoles};
  Elements<Text> texts_{*this, "award_{}/Text", kHoles};
  Elements<Node> addHoleEffect_{*this, "award_{}/addHoleEffect", kHoles}, big_{*this, "award_{}/big", kHoles},
      small_{*this, "award_{}/small", kHoles};
  std::array<std::vector<HalloweenBallLaunchCfg>, kHoles> BallPathCfgLst;
  // holes that AddHole can't open: those that are open already, and the one into which the ball will fall
  std::vector<int> _randomLst;
  int times_ = 1;
  AssetRef<Sprite> mark_;
  Ref<Node> _resultEffectNode;
};
