#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_changes.h"
#include "api/plat.h"
#include "api/shop.h"
#include "api/util.h"
#include "features/shop/messages.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_Common::PropId;

// One coupon: its percentage, and the time left.
class UICouponListItem : public Component {
 public:
  int subPropID = 0;

  void UpdateItem(const ExpireProp& coupon, std::function<void(int)> chosen, std::function<void()> finished) {
    subPropID = coupon.subPropID;
    lAdd->SetText(std::to_string(*coupon.extInt) + "% MORE");
    BtnActive->Click([this, chosen] { chosen(subPropID); });
    lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        coupon.expireTime, [this](const std::string& text, std::chrono::seconds) { lLeftTime->SetText(text); },
        std::move(finished), true);
  }
  void SetBtnState(int inEffect) {
    const bool isThis = subPropID == inEffect;
    BtnActive->SetInteractable(!isThis);
    BtnActive->SetCaption(isThis ? "ACTIVE" : "REDEEM");
    spSelect->SetActive(isThis);
  }

 private:
  Element<Node> spSelect{*this, "spSelect"};
  Element<Text> lAdd{*this, "lAdd"}, lLeftTime{*this, "lLeftTime"};
  Element<Button> BtnActive{*this, "BtnActive"};
};

// Lists the player's coupons for the store. The coupon that the player has chosen is activated when the list closes.
class UICouponList : public SystemView {
  static constexpr int kKind = int(PropId::COUPON);
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Text> lTIp{*this, "lTIp"};
  Element<Node> Rows{*this, "Rows"};
  Prototype<UICouponListItem> pbItem{*this, "pbItem"};

  int chosen_ = 0;
  std::vector<Ref<UICouponListItem>> items_;

 public:
  UICouponList() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override { ShowCoupons(); }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
  }
  void OnListenEvent() override {
    Listen<RspChangeCouponTakeEffectEvent>([this](const RspChangeCouponTakeEffectEvent&) { Choose(InEffect()); });
    Listen<ShowCouponChangeEvent>([this](const ShowCouponChangeEvent&) { ShowCoupons(); });
  }

  int InEffect() {
    const auto storeData = GetModel<IPlatModel>()->Section<UserStoreDataE>();
    return storeData ? *storeData->couponEffectSubPropID : -1;
  }

  void ShowCoupons() {
    for (const auto& item : std::exchange(items_, {}))
      if (item) item->node->Destroy();
    auto coupons = GetSystem<IGoodsSystem>()->GetExpirePropList(kKind, true);
    std::ranges::stable_sort(coupons, {}, [inEffect = InEffect()](const auto& coupon) {
      return std::pair(coupon->subPropID != inEffect, *coupon->expireTime);
    });
    for (const auto& coupon : coupons) {
      UICouponListItem* const item = pbItem.Make(&*Rows);
      item->UpdateItem(*coupon, [this](int subPropID) { Choose(subPropID); }, [this] { ShowCoupons(); });
      items_.emplace_back(item);
    }
    lTIp->SetText(std::to_string(coupons.size()) + " AVAILABLE");
    Choose(InEffect());
  }
  void Choose(int subPropID) {
    chosen_ = subPropID;
    for (const auto& item : items_)
      if (item) item->SetBtnState(subPropID);
  }

  void CloseButton() override {
    const int before = InEffect();
    CloseSelf();
    if (chosen_ == before) return;
    const auto percent = [this](int subPropID) {
      const auto coupon = GetModel<IGoodsModel>()->GetExpireProp(kKind, subPropID);
      return coupon ? *coupon->extInt : 0;
    };
    if (percent(before) != percent(chosen_)) ShopModel::Instance().IsShowAnimCoupon = true;
    ReqChangeCouponTakeEffect(chosen_);
  }
};
template const PanelClass& PanelOf<UICouponList>();
