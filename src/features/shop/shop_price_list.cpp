#include "api/config_texts/shop.h"
#include "api/lobby_model.h"
#include "api/shop.h"
#include "features/shop/shop_item.h"
#include "features/shop/shop_parts.h"
#include "protocol/PlatData/products.msg.h"

using namespace PlatEvent;

void ShopPriceList::OnInit() {
  AbstractMonoController::OnInit();
  PriceList->content = Prices.Get();
  Fill();
}

void ShopPriceList::OnListenEvent() {
  const auto refresh = [this](const auto&) { Fill(); };
  Listen<RspGetStoreInfoEvent>(refresh);
  Listen<RspNotifyPayResultEvent>(refresh);
}

void ShopPriceList::Fill() {
  constexpr float kFirstRowY = -175, kRowHeight = 410, kGap = 80;
  constexpr std::size_t kBlock = 6;
  const auto& looks = GetModel<ILobbyModel>()->GetISShopConfig();
  auto packs = GetSystem<IShopSystem>()->GetShopArr(
      [&looks](const ProductInfo& product) { return looks.contains(product.itemID); });
  std::ranges::sort(packs, {}, [](const auto& pack) { return *pack->itemID; });
  while (rows_.size() < packs.size()) {
    const Ref<ShopItem> row = mResLoader->Instantiate<ShopItem>("ShopItem", Prices.Get());
    if (!row) return;
    const std::size_t i = rows_.size();
    CardColumns::Place(*row->node, int(i % 2), kFirstRowY - kRowHeight * float(i / 2) - kGap * float(i / kBlock));
    rows_.push_back(row);
  }
  for (std::size_t i = 0; i < packs.size(); ++i) rows_[i]->InitGoods(packs[i], looks.at(packs[i]->itemID), false);
  const std::size_t lines = (packs.size() + 1) / 2, gaps = packs.empty() ? 0 : (packs.size() - 1) / kBlock;
  Prices->SetSize({CardColumns::kWidth, kRowHeight * float(lines) + kGap * float(gaps)});
}

void ShopPriceList::PlayAnim() { StartRoutine(CardColumns::Perform(rows_)); }
