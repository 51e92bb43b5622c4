#include "ui/widgets/pass_collect.h"

#include "api/goods_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/coins/coins.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pass_strip.h"

std::string CoinsAtOnce(const PlatEvent::ProductInfo& pass) {
  std::int64_t coins = 0;
  for (const auto& goods : pass.goods)
    if (goods->type == int(Define::C_Common::GoodsInfoType::Gold)) coins += goods->num;
  return coins > 0 ? "and " + Coins::TransSymbolValue(coins, 3) + " coins at once" : "";
}

void PassCollect::InitData(const Goods& goods, const Goods& missed, const PassCollectCalls& calls) {
  topAward->GetOrAdd<PassShowAllReward>()->Show(goods);
  bottomAward->GetOrAdd<PassShowAllReward>()->Show(missed);
  collectButton->SetInteractable(!goods.empty());
  collectButton->Click(calls.collect);
  unlockButton->Click(calls.unlock);
  CloseBtn->Click(calls.close);
}

void PassCollectPlus::InitData(const PassCollect::Goods& goods, const PassCollectCalls& calls) {
  rewardPrefab.Original()->SetActive(false);
  for (const auto& thing : goods) rewardPrefab.Make(rewards_.Get())->GetOrAdd<GoodsCell>()->Show(*thing);
  collect->Click(calls.collect);
  CloseBtn->Click(calls.close);
}
