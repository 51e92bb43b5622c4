#pragma once

#include "api/panels/sales.h"
#include "ui/panels/layer_manager.h"

// For who has too few of them to pay a price.
inline void SellDiamonds() {
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop);
}
