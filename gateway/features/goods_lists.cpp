#include "gateway/features/goods_lists.h"

#include <cmath>

#include "api/goods_ids.h"
#include "base/time_units.h"
#include "gateway/goods.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/timed_props.msg.h"

namespace GoodsLists {

PlatEvent::GoodsCfg Coins(std::int64_t num) { return {.type = 1, .num = num}; }
PlatEvent::GoodsCfg Diamonds(std::int64_t num) { return {.type = 2, .num = num}; }
PlatEvent::GoodsCfg Timed(std::int32_t prop, std::chrono::seconds time) {
  const auto length = std::int32_t(time.count());
  return {.type = 4, .num = length, .param = msg::Serialize(PlatEvent::PropExpireCfg{.propID = prop, .time = length})};
}
static PlatEvent::GoodsCfg One(PlatEvent::PropExpireCfg prop) {
  return {.type = 4, .num = 1, .param = msg::Serialize(prop)};
}
PlatEvent::GoodsCfg MysticStamp() { return One({.propID = kMysticStamp, .time = std::int32_t(kWeekSeconds)}); }
PlatEvent::GoodsCfg Coupon(std::int32_t percent) {
  return One({.propID = kCoupon, .time = std::int32_t(kWeekSeconds), .extInt = percent});
}
PlatEvent::GoodsCfg Look(std::int32_t prop, std::optional<std::chrono::seconds> lasts) {
  return One({.propID = prop, .time = lasts ? std::int32_t(lasts->count()) : Goods::kForGood});
}
PlatEvent::GoodsCfg Thing(std::int32_t id, std::int64_t num) {
  return {.type = 6, .num = num, .param = msg::Serialize(PlatEvent::Pro_GoodsInfo{.id = id, .type = 1, .num = num})};
}
PlatEvent::GoodsCfg Stamps(std::int32_t kind, std::int32_t number) {
  return {.type = 3,
          .num = number,
          .param = msg::Serialize(PlatEvent::StampPackage{.type = kind, .star = 3, .num = number})};
}

PlatEvent::GoodsCfg Times(PlatEvent::GoodsCfg goods, std::int64_t times) {
  if (goods.type == 1) goods.num = goods.num * times;
  return goods;
}

std::vector<msg::Sub<PlatEvent::GoodsCfg>> Of(const PlatEvent::RewardInfo& reward) {
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> all;
  if (reward.coin > 0) all.push_back(Coins(reward.coin));
  if (reward.gold > 0) all.push_back(Diamonds(reward.gold));
  if (reward.stamp) all.push_back(Stamps(reward.stamp->type, reward.stamp->num));
  for (const auto& thing : reward.rewardGoods)
    all.push_back(PlatEvent::GoodsCfg{.type = 6, .num = *thing->num, .param = msg::Serialize(*thing)});
  for (const auto& prop : reward.propInfo) {
    const PlatEvent::PropExpireCfg timed{.propID = *prop->propID,
                                         .time = *prop->time,
                                         .subPropID = *prop->subPropID,
                                         .type = *prop->type,
                                         .extInt = *prop->extInt};
    const bool isBoost = timed.propID == kDoubleExp || timed.propID == kDoubleCoin;
    all.push_back(PlatEvent::GoodsCfg{.type = 4, .num = isBoost ? *prop->time : 1, .param = msg::Serialize(timed)});
  }
  return all;
}

PlatEvent::Rsp_CollectPassAward Collected(std::int32_t pass, PlatEvent::RewardInfo reward) {
  return {.type = pass, .rewards = std::move(reward)};
}

PlatEvent::Pro_GoodsInfo SoldCoins(std::int64_t num) { return {.id = 0, .type = 2, .num = num}; }
PlatEvent::Pro_GoodsInfo SoldDiamonds(std::int64_t num) { return {.id = 0, .type = 6, .num = num}; }
PlatEvent::Pro_GoodsInfo VipPointsFor(double price) {
  return {.id = Goods::kVipPoints, .type = 20, .num = 100 * std::llround(price)};
}
PlatEvent::GoodsCfg StorePointsFor(double price) {
  return Thing(Define::C_Common::GoodsID::ExchangeCoin, 10 * std::llround(price));
}

}  // namespace GoodsLists
