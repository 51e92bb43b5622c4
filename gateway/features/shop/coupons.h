#pragma once
// Free coupons, valid for a day. With a coupon, packs or piggy banks bring more coins.

#include "gateway/features/features.h"

// Gives a coupon; `prop` is GoodsLists::kCoupon or kPigCoupon. The game shows it at the next login.
void GiveCoupon(const FeatureHost& host, Player& player, std::int32_t prop, std::int32_t percent);
