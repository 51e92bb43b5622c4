#pragma once
// IDs of the panels of the shop and of offers, for other features that open these panels.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILobbyShop);
PANEL_ID(UIClevelWheel);
PANEL_ID(UIFirstPayGift);
PANEL_ID(GoodsInfoPop);
PANEL_ID(GoodsInfoPopNormal);
PANEL_ID(UIFirstGift);
PANEL_ID(UIFirstGift2);
PANEL_ID(UIStarJounery);
PANEL_ID(UIInfiShop);
PANEL_ID(UIJackpotBlast);
PANEL_ID(UIDoubleSell);
PANEL_ID(UIThreeSell);
PANEL_ID(UIMultSell);
PANEL_ID(UILotty);
PANEL_ID(UILottyCollect);
PANEL_ID(UIStarStamp);
PANEL_ID(UINewSlotsPassBuy);
PANEL_ID(UIPyramidMain);
PANEL_ID(UIRepeatWinRule);
PANEL_ID(UIRepeatWin);
PANEL_ID(UIRepeatWinBought);
}  // namespace Define::C_Layer::LayerID
