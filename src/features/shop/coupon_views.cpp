#include "features/shop/coupon_views.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_changes.h"
#include "api/plat.h"
#include "api/shop.h"
#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/draw/shapes.h"
#include "features/shop/panel_ids.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"

using Define::C_Common::PropId;

void UIShopCouponEntry::OnInit() {
  AbstractMonoController::OnInit();
  AddRedPoint(*BtnEntry->node, [this] { return ShopModel::Instance().IsShowRedCoupon ? Available() : 0; }, {226, 26});
  UpdateCoupon();
}

void UIShopCouponEntry::OnListenButton() {
  BtnEntry->Click([] {
    ShopModel::Instance().IsShowRedCoupon = false;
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

// --- A coupon as a gift ---

// Draws a ticket with the coupon's percentage.
static void DrawCoupon(Bitmap& into, float scale, int percent) {
  into.Put(StandInSprite("🎟")->art->Draw(into.width, into.height, scale), 0, 0);
  Bitmap worth(into.width, into.height / 2);
  shapes::Letters(worth, std::to_string(percent) + "%", 0.9F, palette::kGold.light);
  into.Put(worth, 0, into.height - worth.height);
}
static AssetRef<Sprite> CouponPicture(std::string_view name) {
  constexpr std::string_view kPlace = "abgoodsnew_coupon/";
  const std::size_t place = name.find(kPlace);
  const auto percent = place == name.npos ? std::nullopt : ParseNumber<int>(name.substr(place + kPlace.size()));
  if (!percent) return nullptr;
  constexpr Vec2 kSize{120, 120};
  return MakeSprite(std::string(name), kSize,
                    ArtByRule([percent = *percent](Bitmap& into, float scale) { DrawCoupon(into, scale, percent); }));
}
void AddCouponPictures() { AddPictures(CouponPicture); }
