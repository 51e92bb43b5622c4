#pragma once

#include "api/panels/sales.h"
#include "ui/panels/layer_manager.h"

// Opens the store, for a player with too few diamonds to pay a price.
inline void OpenDiamondShop() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); }
