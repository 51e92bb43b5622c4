#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "features/marbles/marble_path.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MarbleSpinResult;
}

// The holes at the table's foot. Some pay the multiplier, and the ball can open more of them.
class MarbleHoles : public AbstractMonoController {
 public:
  static constexpr int kHoles = 8, kNone = -1, kBig = 1;

  void Learn(HalloweenBallGame game);  // ways that balls took

  void Open(int count, int times, const AssetRef<Sprite>& mark);  // others than before
  void AddHole();
  void Close();

  // Where the ball of that result goes; none when no ball is known to have come to its hole.
  const HalloweenBallLaunchCfg* GetBallResultPath(const PlatEvent::MarbleSpinResult& result);
  void ShowResult(int hole, bool isBig);
  void HideResult();

  static std::vector<int> GenerateUniqueRandomNumbers(int count);         // always leaves one out
  static int GetRandomNumberExcluding(const std::vector<int>& excluded);  // kNone when there is no other

 private:
  void Mark(int hole, const std::string& text);

  Elements<Image> end_{*this, "award_{}/end", kHoles};
  Elements<Text> texts_{*this, "award_{}/Text", kHoles};
  Elements<Node> addHoleEffect_{*this, "award_{}/addHoleEffect", kHoles}, big_{*this, "award_{}/big", kHoles},
      small_{*this, "award_{}/small", kHoles};
  std::array<std::vector<HalloweenBallLaunchCfg>, kHoles> BallPathCfgLst;
  std::vector<int> _randomLst;  // the open holes, and the one to which a ball is on its way
  int times_ = 1;
  AssetRef<Sprite> mark_;
  Ref<Node> _resultEffectNode;
};
