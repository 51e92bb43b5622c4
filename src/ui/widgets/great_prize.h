#pragma once
// Shows the main prize of a feature, with more digits than other gifts.

#include "api/goods_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/widgets/goods_cell.h"

inline void FillGreatPrize(Elements<GoodsCell>& cells, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods,
                           int digits) {
  GoodsCell::Fill(cells, goods);
  for (int i = 0; i < std::min(cells.Count(), int(goods.size())); ++i)
    if (goods[std::size_t(i)]->type == Define::C_Common::GoodsCfgType::GOLD)
      cells[i]->node->Find("Info")->Get<Text>()->SetText(Coins::TransGoldValue(goods[std::size_t(i)]->num, digits));
}
