#include "features/shop/goods_names.h"

#include "api/goods_ids.h"
#include "base/texts.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/words.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

constexpr std::pair<PropId, std::string_view> kProps[] = {{PropId::VERSATILE_STAMPS, "Magic Stamp"},
                                                          {PropId::DOUBLE_EXP, "Double Exp"},
                                                          {PropId::DOUBLE_COIN, "Double Coin"},
                                                          {PropId::MYSTIC_STAMPS, "Mystic Stamp"}};

std::string NameOfPack(const StampPackage& pack) {
  constexpr int kCommon = 0, kRoyal = 1, kDream = 2;
  if (pack.type == kDream) return "Random Dream\nStamp Pack";
  if (pack.type == kRoyal) return "Random Royal\nStamp Pack";
  return pack.type == kCommon ? std::to_string(*pack.star) + "-Star Common\nStamp Pack" : "Stamp Pack";
}

}  // namespace

std::string NameOfGoods(const GoodsCfg& goods, const LocalItemsCfg& row) {
  if (goods.type == GoodsCfgType::Lottery) return std::to_string(*goods.num) + " LOTTERY";
  if (const auto pack = row.extraMsg.as<StampPackage>()) return NameOfPack(*pack);
  if (const auto stamps = row.extraMsg.as<MultipleStamps>()) return Words::Count(*stamps->stampNum, "STAMP");
  if (const auto prop = row.extraMsg.as<PropExpireCfg>(); prop && goods.type == GoodsCfgType::Prop) {
    const auto* const known =
        std::ranges::find(kProps, PropId(*prop->propID), [](const auto& each) { return each.first; });
    if (known != std::end(kProps)) return std::string(known->second);
  }
  return row.goodsName;
}

std::string AmountOfGoods(const GoodsCfg& goods, std::int64_t most) {
  constexpr int kDigits = 3;
  const auto amount = [&](std::int64_t num) {
    return goods.type == GoodsCfgType::GOLD
               ? Coins::TransGoldValue(num, kDigits)
               : Coins::TransGoldByType(std::to_string(num), EGoldShowType::NotScale_1, kDigits);
  };
  if (goods.type == GoodsCfgType::GOLD || goods.type == GoodsCfgType::DIAMOND)
    return most > goods.num ? amount(goods.num) + "-" + amount(most) : amount(goods.num);
  if (goods.type == GoodsCfgType::Prop) {
    const auto prop = msg::Parse<PropExpireCfg>(*goods.param);
    return prop ? Words::DurationText(std::chrono::seconds(*prop->time)) : "";
  }
  if (goods.type == GoodsCfgType::ShopStamp) {
    const auto stamps = msg::Parse<MultipleStamps>(*goods.param);
    return stamps ? FormatText("Min {0} of {1} stars", *stamps->minNum, *stamps->star) : "";
  }
  if (goods.type == GoodsCfgType::STAMP) {
    const auto pack = msg::Parse<StampPackage>(*goods.param);
    return pack && pack->num > 1 ? FormatText("{0} stamps", *pack->num) : "1 stamp";
  }
  // Lottery tickets are shown as "+20" and not as "x20", because their name begins with a number.
  return (goods.type == GoodsCfgType::Lottery ? "+" : "x") + amount(goods.num);
}
