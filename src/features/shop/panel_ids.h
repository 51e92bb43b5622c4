#pragma once
// Panels that only the shop opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UICouponDialog);
PANEL_ID(UICouponList);
PANEL_ID(UILobbyExPOP);
PANEL_ID(UIShopGashapon);
PANEL_ID(UIGashaponPop);
PANEL_ID(UIGashaponCheck);
PANEL_ID(UIGashaponEnd);
PANEL_ID(UIPiggyBankTips);
PANEL_ID(NiuDanJiInfo);
PANEL_ID(UIPiggyBankFullGuide);
PANEL_ID(UIPiggyBankGuide);
PANEL_ID(UIPiggyCouponPop);
PANEL_ID(UIPiggySalePop);
}  // namespace Define::C_Layer::LayerID
