#pragma once
// Four baskets with free games. Each flower that lands adds a game to a basket.

#include "engine/element.h"
#include "engine/ui.h"
#include "slot/board/slot_game.h"
#include "themes/theme10035/define.h"

namespace Theme10035 {

class Baskets : public AbstractMonoController {
 public:
  void Show(std::int64_t bet);
  void Collect(SlotGame& board, int reel, std::int64_t bet);  // lets the reel's flowers fly into their baskets

 private:
  Elements<Node> baskets{*this, "Basket{}", kBaskets}, lights{*this, "Lit{}", kBaskets};
  Elements<Text> games{*this, "TextGames{}", kBaskets};
};

}  // namespace Theme10035
