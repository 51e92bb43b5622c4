#pragma once

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/board/slot_game.h"

namespace Theme10004 {

// A meter in the form of a purse, of which each bet has its own. Each reel full of wilds throws a coin into it. The
// server decides when the purse bursts and pays.
class Purse : public AbstractMonoController {
 public:
  static constexpr int kLevels = 4;
  // Lets coins fly from the reels full of wilds into the purse. Ends when the machine can go on, while they still fly.
  Task<> Collect(SlotGame& board);
  Task<> Burst();

 private:
  Element<Skeleton> body{*this, "Body"};
  Elements<Node> lamps{*this, "Lamp{}", kLevels};
  AssetRef<Template> coin_;
  std::int64_t bet_ = 0;  // the bet whose purse is shown
  int level_ = 0;

  void OnInit() override;
  void Show(std::int64_t bet);
  Task<> Feed(std::vector<Vec3> reels);
};

}  // namespace Theme10004
