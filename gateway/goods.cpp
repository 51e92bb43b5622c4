#include "gateway/goods.h"

#include "base/numbers.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "protocol/payloads.h"

using namespace PlatEvent;

namespace {

constexpr MessageId kProps{vexosdk::CMD_ID_PRIVATE, GET_ALL_PROP_INFO};
constexpr MessageId kPlatInfo{vexosdk::CMD_ID_PRIVATE, GET_PLAT_INFO};
enum How { kAll = 0, kChanged = 1 };

PropInfo Entry(const NormalProp& prop) {
  return {.propType = int(ServerPropType::Normal), .data = msg::Serialize(prop)};
}
PropInfo Entry(const ExpireProp& prop) {
  return {.propType = int(ServerPropType::Expire), .data = msg::Serialize(prop)};
}

}  // namespace

Goods::Goods(Gateway& gateway, Players& players) : gateway_(gateway), players_(players) {
  On<Req_PropInfo>(kProps, [this](GatewayClient& client, const Req_PropInfo&) {
    if (const Player* const player = players_.Of(client)) client.Send(kProps, *Load(*player));
  });
  gateway.additions.emplace(kPlatInfo, [this](const GatewayClient& client) -> std::string {
    const Player* const player = players_.Of(client);
    if (!player) return "";
    Rsp_GetPlatInfo told;
    told.info = UserCommonInfo();
    told.info->userPropInfo = Load(*player)->prop;
    return msg::Serialize(told);
  });
}

// Returns the player's latest connection. Older connections may have broken without notice.
GatewayClient* Goods::ClientOf(const Player& player) {
  GatewayClient* latest = nullptr;
  for (const auto& client : gateway_.Clients())
    if (players_.Of(*client) == &player) latest = client.get();
  return latest;
}

// --- The player's goods ---

// All props of the player that haven't expired.
msg::Sub<Rsp_PropInfo> Goods::Load(const Player& player) {
  const auto all = props_.Of(player);
  all->type = kAll;
  std::erase_if(all->prop, [now = Now()](const auto& entry) {
    const auto timed = ReadProp(*entry).template as<ExpireProp>();
    return timed && timed->expireTime != kForGood && timed->expireTime <= now;
  });
  return all;
}
void Goods::Tell(const Player& player, Props changed) {
  if (GatewayClient* const client = ClientOf(player))
    client->Send(kProps, Rsp_PropInfo{.type = kChanged, .prop = std::move(changed)});
}

int Goods::Count(const Player& player, int propID) {
  const auto all = Load(player);
  for (const auto& entry : all->prop)
    if (const auto prop = ReadProp(*entry).as<NormalProp>(); prop && prop->propID == propID) return prop->totalNum;
  return 0;
}

std::vector<msg::Sub<ExpireProp>> Goods::Timed(const Player& player, int propID) {
  std::vector<msg::Sub<ExpireProp>> props;
  const auto all = Load(player);
  for (const auto& entry : all->prop)
    if (const auto prop = ReadProp(*entry).as<ExpireProp>(); prop && prop->propID == propID) props.push_back(prop);
  return props;
}

void Goods::Add(const Player& player, int propID, int count) {
  const int total = std::max(0, Count(player, propID) + count);
  const auto all = Load(player);
  std::erase_if(all->prop, [propID](const auto& entry) {
    const auto prop = ReadProp(*entry).template as<NormalProp>();
    return prop && prop->propID == propID;
  });
  const NormalProp now{.propID = propID, .totalNum = total, .incrNum = count};
  all->prop.push_back(Entry(now));
  props_.Keep(player, *all);
  Tell(player, {Entry(now)});
  if (count < 0)
    for (const auto& hear : onUsed) hear(player, propID, -count);
}

void Goods::Use(const Player& player, const ExpireProp& prop) {
  const auto all = Load(player);
  std::erase_if(all->prop, [&prop](const auto& entry) {
    const auto known = ReadProp(*entry).template as<ExpireProp>();
    return known && known->propID == prop.propID && known->subPropID == prop.subPropID;
  });
  props_.Keep(player, *all);
  Tell(player, {Entry(ExpireProp{.propID = *prop.propID,
                                 .subPropID = *prop.subPropID,
                                 .expireTime = *prop.expireTime,
                                 .totalNum = 0,
                                 .incrNum = -1})});
}

// Adds a prop that expires. If the player already has the same prop, that prop lasts longer instead. Only coupons and
// magic stamps are always added separately.
void Goods::AddTimed(const Player& player, PropExpireInfo& prop) {
  constexpr int kSingle[] = {1, 6, 7, 8};
  const auto same = Timed(player, prop.propID);
  const bool isSingle = std::ranges::count(kSingle, *prop.propID) > 0;
  std::int64_t begins = Now();
  if (isSingle && prop.subPropID == 0) {
    for (const auto& other : same) prop.subPropID = std::max(*prop.subPropID, *other->subPropID);
    prop.subPropID += 1;
  }
  for (const auto& other : same)
    if (other->subPropID == prop.subPropID) begins = other->expireTime;
  const bool isForGood = prop.time == kForGood || begins == kForGood;
  prop.expireTime = isForGood ? kForGood : std::int32_t(begins + prop.time);
  const ExpireProp now{.propID = *prop.propID,
                       .subPropID = *prop.subPropID,
                       .expireTime = *prop.expireTime,
                       .totalNum = 1,
                       .incrNum = 1,
                       .type = *prop.type,
                       .extInt = *prop.extInt};
  const auto all = Load(player);
  std::erase_if(all->prop, [&](const auto& entry) {
    const auto known = ReadProp(*entry).template as<ExpireProp>();
    return known && known->propID == now.propID && known->subPropID == now.subPropID;
  });
  all->prop.push_back(Entry(now));
  props_.Keep(player, *all);
  Tell(player, {Entry(now)});
}

// --- A reward ---

void Goods::Give(Player& player, RewardInfo& reward, Players::BalanceReason coins) {
  GatewayClient* const client = ClientOf(player);
  // Diamonds come first: their message also contains the balance, which must not include the new coins yet.
  if (reward.gold != 0) {
    player.diamonds += reward.gold;
    players_.Keep(player);
    if (client) players_.TellAll(*client);
  }
  if (reward.coin != 0) {
    player.coins = BoundedAdd(player.coins, reward.coin);
    players_.Keep(player);
    if (client) players_.TellBalance(*client, reward.coin, player.coins, coins);
  }
  for (const auto& goods : reward.rewardGoods) {
    if (goods->id == kVipPoints && addVipPoints)
      addVipPoints(player, goods->num);
    else if (goods->id > 0 && goods->id != kVipPoints)
      Add(player, goods->id, int(*goods->num));
  }
  for (const auto& prop : reward.propInfo) AddTimed(player, *prop);
  if (reward.stamp && openStamps) openStamps(player, *reward.stamp);
}
