#include "ui/widgets/rank_prize.h"

#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"

void RankPrize::Show(std::int64_t coins, const Goods& others) {
  constexpr int kDigits = 12;
  coin->SetActive(coins > 0);
  amount->Show(coins > 0);
  amount->SetText(Coins::Written(coins, kDigits));
  GoodsCell::Fill(others_, others);
}
