#pragma once

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/board/slot_game.h"

namespace Theme10004 {

// A meter in the form of a purse. Reels full of wilds throw coins into it. Each bet has its own purse.
class Purse : public AbstractMonoController {
 public:
  static constexpr int kLevels = 4;
  // Lets coins fly into the purse. Ends while the coins still fly, so that the machine can go on.
  Task<> Collect(SlotGame& board);
  Task<> Burst();

 private:
  Element<Skeleton> body{*this, "Body"};
  Elements<Node> lamps{*this, "Lamp{}", kLevels};
  AssetRef<Template> coin_;
  std::int64_t bet_ = 0;  // the current bet; each bet fills its own purse
  int level_ = 0;

  void OnInit() override;
  void Show(std::int64_t bet);
  Task<> Feed(std::vector<Vec3> reels);
};

}  // namespace Theme10004
