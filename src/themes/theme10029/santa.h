#pragma once
// Santa beside the reels. Wilds bring stars to Santa, and the third star wins the bonus game.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/machine/character.h"

namespace Theme10029 {

class UICollect_10029 : public AbstractMonoController {
 public:
  // Lets the wilds fly to Santa. Returns the number of seconds until Santa has reacted.
  float Collect(std::vector<Vec3> wilds);
  void Cheer();                           // plays a sound and an animation before the bonus game
  void Greet() { santa_->Play("play"); }  // called on a tap, and for a big win
  void ShowLevel();

 private:
  static constexpr int kLevels = 3;
  Elements<Node> stars{*this, "Star{}", kLevels};
  Element<Skeleton> host{*this, "Host"};
  Element<Node> flights{*this, "WildFlights"};
  std::optional<Character> santa_;
  AssetRef<Template> wild_;
  int level_ = 0;

  void OnInit() override;
  int LevelAt(std::int64_t bet) const;
  void Show(int level);
  Task<> Fly(std::vector<Vec3> wilds, int level, std::int64_t bet);
};

}  // namespace Theme10029
