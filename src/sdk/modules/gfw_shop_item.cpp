#include "sdk/modules/gfw_shop_item.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "base/numbers.h"
#include "base/secrets.h"
#include "base/util.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;
using SDK::Util;

namespace {

ordered_json TextOrNull(const std::optional<std::string>& text) { return text ? ordered_json(*text) : ordered_json(); }

// The price as a double, without the float's rounding error: 4.99 instead of 4.989999771118164.
double AsWritten(float price) { return NumberOr<double>(TextOf(price)); }

ItemInfo ReadItem(const std::string& answer) {
  const ordered_json item = ForeignJson(answer);
  const auto text = [&](const char* key) { return Util::JsonData(item, key, ""); };
  return {.id = NumberOr<std::int32_t>(text("goodsid"), -1),
          .count = NumberOr<std::int32_t>(text("goodscount")),
          .price = NumberOr<float>(text("price")),
          .desc = text("goodsdesc"),
          .name = text("goodsname"),
          .extra = text("extra"),
          .scene_id = text("scene_id"),
          .sceneDetail = text("sceneDetail")};
}

}  // namespace

void GFW_ShopItem::GetShopItem(const ItemInfo& info, GetShopItemFunc cb, const ordered_json* itemExtraInfo) {
  DataModel().getShopItemBack = std::move(cb);
  ordered_json order = itemExtraInfo ? *itemExtraInfo : ordered_json::object();
  order.emplace("price", AsWritten(info.price));
  order.emplace("goodscount", info.count);
  order.emplace("goodsdesc", info.desc);
  order.emplace("goodsname", info.name);
  order.emplace("goodsid", info.id);
  order.emplace("extra", TextOrNull(info.extra));
  order.emplace("scene_id", TextOrNull(info.scene_id));
  order.emplace("sceneDetail", TextOrNull(info.sceneDetail));
  const std::string text = order.dump();
  Log->Log("[SDK]:[ShopItem] -> get shopitem info = " + MaskSecrets(text));
  GameSDK::GamePlat().Pay(text);
}

void GFW_ShopItem::Zf(std::int32_t id, std::int32_t count, const std::string& desc, const std::string& name,
                      double price, const ordered_json* itemExtraInfo, GetShopItemFunc cb) {
  GetShopItem({.id = id, .count = count, .price = float(price), .desc = desc, .name = name}, std::move(cb),
              itemExtraInfo);
}

void GFW_ShopItem::OnPlatEventZfBack(std::int32_t code, const std::string& data) {
  const GetShopItemFunc call = DataModel().getShopItemBack;
  const bool paid = code == 1;
  if (call) call(paid, paid ? ReadItem(data) : ItemInfo{.id = -1});
}
