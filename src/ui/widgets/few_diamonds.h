#pragma once

#include "api/panels/sales.h"
#include "api/parts.h"
#include "api/sdk_system.h"
#include "api/shop.h"
#include "api/user.h"
#include "ui/panels/layer_manager.h"
#include "ui/words.h"

// For who has too few diamonds to pay that price: the store opens with its diamonds, and he reads how many he needs.
inline void SellDiamondsFor(std::int64_t price) {
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.isShowDiamond = true});
  const std::int64_t missing = price - Model<IUserModel>()->Diamond();
  System<ISDKSystem>()->ShowToast("You need " + Words::Count(missing, "more diamond") + ".");
}
