#pragma once
// Structs for the JSON text "ShopConfig". Members are named like its keys.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct ShopProduct {  // how a product looks in the store
  int itemID = 0;
  std::string iconUrl;
  float price = 0, originPrice = 0;
  std::string effect;  // name of a decoration that is drawn over the product
  int effectPos = 0;   // how far below the product's anchor the decoration is drawn
  template <class T>
  using Members = MemberTable<&T::itemID, &T::iconUrl, &T::price, &T::originPrice, &T::effect, &T::effectPos>;
};

struct ShopProductInfo {
  std::vector<::ShopProduct> ShopProduct, ISShopProduct;
  template <class T>
  using Members = MemberTable<&T::ShopProduct, &T::ISShopProduct>;
};
