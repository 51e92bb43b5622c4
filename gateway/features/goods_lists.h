#pragma once
// Goods as the server's configurations list them, and as its products hold them.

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
constexpr std::int32_t kFivefold = 5;  // the kind of them that counts five times

PlatEvent::GoodsCfg Coins(std::int64_t num);
PlatEvent::GoodsCfg Diamonds(std::int64_t num);
PlatEvent::GoodsCfg Timed(std::int32_t prop, std::chrono::seconds time);
PlatEvent::GoodsCfg MysticStamp();
PlatEvent::GoodsCfg Coupon(std::int32_t percent);  // for the store
// For his profile: a portrait or a frame. Without a time it is his for good.
PlatEvent::GoodsCfg Look(std::int32_t prop, std::optional<std::chrono::seconds> lasts = {});
PlatEvent::GoodsCfg Thing(std::int32_t id, std::int64_t num);
// A pack: 0 common ones, 1 with more stars, 2 with a shiny one.
PlatEvent::GoodsCfg Stamps(std::int32_t kind, std::int32_t number);

// With so many times the coins.
PlatEvent::GoodsCfg Times(PlatEvent::GoodsCfg goods, std::int64_t times);

// What lies in a reward.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Of(const PlatEvent::RewardInfo& reward);

// What the game hears of a pass that it has collected. It listed the gifts when it asked: coins alone fly from there,
// and all else is shown once more.
PlatEvent::Rsp_CollectPassAward Collected(std::int32_t pass, PlatEvent::RewardInfo reward);

// --- In a product ---
PlatEvent::Pro_GoodsInfo SoldCoins(std::int64_t num);
PlatEvent::Pro_GoodsInfo SoldDiamonds(std::int64_t num);
PlatEvent::Pro_GoodsInfo VipPointsFor(double price);

}  // namespace GoodsLists
