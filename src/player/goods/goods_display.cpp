// Decides how goods are shown: their icon, number, name and description.

#include "api/challenge.h"
#include "api/goods_ids.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "player/goods/goods_system.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

std::string Prefix(UIGoodsDataType type, std::int64_t num) {
  switch (type) {
    case UIGoodsDataType::Add:
      return "+";
    case UIGoodsDataType::Mul:
      return "x";
    case UIGoodsDataType::Sign:
      return num <= 1 ? "x" : "";
    default:
      return "";
  }
}

std::string LengthOf(std::int64_t seconds) {
  if (double(seconds) > kHourSeconds) return TextOf(RoundEven(double(seconds) / kHourSeconds, 2)) + "Hrs";
  return TextOf(RoundEven(double(seconds) / kMinuteSeconds, 2)) + "Mins";
}

bool Between(int id, int first, int last) { return id >= first && id <= last; }

}  // namespace

std::shared_ptr<LocalItemsCfg> GoodsSystem::GetLocalItemsCfg(const GoodsCfg& data) {
  const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
  std::shared_ptr<LocalItemsCfg> row;
  std::int64_t num = data.num;
  msg::Any extra;
  // `tokens`: the goods are tokens of the challenge. `moreTokens`: the goods are a boost that brings more tokens.
  bool tokens = false, moreTokens = false;
  switch (const int type = *data.type) {
    case GoodsCfgType::STAMP: {
      const auto package = msg::Parse<StampPackage>(*data.param);
      row = goods->GetLocalItemsCfg(type, package ? int(*package->type) : 0, 0);
      extra = package;
      break;
    }
    case GoodsCfgType::Prop:
    case GoodsCfgType::Buff: {
      const auto cfg = msg::Parse<PropExpireCfg>(*data.param);
      if (!cfg) return nullptr;
      row = goods->GetLocalItemsCfg(type, *cfg->propID, *cfg->subPropID);
      num = *cfg->time;
      extra = cfg;
      break;
    }
    case GoodsCfgType::ShiWu: {
      const auto info = msg::Parse<Pro_GoodsInfo>(*data.param);
      if (!info) return nullptr;
      row = goods->GetLocalItemsCfg(type, *info->id, 0);
      tokens = info->id == GoodsID::MergeProp;
      moreTokens = info->id == GoodsID::MergeProp1;
      extra = info;
      break;
    }
    case GoodsCfgType::ShopStamp:
      row = goods->GetLocalItemsCfg(type, 0, 0);
      extra = msg::Parse<MultipleStamps>(*data.param);
      break;
    case GoodsCfgType::MergeProp:
      row = goods->GetLocalItemsCfg(GoodsCfgType::ShiWu, GoodsID::MergeProp, 0);
      tokens = true;
      break;
    default: {
      const bool own = type < 0 || type == GoodsCfgType::GOLD || type == GoodsCfgType::DIAMOND;
      row = own ? goods->GetLocalItemsCfg(type, 0, 0) : goods->GetLocalItemsCfg(GoodsCfgType::ShiWu, type, 0);
      if (!row && !own) LogError("GetLocalItemsCfg1 Not Exist type:" + TextOf(type));
    }
  }
  if (!row) return nullptr;
  row->num = num;
  if (extra) row->extraMsg = extra;
  if (tokens || moreTokens)
    row->goodsName = (moreTokens ? "More " : "") + GetSystem<IBLevelSystem>()->GetTips(Define::Challenge::TokenTip);
  return row;
}

std::string GoodsSystem::CountText(const GoodsCfg& data, const LocalItemsCfg& row, const UIGoodsData& uiData) {
  const std::string prefix = Prefix(uiData.type, data.num), desc = uiData.bShowDesc ? row.desc : "";
  if (row.goodsType != GoodsCfgType::Prop) return prefix + TextOf(row.num) + desc;
  const auto cfg = row.extraMsg.as<PropExpireCfg>();
  switch (cfg ? PropId(*cfg->propID) : PropId{}) {
    case PropId::DOUBLE_EXP:
    case PropId::DOUBLE_COIN:
      return "+" + LengthOf(*cfg->time);
    case PropId::VERSATILE_STAMPS:
    case PropId::MYSTIC_STAMPS:
    case PropId::COUPON:
      return prefix + TextOf(*data.num);
    default:
      return prefix + TextOf(*data.num) + desc;
  }
}

