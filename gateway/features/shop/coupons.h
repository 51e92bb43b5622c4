#pragma once
// Free coupons, which are valid for a day: packs of the store, or pigs, bring some percent more coins.

#include "gateway/features/features.h"

// Gives a coupon; `prop` is GoodsLists::kCoupon or kPigCoupon. The game shows it at the next login.
void GiveCoupon(const FeatureHost& host, Player& player, std::int32_t prop, std::int32_t percent);
