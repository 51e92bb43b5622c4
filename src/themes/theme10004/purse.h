#pragma once

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/board/slot_game.h"

namespace Theme10004 {

// One for each bet. Reels full of wilds throw a coin into it; the server says when it bursts.
class Purse : public AbstractMonoController {
 public:
  static constexpr int kLevels = 4;
  Task<> Collect(SlotGame& board);  // until the machine goes on
  Task<> Burst();

 private:
  Element<Skeleton> body{*this, "Body"};
  Elements<Node> lamps{*this, "Lamp{}", kLevels};
  AssetRef<Template> coin_;
  std::int64_t bet_ = 0;  // whose it shows
  int level_ = 0;

  void OnInit() override;
  void Show(std::int64_t bet);
  Task<> Feed(std::vector<Vec3> reels);
};

}  // namespace Theme10004
