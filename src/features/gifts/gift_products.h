#pragma once
// Finds the gifts' products in the store's list. `scene` says which gift sells a product.

#include "api/shop.h"

enum class ItemSceneID;

namespace GiftProducts {

IShopSystem::Products Of(ItemSceneID scene);
IShopSystem::Product Find(ItemSceneID scene, int showType);  // null if the store doesn't have it
std::string PriceOf(double price);                           // text such as "$4.99"

void Buy(const IShopSystem::Product& product, const std::string& name, int zfSceneID);

}  // namespace GiftProducts
