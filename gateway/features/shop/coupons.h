#pragma once
// Coupons that come by themselves: for a day the store's packs, or the pigs, bring so many percent more coins.

#include "gateway/features/features.h"

// GoodsLists::kCoupon or kPigCoupon. The game announces it at the next login.
void GiveCoupon(const FeatureHost& host, Player& player, std::int32_t prop, std::int32_t percent);
