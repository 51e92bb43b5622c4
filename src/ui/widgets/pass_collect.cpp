#include "ui/widgets/pass_collect.h"

#include "protocol/PlatData/goods.msg.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pass_strip.h"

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
