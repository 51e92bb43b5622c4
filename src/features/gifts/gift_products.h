#pragma once
// What the gifts sell: products of the store, each gift's in a scene of its own.

#include "api/shop.h"

enum class ItemSceneID;

namespace GiftProducts {

IShopSystem::Products Of(ItemSceneID scene);
IShopSystem::Product Find(ItemSceneID scene, int showType);  // none when the store doesn't have it
std::string PriceOf(double price);                           // "$4.99"

void Buy(const IShopSystem::Product& product, const std::string& name, int zfSceneID);

}  // namespace GiftProducts
