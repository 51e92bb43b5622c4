#pragma once
// Records of the configuration text "ShopConfig", named like its keys. tools/feature_configs.cpp writes the built-in
// text.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct ShopProduct {  // how a product looks in the store
  int itemID = 0;
  std::string iconUrl;
  float price = 0, originPrice = 0;
  std::string effect;  // name of a template that is drawn over the product
  int effectPos = 0;   // distance of that template from the product's anchor, downwards
  template <class T>
  using Members = MemberTable<&T::itemID, &T::iconUrl, &T::price, &T::originPrice, &T::effect, &T::effectPos>;
};

struct ShopProductInfo {
  std::vector<::ShopProduct> ShopProduct, ISShopProduct;
  template <class T>
  using Members = MemberTable<&T::ShopProduct, &T::ISShopProduct>;
};
