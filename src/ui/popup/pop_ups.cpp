#include "ui/popup/pop_ups.h"

#include "api/panel_ids.h"

namespace LayerID = Define::C_Layer::LayerID;

#define POP_UP(key, name) \
  { key, #name, LayerID::name }
static constexpr PopUp kPopUps[] = {
    POP_UP(0, UISigned_New),
    POP_UP(1, UISigned_Normal),
    POP_UP(2, UIFirstGift),
    POP_UP(41, UILobbyShop),
    POP_UP(4, UIStarJounery),
    POP_UP(5, UIInfiShop),
    {6, "UIClevel_wheel", LayerID::UIClevelWheel},
    POP_UP(7, UILottyCollect),
    POP_UP(8, UILotty),
    POP_UP(9, UIStarStamp),
    POP_UP(10, UIMonthCard),
    POP_UP(11, UISpeedGift),
    POP_UP(12, UIFirstPayGift),
    POP_UP(13, UINormalGift),
    POP_UP(14, UILimitGift),
    POP_UP(17, UIRank),
    POP_UP(18, UITreasureOpenDay),
    POP_UP(19, UIThreeSell),
    POP_UP(20, UIQuestNewDialog),
    POP_UP(21, UIQuestRank),
    POP_UP(22, UIQuestIsland),
    POP_UP(23, UIThreeDExtraBetPop),
    POP_UP(24, UINewQuestRookiePop),
    POP_UP(25, UIGrowthFundMain),
    POP_UP(26, UIRookieRoad),
    POP_UP(27, UIWorldHuntThemeTip),
    POP_UP(28, UIThreeDExtraBetThemeTip),
    POP_UP(29, UILoungeFull),
    POP_UP(30, UIFBInvitePop),
    POP_UP(31, UIFBInviteAward),
    POP_UP(32, UINewSprintLevel),
    POP_UP(33, UIWorldHuntMain),
    POP_UP(34, UICouponDialog),
    POP_UP(35, UINewVipTip),
    POP_UP(36, UIWaterPipePop),
    POP_UP(37, UIClubRankPop),
    POP_UP(38, UINewTask),
    POP_UP(39, UIGuideAward),
    POP_UP(40, UIVVipInvite),
    {3, "UIPiggy", LayerID::UILobbyShop},  // the piggy bank stands in the shop
    POP_UP(42, UIWishGemGet),
    POP_UP(43, UIMissionNotice),
    POP_UP(44, UIMissionLegendPop),
    POP_UP(45, UIBrokeGift),
    POP_UP(46, UIBuildDreamPop),
    POP_UP(47, UIPiggyCouponPop),
    POP_UP(48, UIPiggySalePop),
    POP_UP(49, UIShopGashapon),
    POP_UP(50, UIStampTip),
    POP_UP(51, UIGashaponPop),
    POP_UP(52, UIRepeatWinRule),
    POP_UP(53, UIRepeatWin),
    POP_UP(54, UIHalloweenMain),
    POP_UP(55, UIMultSell),
    POP_UP(56, UIHalloweenPromoteShop),
    POP_UP(57, UIHalloweenPromotePig),
};
#undef POP_UP

const PopUp* FindPopUp(int key) {
  const auto known = std::ranges::find(kPopUps, key, &PopUp::key);
  return known == std::end(kPopUps) ? nullptr : known;
}
