#pragma once

#include "api/panels/sales.h"
#include "ui/panels/layer_manager.h"

// Opens the store, when the player has too few diamonds for something.
inline void OpenDiamondShop() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); }
