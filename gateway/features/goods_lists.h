#pragma once
// Goods as the server's configurations list them, and as its products hold them.

#include <chrono>
#include <cmath>

#include "gateway/goods.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/stamps.msg.h"

namespace GoodsLists {

enum Props { kDoubleExp = 2, kDoubleCoin = 3 };

inline PlatEvent::GoodsCfg Coins(std::int64_t num) { return {.type = 1, .num = num}; }
inline PlatEvent::GoodsCfg Diamonds(std::int64_t num) { return {.type = 2, .num = num}; }
inline PlatEvent::GoodsCfg Timed(std::int32_t prop, std::chrono::seconds time) {
  const auto length = std::int32_t(time.count());
  return {.type = 4, .num = length, .param = msg::Serialize(PlatEvent::PropExpireCfg{.propID = prop, .time = length})};
}
inline PlatEvent::GoodsCfg Thing(std::int32_t id, std::int64_t num) {
  return {.type = 6, .num = num, .param = msg::Serialize(PlatEvent::Pro_GoodsInfo{.id = id, .type = 1, .num = num})};
}
// A pack: 0 common ones, 1 with more stars, 2 with a shiny one.
inline PlatEvent::GoodsCfg Stamps(std::int32_t kind, std::int32_t number) {
  return {.type = 3,
          .num = number,
          .param = msg::Serialize(PlatEvent::StampPackage{.source = 5, .type = kind, .star = 3, .num = number})};
}

// With so many times the coins.
inline PlatEvent::GoodsCfg Times(PlatEvent::GoodsCfg goods, std::int64_t times) {
  if (goods.type == 1) goods.num = goods.num * times;
  return goods;
}

// What lies in a reward.
inline std::vector<msg::Sub<PlatEvent::GoodsCfg>> Of(const PlatEvent::RewardInfo& reward) {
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
    all.push_back(PlatEvent::GoodsCfg{.type = 4, .num = *prop->time, .param = msg::Serialize(timed)});
  }
  return all;
}

// What the game hears of a pass that it has collected. It listed the gifts when it asked: coins alone fly from there,
// and all else is shown once more.
inline PlatEvent::Rsp_CollectPassAward Collected(std::int32_t pass, PlatEvent::RewardInfo reward) {
  PlatEvent::Rsp_CollectPassAward answer{.type = pass};
  const bool isMore = reward.gold > 0 || reward.stamp || !reward.rewardGoods.empty() || !reward.propInfo.empty();
  if (isMore) answer.rewards = std::move(reward);
  return answer;
}

// --- In a product ---
inline PlatEvent::Pro_GoodsInfo SoldCoins(std::int64_t num) { return {.id = 0, .type = 2, .num = num}; }
inline PlatEvent::Pro_GoodsInfo SoldDiamonds(std::int64_t num) { return {.id = 0, .type = 6, .num = num}; }
inline PlatEvent::Pro_GoodsInfo VipPointsFor(double price) {
  return {.id = Goods::kVipPoints, .type = 20, .num = 100 * std::llround(price)};
}

}  // namespace GoodsLists
