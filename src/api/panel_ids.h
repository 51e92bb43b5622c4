#pragma once
// The panels that are opened from everywhere, and the table of how panels open: each with its level, its place in the
// drawing order, whether the loading panel shows while it opens, and the downloadable module it needs.

#include <string_view>

#include "api/panel_id.h"
#include "framework/ui_level.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace Define::C_Layer {

namespace LayerID {
PANEL_ID(UILobby);
PANEL_ID(UILogin);
PANEL_ID(UILoginService);
PANEL_ID(UILobbyShop);
PANEL_ID(UIClevelWheel);
PANEL_ID(UISet);
PANEL_ID(UIRateUS);
PANEL_ID(UIRateStar);
PANEL_ID(UILoginBind);
PANEL_ID(UIEmail);
PANEL_ID(UILobbyUserInfo);
PANEL_ID(UILvlUp);
PANEL_ID(UILvlInfo);
PANEL_ID(UIToast);
PANEL_ID(UIVipLvUp);
PANEL_ID(UIAward);
PANEL_ID(UITip);
PANEL_ID(UILoading);
PANEL_ID(UILoadingTable);
PANEL_ID(UILoadingFeatureTable);
PANEL_ID(UINetCut);
PANEL_ID(UINetTip);
PANEL_ID(UIVipInfo);
PANEL_ID(UIFirstPayGift);
PANEL_ID(GoodsInfoPop);
PANEL_ID(UIThemeAutoSpin);
PANEL_ID(UIThemeAutoSpinRule);
PANEL_ID(UIMissionLegendPop);
PANEL_ID(UIPassCollect);
PANEL_ID(UIPassCollectPlus);
PANEL_ID(UIQuestPassBuy);
PANEL_ID(UIStampBook);
PANEL_ID(UIStampCollectAward);
PANEL_ID(UIAwardPropExprie);
PANEL_ID(UITestPanel);
PANEL_ID(GoodsInfoPopNormal);
PANEL_ID(UIAwardSingle);
PANEL_ID(UIFirstGift);
PANEL_ID(UIFirstGift2);
PANEL_ID(UIStarJounery);
PANEL_ID(UIInfiShop);
PANEL_ID(UIJackpotBlast);
PANEL_ID(UIRankThemeGuide);
PANEL_ID(UIDoubleSell);
PANEL_ID(UIThreeSell);
PANEL_ID(UIMultSell);
PANEL_ID(UIClubRankEnd);
PANEL_ID(UIForceXZTip);
PANEL_ID(UISprintLevelReward);
PANEL_ID(UILotty);
PANEL_ID(UILottyCollect);
PANEL_ID(UIStarStamp);
PANEL_ID(UIWorldHuntRule);
PANEL_ID(UIThreeDExtraBetSlot);
PANEL_ID(UIThreeDExtraBetPop);
PANEL_ID(UILoungeMain);
PANEL_ID(UIQuestCollectRule);
PANEL_ID(UISawPuzzle);
PANEL_ID(UINewSlotsPassBuy);
PANEL_ID(UILoungeSelect);
PANEL_ID(UIFBInvitePop);
PANEL_ID(UINewVipInfo);
PANEL_ID(UIThemeGroupRankInfo);
PANEL_ID(UIPyramidMain);
PANEL_ID(UIBuildDreamMain);
PANEL_ID(UIBuildDreamOpenBox4);
PANEL_ID(UIBuildDreamPop);
PANEL_ID(UIRepeatWinRule);
PANEL_ID(UIRepeatWin);
PANEL_ID(UIRepeatWinBought);
PANEL_ID(UIHalloweenMarble);
PANEL_ID(UIHalloweenRank);
PANEL_ID(UIHalloweenRule);
PANEL_ID(UIHalloweenPassBuy);
PANEL_ID(UIHalloweenEXShop);
}  // namespace LayerID

struct LayerCfg {
  std::string_view name;  // of the panel
  int id = 0;
  UILevel level = UILevel::System;
  bool bShowLoading = true;
  C_UILobby::LobbyBtnIDEnum xzType{};  // none
  std::string_view prefabName = {};    // empty: the panel class's own
  int zIndex = 0;                      // from 1000 on, in the order of the table
};

const LayerCfg* GetLayerCfg(int id);  // none for an unknown id

}  // namespace Define::C_Layer
