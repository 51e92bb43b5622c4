#pragma once

#include "engine/element.h"
#include "ui/widgets/goods_cell.h"

// What a place in a ranking wins: coins, and two other things at most. The part "rank_prize" lays it out.
class RankPrize : public Component {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  void Show(const std::string& coins, const Goods& others);

 private:
  Element<Node> coin{*this, "coin"};
  Element<Text> amount{*this, "coins"};
  Elements<GoodsCell> others_{*this, "Goods{}", 2};
};