// Returns the name of the goods' picture, and the bundle that has it.
std::pair<std::string, std::string> GoodsSystem::IconOf(const LocalItemsCfg& row, int coupon) {
  const std::string bundle = "common_sprites_async_abgoodsnew";
  const int id = row.goodsID;
  if (Between(id, GoodsID::MergeProp, GoodsID::MergeProp3))
    return {row.icon + "_" + TextOf(GetSystem<IBLevelSystem>()->GetBLevelType()), bundle + "_blevel"};
  if (id == int(PropId::COUPON)) return {TextOf(coupon), bundle + "_coupon"};
  if (row.showType == 1) return {row.icon, "common_sprites_async_abheadframe"};
  if (Between(id, GoodsID::BuidDreamBox_1, GoodsID::BuildDreamRankPoint)) return {row.icon, bundle + "_builddream"};
  if (Between(id, GoodsID::ShopGashapon_1, GoodsID::ShopGashapon_3)) return {row.icon, bundle + "_gashapon"};
  if (row.showType == 2) return {row.icon, "common_sprites_async_abhead"};
  if (row.showType == 4) return {row.icon, "common_sprites_async_abheadtheme"};
  if (row.showType == 3) {
    const auto cfg = row.extraMsg.as<PropExpireCfg>();
    return {row.icon + TextOf(cfg ? cfg->time / kDaySeconds : 0), bundle};
  }
  return {row.icon, bundle};
}

void GoodsSystem::ShowGoodsInfo(const GoodsCfg& data, const UIGoodsData& uiData,
                                const std::function<void(LocalItemsCfg& row)>& callback) {
  const auto row = GetLocalItemsCfg(data);
  if (!row) return;
  int coupon = 0;
  if (uiData.lCount) {
    if (row->goodsType != GoodsCfgType::GOLD)
      uiData.lCount->SetText(CountText(data, *row, uiData));
    else if (uiData.showCoin2M)
      Coins::TransGoldToM(*uiData.lCount, row->num, EGoldShowType::Default);
    else
      uiData.lCount->SetText(Coins::TransSymbolValue(row->num, 3));
    if (const auto cfg = row->extraMsg.as<PropExpireCfg>(); cfg && cfg->propID == int(PropId::COUPON))
      coupon = *cfg->extInt;
  }
  if (uiData.image) {
    if (Node* star = uiData.bRemoveStar ? uiData.image->node->Find("star") : nullptr) star->Destroy();
    const auto [name, bundle] = IconOf(*row, coupon);
    ReleaseManager::Instance().LoadSprite(name, uiData.image, bundle);
    uiData.image->node->scale = {uiData.imageScale, uiData.imageScale, 1};
    if (const auto package = row->extraMsg.as<StampPackage>(); package && row->goodsType == GoodsCfgType::STAMP)
      AddStampStar(*uiData.image->node, *package->star, 0);
  }
  if (uiData.lDesc) uiData.lDesc->SetText(row->desc);
  if (uiData.lName) uiData.lName->SetText(row->goodsName);
  if (callback) callback(*row);
}

Node* GoodsSystem::AddStampStar(Node& parent, int star, int type) {
  constexpr auto kBundle = "common_sprites_async_abstars";
  constexpr float kDistance = 78;
  Node* stars = parent.Find("star");
  if (!stars) stars = Node::Create("star", &parent);
  ReleaseManager& assets = ReleaseManager::Instance();
  if (type == 0) {
    stars->scale = {0.5f, 0.5f, 1};
    // Places the stars near the picture's upper right corner. This needs the pivot, which differs between pictures.
    constexpr float kCorner = 0.8f;
    const Vec2 size = parent.Size();
    stars->SetLocalPosition({size.x * (kCorner - parent.pivot.x), size.y * (kCorner - parent.pivot.y)});
    assets.LoadSprite(TextOf(star), stars->GetOrAdd<Image>(), kBundle);
    return stars;
  }
  constexpr int kMaxStars = 10;
  for (int i = 0; i < std::min(star, kMaxStars); ++i) {
    Node* image = Node::Create("img", stars);
    image->SetLocalPosition({float(i) * kDistance, 0});
    assets.LoadSprite("1", image->Add<Image>(), kBundle);
  }
  return stars;
}
