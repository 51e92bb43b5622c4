#pragma once
// The gifts' products in the store. Each gift has its own scene.

#include "api/shop.h"

enum class ItemSceneID;

namespace GiftProducts {

IShopSystem::Products Of(ItemSceneID scene);
IShopSystem::Product Find(ItemSceneID scene, int showType);  // null if the store doesn't have it
std::string PriceOf(double price);                           // "$4.99"

void Buy(const IShopSystem::Product& product, const std::string& name, int zfSceneID);

}  // namespace GiftProducts
