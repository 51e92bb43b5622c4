#pragma once
// Makes goods for configurations and rewards, and for products of the store.

#include <chrono>
#include <optional>
#include <vector>

#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct Pro_GoodsInfo;
struct RewardInfo;
struct Rsp_CollectPassAward;
}  // namespace PlatEvent

namespace GoodsLists {

enum Props { kMagicStamp = 1, kDoubleExp, kDoubleCoin, kCoupon = 6, kPigCoupon, kMysticStamp };
constexpr std::int32_t kFivefold = 5;  // a kind of kDoubleExp and kDoubleCoin, which counts five times

PlatEvent::GoodsCfg Coins(std::int64_t num);
PlatEvent::GoodsCfg Diamonds(std::int64_t num);
PlatEvent::GoodsCfg Timed(std::int32_t prop, std::chrono::seconds time);
PlatEvent::GoodsCfg MysticStamp();
PlatEvent::GoodsCfg Coupon(std::int32_t percent);  // more coins from the store
// A portrait or a frame for the player's profile. Without a time, it never expires.
PlatEvent::GoodsCfg Look(std::int32_t prop, std::optional<std::chrono::seconds> lasts = {});
PlatEvent::GoodsCfg Thing(std::int32_t id, std::int64_t num);
// A pack of stamps. `kind`: 0: common ones, 1: with more stars, 2: with a shiny one.
PlatEvent::GoodsCfg Stamps(std::int32_t kind, std::int32_t number);

// Multiplies goods if they are coins.
PlatEvent::GoodsCfg Times(PlatEvent::GoodsCfg goods, std::int64_t times);

// All goods of a reward.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Of(const PlatEvent::RewardInfo& reward);

// The reply to a request for a pass's rewards. The game has listed them before, and lets coins fly from there. Only
// rewards with more than coins are in the reply, and are shown once more.
PlatEvent::Rsp_CollectPassAward Collected(std::int32_t pass, PlatEvent::RewardInfo reward);

// --- Goods of a product ---
PlatEvent::Pro_GoodsInfo SoldCoins(std::int64_t num);
PlatEvent::Pro_GoodsInfo SoldDiamonds(std::int64_t num);
PlatEvent::Pro_GoodsInfo VipPointsFor(double price);

}  // namespace GoodsLists
