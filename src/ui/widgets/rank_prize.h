#pragma once

#include "engine/element.h"
#include "ui/widgets/goods_cell.h"

// The prize for a place in a ranking: coins, and up to two other goods. Its layout is
// content/resources/parts/rank_prize.layout.
class RankPrize : public Component {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  void Show(const std::string& coins, const Goods& others);

 private:
  Element<Node> coin{*this, "coin"};
  Element<Text> amount{*this, "coins"};
  Elements<GoodsCell> others_{*this, "Goods{}", 2};
};
