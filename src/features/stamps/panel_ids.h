#pragma once
// Panels that only the stamps' own pages open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIStampRules);
PANEL_ID(UIStamp);
PANEL_ID(UIStampGuide1);
PANEL_ID(UIStampGuide2);
PANEL_ID(UIStampGuide3);
PANEL_ID(UIStampAlbum);
PANEL_ID(UIStampItem);
PANEL_ID(UIStampShop);
PANEL_ID(UIStampCollectDialog);
PANEL_ID(UIStampExChangeDialog);
PANEL_ID(UIStampMagicSelectDialog);
PANEL_ID(UIStampSlots);
PANEL_ID(UIStampChallenge);
PANEL_ID(UIStampMagicExchangeDialog);
PANEL_ID(UIStampPrizes);
PANEL_ID(UIStampHistory);
PANEL_ID(UIStampCollection);
PANEL_ID(UIStampRoundFull);
PANEL_ID(UIStampTip);
PANEL_ID(UIStampBookGuide);
PANEL_ID(UIStampBagGuide);
PANEL_ID(UIStampGuide);
PANEL_ID(UIStampMagicGuide);
}  // namespace Define::C_Layer::LayerID
