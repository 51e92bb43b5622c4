#pragma once
// Buys items in the phone's store.

#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "sdk/modules/base_module.h"

struct ItemInfo {
  std::int32_t id = 0;  // -1: the store's reply has no ID
  std::int32_t count = 0;
  float price = 0;
  std::string desc, name;
  std::optional<std::string> extra, scene_id, sceneDetail;
};

// Called with the store's reply. `success`: the player has paid. The game's server then sends what was bought.
using GetShopItemFunc = std::function<void(bool success, const ItemInfo& item)>;

struct GFW_ShopItemData : BaseModuleData {
  GetShopItemFunc getShopItemBack;  // callback of the latest purchase
};

class GFW_ShopItem : public BaseTModule<GFW_ShopItemData> {
 public:
  // Buys an item in the store. If a value is in `info` and in `itemExtraInfo`, the one in `itemExtraInfo` is used.
  void GetShopItem(const ItemInfo& info, GetShopItemFunc cb, const nlohmann::ordered_json* itemExtraInfo = nullptr);
  void Zf(std::int32_t id, std::int32_t count, const std::string& desc, const std::string& name, double price,
          const nlohmann::ordered_json* itemExtraInfo, GetShopItemFunc cb);

 private:
  void OnPlatEventZfBack(std::int32_t code, const std::string& data) override;
};
