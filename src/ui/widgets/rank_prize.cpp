#include "ui/widgets/rank_prize.h"

#include "protocol/PlatData/goods.msg.h"

void RankPrize::Show(const std::string& coins, const Goods& others) {
  coin->SetActive(!coins.empty());
  amount->Show(!coins.empty());
  amount->SetText(coins);
  GoodsCell::Fill(others_, others);
}
