#include "features/lobby/lobby_model.h"

#include "api/json.h"
#include "api/lobby_changes.h"
#include "ui/release_manager.h"

namespace {

std::map<int, ShopProduct> ById(const std::vector<ShopProduct>& products) {
  std::map<int, ShopProduct> table;
  for (const ShopProduct& product : products)
    if (!table.emplace(product.itemID, product).second)
      LogWarning("error repeat key " + std::to_string(product.itemID));
  return table;
}

}  // namespace

void LobbyModel::OnInit() {
  ReleaseManager::Instance().LoadJson("ShopConfig", {}, [this](const AssetRef<TextAsset>& text) {
    const auto info = GetUtility<IJson>()->Decode<ShopProductInfo>(text->text);
    if (!info) return;
    shopConfig_ = ById(info->ShopProduct);
    LogInfo("HandleLocalShopCfg Finish ");
    isShopConfig_ = ById(info->ISShopProduct);
    LogInfo("HandleLocalISShopCfg Finish ");
  });
}

void LobbyModel::VisibleOnScreenId(std::vector<int> playIDs) {
  visibleOnScreenId_ = std::move(playIDs);
  lastVisibleOnScreenId_ = 0;
}

void LobbyModel::LastVisibleOnScreenId(int index) {
  lastVisibleOnScreenId_ = index < int(visibleOnScreenId_.size()) ? index : 0;
}

void LobbyModel::IsShowGrowthFund(bool show) {
  if (std::exchange(isShowGrowthFund_, show) != show) SendEvent(ShowGrowthFundChangeEvent{});
}
