#pragma once
// IDs of panels that only the lobby opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILobbySliderBar);
PANEL_ID(UILobbyBonus);
PANEL_ID(UIBonusWheel);
PANEL_ID(UILobby_LaoHuJi);
PANEL_ID(UILobbyBonusEgg);
PANEL_ID(UILobbyBonusReward);
PANEL_ID(UIUserInfoRename);
PANEL_ID(UIUserInfoChoose);
PANEL_ID(UILobbyChoiceLocation);
PANEL_ID(MissionUnlockTip);
PANEL_ID(UIVersionTip);
}  // namespace Define::C_Layer::LayerID
