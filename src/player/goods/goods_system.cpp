#include "player/goods/goods_system.h"

#include "api/active.h"
#include "api/goods_ids.h"
#include "api/product_model.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "base/texts.h"
#include "engine/log.h"
#include "player/goods/goods_model.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/payloads.h"
#include "startup/sdk/sdk_parts.h"
#include "ui/delay_manager.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

// Returns the player's entry for the same prop as `changed`. If there is none, appends `changed` to the list and
// returns null.
template <class T, class Same>
msg::Sub<T> FindOrAdd(std::vector<msg::Sub<T>>& list, const msg::Sub<T>& changed, Same same) {
  const auto found = std::ranges::find_if(list, [&](const auto& known) { return same(*known, *changed); });
  if (found != list.end()) return *found;
  list.push_back(changed);
  return {};
}

template <class... Values>
void LogUpdate(std::string_view kind, std::string_view format, const Values&... values) {
  LogInfo("ParseChangePropInfo Update" + std::string(kind) + ": " + FormatText(format, values...));
}

}  // namespace

void GoodsSystem::UpdateAllPropInfo(int type, const std::vector<msg::Sub<PropInfo>>& prop) {
  if (type == 0) ParseInitPropInfo(prop);
  if (type == 1) ParseChangePropInfo(prop);
}

void GoodsSystem::ParseInitPropInfo(const std::vector<msg::Sub<PropInfo>>& prop) {
  GoodsModel& goods = GoodsModel::Instance();
  for (const auto& old : goods.ExpirePropList())
    GetModel<IProductModel>()->RemovePropExpireInfo(old->propID, old->subPropID);
  goods.StampPropList().clear();
  goods.NormalPropList().clear();
  goods.ExpirePropList().clear();
  goods.IsLandStampPropList().clear();
  for (const auto& entry : prop) {
    const msg::Any held = ReadProp(*entry);
    if (auto stamp = held.as<StampProp>()) {
      goods.StampPropList().push_back(stamp);
    } else if (auto normal = held.as<NormalProp>()) {
      LogInfo("Normal:" + msg::ToText(*normal));
      goods.NormalPropList().push_back(normal);
    } else if (auto expiring = held.as<ExpireProp>()) {
      LogInfo("Expire:" + msg::ToText(*expiring));
      goods.ExpirePropList().push_back(expiring);
    } else if (auto island = held.as<IslandStampProp>()) {
      goods.IsLandStampPropList().push_back(island);
    }
  }
  GetModel<IProductModel>()->AddPropExpireInfos(goods.ExpirePropList());
  GetSystem<ILoungeSystem>()->InitLoungePass(true);
  DelayManager::WaitNextFrame([shop = GetSystem<IShopSystem>()] { shop->CheckGetMaxCoupon(); });
  LogInfo("stampList:" + TextOf(int(goods.StampPropList().size())));
  LogInfo("normalList:" + TextOf(int(goods.NormalPropList().size())));
  LogInfo("expireList:" + TextOf(int(goods.ExpirePropList().size())));
  LogInfo("isLandStampList:" + TextOf(int(goods.IsLandStampPropList().size())));
}

void GoodsSystem::ParseChangePropInfo(const std::vector<msg::Sub<PropInfo>>& prop) {
  for (const auto& entry : prop) {
    const msg::Any held = ReadProp(*entry);
    if (auto stamp = held.as<StampProp>()) UpdateStamp(stamp);
    if (auto normal = held.as<NormalProp>()) UpdateNormal(normal);
    if (auto expiring = held.as<ExpireProp>()) UpdateExpiring(expiring);
    if (auto island = held.as<IslandStampProp>()) UpdateIslandStamp(island);
  }
}

