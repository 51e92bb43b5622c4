#include "app/notify/notify_system.h"

#include "api/goods_ids.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "engine/log.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

constexpr int kStampBook = 6;  // ID of the stamp album in the server's list of features (`roadCfg`)
// This number tells the stamp panel that new stamps come from the star house or from a reward.
constexpr int kFromStarHouse = 5;
constexpr int kStampKinds[] = {GoodsID::NormalStamp, GoodsID::GoldStamp, GoodsID::RainbowStamp};

std::vector<UIAwardItemData> PlainItems(const RewardInfo& info) {
  std::vector<UIAwardItemData> items;
  if (info.coin > 0) items.push_back({.num = *info.coin, .type = int(GoodsInfoType::Gold)});
  if (info.gold > 0) items.push_back({.num = *info.gold, .type = int(GoodsInfoType::Diamond)});
  // Shows only these kinds of goods. Other kinds need a newer version of the game.
  constexpr int kKinds[] = {int(GoodsInfoType::Prop),  int(GoodsInfoType::Gold), int(GoodsInfoType::Diamond),
                            int(GoodsInfoType::ShiWu), GoodsCfgType::Energy,     GoodsCfgType::Fast,
                            GoodsCfgType::AutoSpin};
  for (const auto& goods : info.rewardGoods)
    if (std::ranges::count(kKinds, *goods->type) > 0)
      items.push_back({.goodsID = *goods->id, .num = *goods->num, .type = *goods->type});
  return items;
}

// Adds the entries of `from` to `into`. `add` changes an entry with the same `key`; `make` creates a new one.
template <class T, class Key, class Make, class Add>
void Merge(std::vector<msg::Sub<T>>& into, const std::vector<msg::Sub<T>>& from, Key key, Make make, Add add) {
  for (const auto& entry : from) {
    const auto known = std::ranges::find_if(into, [&](const auto& other) { return key(*other) == key(*entry); });
    if (known == into.end())
      into.push_back(make(*entry));
    else
      add(**known, *entry);
  }
}

}  // namespace

void NotifySystem::OnInit() {
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::UnseenRewards, *this, [this] { UnseenRewards::TellAll(*this); });
}

msg::Sub<GoodsCfg> NotifySystem::TransGoodsInfoToGoodsCfg(const Pro_GoodsInfo& goods) {
  switch (GoodsInfoType(*goods.type)) {
    case GoodsInfoType::Prop:
    case GoodsInfoType::ShiWu:
      return GoodsCfg{.type = GoodsCfgType::ShiWu, .num = *goods.num, .param = msg::Serialize(goods)};
    case GoodsInfoType::Gold:
      return GoodsCfg{.type = GoodsCfgType::GOLD, .num = *goods.num};
    case GoodsInfoType::Diamond:
      return GoodsCfg{.type = GoodsCfgType::DIAMOND, .num = *goods.num};
    default:
      return GoodsCfg{.type = *goods.type, .num = *goods.num};
  }
}

auto NotifySystem::TransGoodsInfoToGoodsCfgEx(const RewardInfo& info) -> GoodsCfgs {
  GoodsCfgs goods;
  if (info.coin > 0) goods.push_back(GoodsCfg{.type = GoodsCfgType::GOLD, .num = *info.coin});
  if (info.gold > 0) goods.push_back(GoodsCfg{.type = GoodsCfgType::DIAMOND, .num = *info.gold});
  for (const auto& entry : info.rewardGoods)
    goods.push_back(GoodsCfg{.type = GoodsCfgType::ShiWu, .num = *entry->num, .param = msg::Serialize(*entry)});
  if (info.stamp)
    for (const StampCount& count : CountStamps(*info.stamp))
      goods.push_back(GoodsCfg{.type = GoodsCfgType::STAMP, .num = count.num, .param = msg::Serialize(*info.stamp)});
  for (const auto& prop : info.propInfo) {
    const PropExpireCfg cfg{.propID = *prop->propID,
                            .time = *prop->time,
                            .subPropID = *prop->subPropID,
                            .type = *prop->type,
                            .extInt = *prop->extInt};
    goods.push_back(GoodsCfg{.type = GoodsCfgType::Prop, .num = *prop->time, .param = msg::Serialize(cfg)});
  }
  return goods;
}

