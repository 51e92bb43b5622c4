#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/lobby_modules.h"
#include "api/panels/sales.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "api/storage_keys.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/templates.h"
#include "features/shop/coupon_views.h"
#include "features/shop/ex_shop_item.h"
#include "features/shop/messages.h"
#include "features/shop/panel_ids.h"
#include "features/shop/payments.h"
#include "features/shop/piggy/piggy_bank.h"
#include "features/shop/shop_item.h"
#include "features/shop/shop_model.h"
#include "features/shop/shop_parts.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/daily_sale.h"

using namespace Define::C_Layer;
using Define::C_Common::PropId;

static constexpr PanelRow kPanels[] = {
    {LayerID::GoodsInfoPop, PanelOf<class GoodsInfoPop>},
    {LayerID::GoodsInfoPopNormal, PanelOf<class GoodsInfoPopNormal>},
    {LayerID::NiuDanJiInfo, PanelOf<class NiuDanJiInfo>},
    {LayerID::UICouponDialog, PanelOf<class UICouponDialog>},
    {LayerID::UICouponList, PanelOf<class UICouponList>},
    {LayerID::UIGashaponCheck, PanelOf<class UIGashaponCheck>},
    {LayerID::UIGashaponEnd, PanelOf<class UIGashaponEnd>},
    {LayerID::UIGashaponPop, PanelOf<class UIGashaponPop>},
    {LayerID::UILobbyExPOP, PanelOf<class UIExchangePop>},
    {LayerID::UILobbyShop, PanelOf<class UILobbyShop>},
    {LayerID::UIPiggyBankFullGuide, PanelOf<class UIPiggyBankFullGuide>},
    {LayerID::UIPiggyBankGuide, PanelOf<class UIPiggyBankGuide>},
    {LayerID::UIPiggyBankTips, PanelOf<class UIPiggyBankTips>},
    {LayerID::UIPiggyCouponPop, PanelOf<class UIPiggyCouponPop>},
    {LayerID::UIPiggySalePop, PanelOf<class UIPiggySalePop>},
    {LayerID::UIShopGashapon, PanelOf<class UIShopGashapon>},
};

// --- The piggy bank's button ---

static int PiggyLevel() {
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
  return cfg ? *cfg->saveUnlockLv : -1;
}
static bool IsPiggyShown() {
  return GameApp::Interface().GetModel<IQHModel>()->GetShowTS() ||
         GameApp::Interface().GetModel<ILevelModel>()->PerformLevel() >= PiggyLevel();
}
static void ShowFullPiggy(UILobbyButton& button) {
  button.spFull->SetActive(button.GetSystem<IShopSystem>()->IsPigFull());
}

using Define::S_UIThemeUser::UIPiggySalePop;

static constexpr PopUp kPopUps[] = {
    {3, LayerID::UILobbyShop, ShowBySystem<IShopSystem, &ShopSystem::ShowPiggyForBankrupt>},
    {34, LayerID::UICouponDialog, ShowBySystem<IShopSystem, &ShopSystem::ShowCoupon>},
    {41, LayerID::UILobbyShop, ShowBySystem<IShopSystem, &ShopSystem::ShowForBankrupt>},
    {47, LayerID::UIPiggyCouponPop, ShowBySystem<IShopSystem, &ShopSystem::ShowPiggyCoupon>},
    {48, LayerID::UIPiggySalePop,
     [](PopScene at) {
       return at == PopScene::Login && ShowDailySale(CLevel::SavePromotion, UIPiggySalePop, LayerID::UIPiggySalePop);
     }},
    {49, LayerID::UIShopGashapon, ShowBySystem<IShopSystem, &ShopSystem::ShowCapsules>},
    {51, LayerID::UIGashaponPop, ShowBySystem<IShopSystem, &ShopSystem::ShowCapsulesNews>},
};

namespace Shop {

void Add(FeatureRegistry& registry) {
  AddCouponPictures();
  registry.System<IShopSystem, ShopSystem>();
  registry.System<IPayments, Payments>();
  registry.Model<IPiggyBankModel, PiggyBankModel>();
  registry.Model<IShopModel, ShopModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(ShopAnswers());
  registry.Button({.id = LobbyButton::Id::Shop,
                   .name = "Shop",
                   .badgeCount = ShopFreeCoins::UnclaimedCoins,
                   .gate = LobbyButton::Gate::Open,
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UILobbyShop); }});
  registry.Button(
      {.id = LobbyButton::Id::PiggyBank,
       .name = "Piggybank",
       .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UILobbyShop, UILobbyShopData{.pickLabel = 1}); },
       .isShown = IsPiggyShown,
       .level = PiggyLevel,
       .decorate =
           [](UILobbyButton& button) {
             ShowFullPiggy(button);
             button.Listen<RspSaveInfoEvent>([&button](const RspSaveInfoEvent&) { ShowFullPiggy(button); });
           }});
  Templates::Add<EXShopItem>("EXShopItem");
  Templates::Add<PiggyBank>("UIPiggyBank");
  Templates::Add<ShopItem>("ShopItem");
  Templates::Add<UICouponFlag>("UICouponFlag");
  Templates::Add<UIShopCouponEntry>("UIShopCouponEntry");
}

}  // namespace Shop
