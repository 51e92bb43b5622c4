#pragma once
// IDs of general panels: login, loading, awards, settings.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILobby);
PANEL_ID(UILogin);
PANEL_ID(UILoginService);
PANEL_ID(UISet);
PANEL_ID(UIRateUS);
PANEL_ID(UIRateStar);
PANEL_ID(UILoginBind);
PANEL_ID(UIEmail);
PANEL_ID(UILobbyUserInfo);
PANEL_ID(UIToast);
PANEL_ID(UIAward);
PANEL_ID(UITip);
PANEL_ID(UILoading);
PANEL_ID(UILoadingTable);
PANEL_ID(UILoadingFeatureTable);
PANEL_ID(UINetCut);
PANEL_ID(UINetTip);
PANEL_ID(UIAwardPropExprie);
PANEL_ID(UITestPanel);
PANEL_ID(UIAwardSingle);
PANEL_ID(UIForceXZTip);
}  // namespace Define::C_Layer::LayerID