void NotifySystem::MergeSameStampPack(GoodsCfgs& goodsCfgs) {
  const auto pack = [](const msg::Sub<GoodsCfg>& goods) {
    return goods->type == GoodsCfgType::STAMP ? msg::Parse<StampPackage>(*goods->param) : nullptr;
  };
  for (std::size_t i = 0; i < goodsCfgs.size(); ++i) {
    const auto first = pack(goodsCfgs[i]);
    if (!first) continue;
    const auto same = std::remove_if(goodsCfgs.begin() + i + 1, goodsCfgs.end(), [&](const auto& other) {
      const auto package = pack(other);
      return package && package->star == first->star && package->type == first->type;
    });
    goodsCfgs[i]->num = 1 + (goodsCfgs.end() - same);
    goodsCfgs.erase(same, goodsCfgs.end());
  }
}

auto NotifySystem::MergeAward(Reward info, const GoodsInfos& goodsInfos) -> Reward {
  if (!info) info = RewardInfo();
  info->rewardGoods.insert(info->rewardGoods.end(), goodsInfos.begin(), goodsInfos.end());
  return info;
}

auto NotifySystem::MergeReward(const Reward& info1, const Reward& info2) -> Reward {
  if (!info1) return info2;
  if (!info2) return info1;
  RewardInfo merged;
  // Adds unsigned numbers, because the overflow of signed ones is undefined. Sums that are too large wrap around.
  merged.coin = std::int64_t(std::uint64_t(*info1->coin) + std::uint64_t(*info2->coin));
  merged.gold = std::int32_t(std::uint32_t(*info1->gold) + std::uint32_t(*info2->gold));
  merged.stamp = IStampSystem::Joined({info1->stamp, info2->stamp});
  for (const auto& info : {info1, info2}) {
    Merge(
        merged.rewardGoods, info->rewardGoods, [](const auto& goods) { return *goods.id; },
        [](const auto& goods) { return Pro_GoodsInfo{.id = *goods.id, .type = *goods.type, .num = *goods.num}; },
        [](auto& known, const auto& goods) { known.num += *goods.num; });
    Merge(
        merged.propInfo, info->propInfo, [](const auto& prop) { return *prop.propID; },
        [](const auto& prop) {
          return PropExpireInfo{.propID = *prop.propID,
                                .subPropID = *prop.subPropID,
                                .time = *prop.time,
                                .type = *prop.type,
                                .extInt = *prop.extInt};
        },
        [](auto& known, const auto& prop) {
          known.time += *prop.time;
          known.extInt += *prop.extInt;
        });
  }
  return merged;
}

auto NotifySystem::CountStamps(const StampPackage& package) -> std::vector<StampCount> {
  std::vector<StampCount> counts;
  if (package.stampList.empty()) return counts;
  const int season = package.stampList.front()->season;
  for (int type = 0; type < int(std::size(kStampKinds)); ++type) {
    const int num = GetSystem<IStampSystem>()->CheckTypeStampNum(package.stampList, season, type);
    if (num > 0) counts.push_back({kStampKinds[type], num});
  }
  return counts;
}

bool NotifySystem::StampsAreOpen() {
  const Ref<IPlatConfig> config = GetModel<IPlatConfig>();
  const auto cfg = config->PlatCfg();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!cfg || !user) return false;
  const auto row = std::ranges::find_if(cfg->roadCfg, [](const auto& road) { return road->pluginID == kStampBook; });
  return row != cfg->roadCfg.end() &&
         std::max(*user->level, GetModel<ILevelModel>()->PerformLevel()) >= *(*row)->needLv;
}

void NotifySystem::AddStampItems(const RewardInfo& info, std::vector<UIAwardItemData>& items) {
  if (!info.stamp) return;
  GetSystem<IMissionSystem>()->ParseRspNormalTask();
  for (const StampCount& count : CountStamps(*info.stamp))
    items.push_back({.goodsID = count.goodsID, .num = count.num, .type = int(GoodsInfoType::ShiWu)});
}

void NotifySystem::AddPropItems(const RewardInfo& info, std::vector<UIAwardItemData>& items) {
  constexpr int kCoupon = int(PropId::COUPON);
  for (const auto& prop : info.propInfo) {
    const bool coupon = prop->propID == kCoupon;
    // Several coupons become one entry with their number, even if their percentages differ. Several boosts become one
    // entry with their total time.
    const bool isBoost = prop->propID == int(PropId::DOUBLE_EXP) || prop->propID == int(PropId::DOUBLE_COIN);
    const auto known = std::ranges::find_if(items, [&](const UIAwardItemData& item) {
      return item.goodsID == prop->propID && (coupon || item.subPropID == prop->subPropID);
    });
    if ((coupon || isBoost) && known != items.end()) {
      known->num += coupon ? 1 : std::int64_t(*prop->time);
      continue;
    }
    items.push_back({.goodsID = *prop->propID,
                     .num = coupon ? 1 : *prop->time,
                     .type = int(GoodsInfoType::Prop),
                     .subPropID = *prop->subPropID,
                     .subType = *prop->type,
                     .extInt = *prop->extInt});
  }
}

