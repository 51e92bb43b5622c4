#pragma once
// Creates goods: for configurations and rewards, and for the store's products.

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
// A variant of kDoubleExp and kDoubleCoin, which multiplies by five instead of two.
constexpr std::int32_t kFivefold = 5;

PlatEvent::GoodsCfg Coins(std::int64_t num);
PlatEvent::GoodsCfg Diamonds(std::int64_t num);
PlatEvent::GoodsCfg Timed(std::int32_t prop, std::chrono::seconds time);
PlatEvent::GoodsCfg MysticStamp();
PlatEvent::GoodsCfg Coupon(std::int32_t percent);  // a coupon that adds `percent` to the coins of a purchase
// A portrait or a frame for the player's profile. `lasts`: how long the player can use it; none: forever.
PlatEvent::GoodsCfg Look(std::int32_t prop, std::optional<std::chrono::seconds> lasts = {});
PlatEvent::GoodsCfg Thing(std::int32_t id, std::int64_t num);
// A pack of stamps. `kind` 0: common stamps; 1: stamps with more stars; 2: includes a shiny stamp.
PlatEvent::GoodsCfg Stamps(std::int32_t kind, std::int32_t number);

// Multiplies the amount if the goods are coins. Other goods stay as they are.
PlatEvent::GoodsCfg Times(PlatEvent::GoodsCfg goods, std::int64_t times);

// Returns everything in a reward as a list of goods.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Of(const PlatEvent::RewardInfo& reward);

// Returns the reply to a request for a pass's rewards.
PlatEvent::Rsp_CollectPassAward Collected(std::int32_t pass, PlatEvent::RewardInfo reward);

// --- What a product of the store contains ---
PlatEvent::Pro_GoodsInfo SoldCoins(std::int64_t num);
PlatEvent::Pro_GoodsInfo SoldDiamonds(std::int64_t num);
PlatEvent::Pro_GoodsInfo VipPointsFor(double price);
PlatEvent::GoodsCfg StorePointsFor(double price);  // points for the exchange in the store

}  // namespace GoodsLists
