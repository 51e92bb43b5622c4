#include "features/shop/coupon_views.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_changes.h"
#include "api/plat.h"
#include "api/shop.h"
#include "features/shop/panel_ids.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"

using Define::C_Common::PropId;

void UIShopCouponEntry::OnInit() {
  AbstractMonoController::OnInit();
  AddRedPoint(*BtnEntry->node, [this] { return GetModel<IShopModel>()->IsShowRedCoupon() ? Available() : 0; },
              {226, 26});
  UpdateCoupon();
}

void UIShopCouponEntry::OnListenButton() {
  BtnEntry->Click([this] {
    GetModel<IShopModel>()->IsShowRedCoupon() = false;
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UICouponList);
  });
}

void UIShopCouponEntry::OnListenEvent() {
  Listen<NotiffyExchangePoint>([this](const NotiffyExchangePoint&) { UpdateCoupon(); });
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { UpdateCoupon(); });
  Listen<RspChangeCouponTakeEffectEvent>([this](const RspChangeCouponTakeEffectEvent&) { UpdateCoupon(); });
  Listen<ShowCouponChangeEvent>([this](const ShowCouponChangeEvent&) { UpdateCoupon(); });
}

int UIShopCouponEntry::Available() { return GetSystem<IGoodsSystem>()->GetExpirePropCount(int(PropId::COUPON), true); }

void UIShopCouponEntry::UpdateCoupon() {
  const auto storeData = GetModel<IPlatModel>()->Section<PlatEvent::UserStoreDataE>();
  const int inEffect = storeData ? *storeData->couponEffectSubPropID : -1;
  const auto coupon = GetModel<IGoodsModel>()->GetExpireProp(int(PropId::COUPON), inEffect);
  const bool isShown = coupon && GetModel<IShopModel>()->IsShowCoupon();
  BtnEntry->Show(isShown);
  if (!isShown) return;
  lCouponMul->SetText(std::to_string(*coupon->extInt) + "%");
  lCouponTip->SetText(std::to_string(Available()) + " AVAILABLE");
}
