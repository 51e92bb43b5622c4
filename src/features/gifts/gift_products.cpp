#include "features/gifts/gift_products.h"

#include "api/game_app.h"
#include "api/payments.h"
#include "api/purchase_scenes.h"
#include "base/texts.h"
#include "protocol/PlatData/products.msg.h"

using PlatEvent::ProductInfo;

IShopSystem::Products GiftProducts::Of(ItemSceneID scene) {
  return GameApp::Interface().GetSystem<IShopSystem>()->GetShopArr(
      [scene](const ProductInfo& product) { return product.scene == int(scene); });
}

IShopSystem::Product GiftProducts::Find(ItemSceneID scene, int showType) {
  for (const auto& product : Of(scene))
    if (product->showType == showType) return product;
  return {};
}

std::string GiftProducts::PriceOf(double price) { return "$" + TextOf(price); }

void GiftProducts::Buy(const IShopSystem::Product& product, const std::string& name, int zfSceneID) {
  if (product) GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(product, name, zfSceneID);
}
