#include "features/shop/piggy/piggy_coupons.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/shop/messages.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_Common::PropId;
using Define::S_UIThemeUser::PiggyCouponLst;

namespace {

constexpr int kNoCoupon = -1;

std::vector<msg::Sub<ExpireProp>> Coupons() {
  return GameApp::Interface().GetSystem<IGoodsSystem>()->GetExpirePropList(int(PropId::PigCoupon), true);
}
msg::Sub<UserSaveInfo> Saved() {
  const auto saveInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<UserSaveInfo>();
  return saveInfo ? saveInfo : msg::Sub<UserSaveInfo>(UserSaveInfo());
}

}  // namespace

// --- A coupon ---

void PiggyCoupon::OnWake() {
  Button->Click([this] {
    if (change_.Begin()) ReqChangeSaveCouponTakeEffect(subPropID);
  });
}

void PiggyCoupon::Show(const ExpireProp& coupon, bool isNew, std::function<void()> ended) {
  subPropID = coupon.subPropID;
  has->SetActive(true);
  none->SetActive(false);
  red->SetActive(isNew);
  more->SetText(std::to_string(*coupon.extInt) + "%");
  timeLabel->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      coupon.expireTime, [this](const std::string& text, std::chrono::seconds) { timeLabel->SetText(text); },
      std::move(ended));
}
void PiggyCoupon::ShowAsInEffect(bool inEffect) {
  change_.End();
  used->SetActive(inEffect);
  Button->SetInteractable(!inEffect);
}
void PiggyCoupon::ShowAsEmpty() {
  subPropID = kNoCoupon;
  has->SetActive(false);
  none->SetActive(true);
}

// --- The drawer ---

msg::Sub<ExpireProp> PiggyCoupons::InEffect() {
  for (const auto& coupon : Coupons())
    if (coupon->subPropID == Saved()->couponEffectSubPropID) return coupon;
  return {};
}

void PiggyCoupons::OnInit() {
  AbstractMonoController::OnInit();
  Scroll->content = Rows.Get();
  AddRedPoint(
      *Handle->node, [] { return int(ShopModel::Instance().NewPiggyCoupon); }, {46, 52},
      RedPointTips::PointType::NoNum);
  outAt_ = node->LocalPosition().x;
  node->SetLocalPosition({outAt_ - (node->Size().x - Handle->node->Size().x), node->LocalPosition().y, 0});
}

void PiggyCoupons::OnListenButton() {
  Handle->Click([this] {
    if (news_) news_->Kill();
    Move();
  });
}

void PiggyCoupons::OnListenEvent() {
  Listen<RspChangeSaveCouponTakeEffectEvent>([this](const RspChangeSaveCouponTakeEffectEvent&) { Refresh(); });
}

void PiggyCoupons::Refresh() {
  const auto coupons = Coupons();
  node->SetActive(!coupons.empty());
  // An open drawer is only built again if a coupon was added or has expired.
  std::set<int> owned, shown;
  for (const auto& coupon : coupons) owned.insert(coupon->subPropID);
  for (const auto& row : coupons_)
    if (row && row->subPropID != kNoCoupon) shown.insert(row->subPropID);
  if (!isOut_ || owned != shown) Build();
  for (const auto& row : coupons_)
    if (row && row->subPropID != kNoCoupon) row->ShowAsInEffect(row->subPropID == Saved()->couponEffectSubPropID);
}

// Builds the list, with the active coupon first.
void PiggyCoupons::Build() {
  constexpr std::size_t kMinRows = 3;
  for (const auto& row : std::exchange(coupons_, {}))
    if (row) row->node->Destroy();
  auto coupons = Coupons();
  std::ranges::stable_partition(coupons,
                                [](const auto& coupon) { return coupon->subPropID == Saved()->couponEffectSubPropID; });
  const auto news = Split(GetSystem<IStorageSystem>()->GetDataByIdOr<std::string>(PiggyCouponLst), ',');
  for (const auto& coupon : coupons) {
    PiggyCoupon* const row = item.Make(Rows.Get());
    const int id = coupon->subPropID;
    row->Show(*coupon, std::ranges::count(news, std::to_string(id)) > 0, [this, id] { Ended(id); });
    coupons_.emplace_back(row);
  }
  while (coupons_.size() < kMinRows) {
    coupons_.emplace_back(item.Make(Rows.Get()));
    coupons_.back()->ShowAsEmpty();
  }
  Scroll->horizontal = coupons_.size() > kMinRows;
  Rows->SetSize({Scroll->node->Size().x / kMinRows * float(coupons_.size()), Rows->Size().y});
}

void PiggyCoupons::Ended(int subPropID) {
  ::After(*this, 0, [this, subPropID] {
    if (Saved()->couponEffectSubPropID != subPropID) return Refresh();
    if (Coupons().empty()) Saved()->couponEffectSubPropID = kNoCoupon;
    GetSystem<IShopSystem>()->AutoChooseCoupon();
    GameApp::Interface().SendEvent(RspChangeSaveCouponTakeEffectEvent{});
  });
}

// --- Opening and closing the drawer ---

void PiggyCoupons::Move() {
  constexpr float kMoveTime = 0.5F;
  isOut_ = !isOut_;
  const float in = outAt_ - (node->Size().x - Handle->node->Size().x);
  LocalMoveTo(*node, {isOut_ ? outAt_ : in, node->LocalPosition().y, 0}, kMoveTime)->SetEase(Ease::OutBack);
  Arrow->SetActive(!isOut_);
  ShopModel::Instance().NewPiggyCoupon = false;
  GetSystem<IStorageSystem>()->SetDataById(PiggyCouponLst, std::string());
  if (!isOut_) Refresh();
}

void PiggyCoupons::ShowNews() {
  constexpr float kEntryTime = 0.75F, kStayTime = 2.75F;
  if (news_) news_->Kill();
  if (!ShopModel::Instance().NewPiggyCoupon || isOut_ || !node->ActiveSelf()) return;
  news_ = Sequence(*this)
              ->AppendInterval(kEntryTime)
              ->AppendCallback([this] { Move(); })
              ->AppendInterval(kStayTime)
              ->AppendCallback([this] { Move(); });
}