std::vector<UIAwardItemData> NotifySystem::GetAwardByRewardData(const Reward& info) {
  if (!info) return {};
  auto items = PlainItems(*info);
  AddStampItems(*info, items);
  AddPropItems(*info, items);
  return items;
}

void NotifySystem::GetAwardByReward(const Reward& info, Closed callback, bool needSaveStamp) {
  if (!info) return;
  // The reward waits while a machine is loading, which would close its page before the player has seen it.
  if (LayerManager::IsShown("UILoadingTable")) {
    UnseenRewards::Show("", info, *this).Detach();
    if (callback) callback();
    return;
  }
  const bool onlyStamps = info->stamp && PlainItems(*info).empty() && StampsAreOpen();
  auto items = GetAwardByRewardData(info);
  if (needSaveStamp) UpdateUserCache(info);
  LogInfo("奖励信息" + msg::ToText(*info));
  if (onlyStamps) return ShowStampCollectAwardEx(info->stamp, std::move(callback), kFromStarHouse);
  ShowNormalAwardGet(std::move(items),
                     [self = Ref<NotifySystem>(this), stamps = info->stamp, callback = std::move(callback),
                      markSeen = UnseenRewards::KeepBehindOpenReward(info)] {
                       markSeen();
                       self->ShowStampCollectAwardEx(stamps, callback, kFromStarHouse);
                     });
}

void NotifySystem::ShowNormalAwardGet(std::vector<UIAwardItemData> allAward, Closed callback) {
  if (!allAward.empty()) {
    UIAwardData data;
    data.allAwardMsg = std::move(allAward);
    data.closeBack = std::move(callback);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIAward, std::move(data));
  } else if (callback) {
    callback();
  }
}

void NotifySystem::ShowNormalAwardGet(const GoodsInfos& goodsInfos, Closed callback) {
  std::vector<UIAwardItemData> items;
  for (const auto& goods : goodsInfos)
    items.push_back({.goodsID = *goods->id, .num = *goods->num, .type = *goods->type});
  ShowNormalAwardGet(std::move(items), std::move(callback));
}

void NotifySystem::ShowStampCollectAward(const Reward& info, Closed callback, int sourceType) {
  ShowStampCollectAwardEx(info ? info->stamp : nullptr, std::move(callback), sourceType);
}

void NotifySystem::ShowStampCollectAwardEx(const msg::Sub<StampPackage>& info, Closed callback, int sourceType) {
  const bool canShow = info && FindPanelClass(Define::C_Layer::LayerID::UIStampCollectAward);
  if (canShow && !GetModel<IQHModel>()->GetShowTS() && StampsAreOpen() &&
      !GetModel<IShopModel>()->NotifyGachaChange()) {
    UIStampCollectAwardData data;
    data.stampPackage = info;
    data.stampSource = sourceType;
    data.callback = std::move(callback);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampCollectAward, std::move(data));
  } else if (callback) {
    callback();
  }
}

void NotifySystem::UpdateUserCache(const Reward& info) {
  LogInfo("UpdateUserCache :" + msg::ToText(*info));
  if (info->stamp) SendEvent<UpdateStampEvent>();
  for (const auto& prop : info->propInfo)
    if (prop->propID == int(PropId::VERSATILE_STAMPS) || prop->propID == int(PropId::MYSTIC_STAMPS))
      GetSystem<IStampSystem>()->AddMagiStamp(prop);
  SendEvent<UpdateDoubleEvent>();
  AddRewardGoodsInfo(info->rewardGoods);
  SendEvent(NotiffyUpdateRewardInfo{info});
}

void NotifySystem::AddRewardGoodsInfo(const GoodsInfos& rewardGoods) {
  for (const auto& goods : rewardGoods) {
    if (goods->id == GoodsID::DoubleSpin) SendEvent<IslandDoubleSpinUpdate>();
  }
}
