#pragma once

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/board/slot_game.h"

namespace Theme10004 {

// A purse for each bet. Reels full of wilds throw a coin into it. The server decides when it bursts.
class Purse : public AbstractMonoController {
 public:
  static constexpr int kLevels = 4;
  Task<> Collect(SlotGame& board);  // ends when the machine goes on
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
