#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/shop/clevel_model.h"
#include "features/shop/clevel_system.h"
#include "features/shop/coupon_views.h"
#include "features/shop/ex_shop_item.h"
#include "features/shop/piggy/piggy_bank.h"
#include "features/shop/shop_item.h"
#include "features/shop/shop_model.h"
#include "features/shop/shop_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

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

namespace Shop {

void Add(Feature& feature) {
  feature.System<IShopSystem, ShopSystem>();
  feature.System<ICLevelSystem, CLevelSystem>();
  feature.Model<IPiggyBankModel, PiggyBankModel>();
  feature.Model<IShopModel, ShopModel>();
  feature.Model<ICLevelModel, CLevelModel>();
  feature.Panels(kPanels);
  Templates::Add<EXShopItem>("EXShopItem");
  Templates::Add<PiggyBank>("UIPiggyBank");
  Templates::Add<ShopItem>("ShopItem");
  Templates::Add<UICouponFlag>("UICouponFlag");
  Templates::Add<UIShopCouponEntry>("UIShopCouponEntry");
}

}  // namespace Shop