void GoodsSystem::UpdateStamp(msg::Sub<StampProp> stamp) {
  int before = 0;
  if (auto known = FindOrAdd(GoodsModel::Instance().StampPropList(), stamp, [](const auto& a, const auto& b) {
        return a.stampSeason == b.stampSeason && a.stampID == b.stampID;
      })) {
    before = known->totalNum;
    known->totalNum = *stamp->totalNum;
    known->arrPos = *stamp->arrPos;
  }
  if (stamp->totalNum > before) GetSystem<IStampSystem>()->TakeCopies(*stamp, before);
  LogUpdate("StampPropList", "stampSeason: {0},stampID: {1}, before: {2}, after: {3}, inc: {4}", *stamp->stampSeason,
            *stamp->stampID, before, *stamp->totalNum, *stamp->incrNum);
}

void GoodsSystem::UpdateNormal(msg::Sub<NormalProp> prop) {
  int before = 0;
  if (auto known = FindOrAdd(GoodsModel::Instance().NormalPropList(), prop,
                             [](const auto& a, const auto& b) { return a.propID == b.propID; })) {
    before = known->totalNum;
    known->totalNum = *prop->totalNum;
  }
  LogUpdate("NormalPropList", "propID {0}, before: {1}, after: {2}, inc: {3}", *prop->propID, before, *prop->totalNum,
            *prop->incrNum);
}

void GoodsSystem::UpdateExpiring(msg::Sub<ExpireProp> prop) {
  GoodsModel& goods = GoodsModel::Instance();
  int before = 0;
  if (auto known = FindOrAdd(goods.ExpirePropList(), prop, [](const auto& a, const auto& b) {
        return a.propID == b.propID && a.subPropID == b.subPropID;
      })) {
    before = known->totalNum;
    known->totalNum = *prop->totalNum;
    known->expireTime = *prop->expireTime;
    if (prop->totalNum == 0 && prop->incrNum < 0) {
      goods.RemoveExpireProp(prop->propID, prop->subPropID);
      GetModel<IProductModel>()->RemovePropExpireInfo(prop->propID, prop->subPropID);
    }
  }
  GetModel<IProductModel>()->AddPropExpireInfos(goods.ExpirePropList());
  GetSystem<ILoungeSystem>()->InitLoungePass(false);
  if (prop->propID == int(PropId::COUPON)) GetSystem<IShopSystem>()->CheckGetMaxCoupon();
  LogUpdate("ExpirePropList", "propID {0},subPropID: {1}, before: {2}, after: {3}, inc: {4}", *prop->propID,
            *prop->subPropID, before, *prop->totalNum, *prop->incrNum);
}

void GoodsSystem::UpdateIslandStamp(msg::Sub<IslandStampProp> stamp) {
  int before = 0;
  if (auto known = FindOrAdd(GoodsModel::Instance().IsLandStampPropList(), stamp,
                             [](const auto& a, const auto& b) { return a.stampID == b.stampID; })) {
    before = known->totalNum;
    known->totalNum = *stamp->totalNum;
  }
  LogUpdate("IslandStampPropList", "stampID {0}, before: {1}, after: {2}, inc: {3}", *stamp->stampID, before,
            *stamp->totalNum, *stamp->incrNum);
}

msg::Sub<PropExpireCfg> GoodsSystem::PropExpireInfoToPropExpireCfg(const PropExpireInfo& info) {
  return PropExpireCfg{.propID = *info.propID, .time = *info.time, .subPropID = *info.subPropID, .type = *info.type};
}
msg::Sub<PropExpireInfo> GoodsSystem::PropExpireCfgToPropExpireInfo(const PropExpireCfg& cfg) {
  return PropExpireInfo{.propID = *cfg.propID, .subPropID = *cfg.subPropID, .time = *cfg.time, .type = *cfg.type};
}

std::vector<msg::Sub<ExpireProp>> GoodsSystem::GetExpirePropList(int propID, bool bCheckTime) {
  auto props = GoodsModel::Instance().GetUserExpirePropList(propID);
  if (bCheckTime)
    std::erase_if(props, [now = sdkParts.serverTime()](const auto& prop) { return *prop->expireTime <= now; });
  return props;
}
