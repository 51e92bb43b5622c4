#pragma once

#include "api/game_app.h"
#include "api/shop.h"

namespace PlatEvent {
struct Rsp_CouponLoginReward;
}

// Data shared by the store, its coupons, the piggy bank and the capsule machine.
class ShopModel : public AbstractModel, public IShopModel {
 public:
  static ShopModel& Instance() { return dynamic_cast<ShopModel&>(*GameApp::Interface().GetModel<IShopModel>()); }

  int GachaPlayAwardAnim() const override { return gachaPlayAwardAnim_; }
  void GachaPlayAwardAnim(int tenths) { gachaPlayAwardAnim_ = tenths; }
  void EndGachaPlayAwardAnim() override { gachaPlayAwardAnim_ = -1; }
  bool NotifyGachaChange() const override { return notifyGachaChange_; }
  void NotifyGachaChange(bool hasChanged) { notifyGachaChange_ = hasChanged; }
  const msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() const override { return firstGiftDollar_; }
  void FirstGiftDollar(const msg::Sub<PlatEvent::Rsp_GetDollarPur>& msg) override { firstGiftDollar_ = msg; }
  int CurStoreCoinGear() const override { return curStoreCoinGear_; }
  void CurStoreCoinGear(int gear) override;
  bool IsShowCoupon() const override { return isShowCoupon_; }
  void IsShowCoupon(bool show) override;

  int GachaID = 0;  // ID of the capsule that the player is buying; -1: none
  // says which coupon the player got at the login; none without a coupon
  msg::Sub<PlatEvent::Rsp_CouponLoginReward> CouponLoginReward;
  bool IsShowRedCoupon = false;    // true: the shop has a coupon that the player hasn't seen yet
  bool IsShowAnimCoupon = false;   // true: the shop shows with an animation how the coupon changes the packs
  bool NotifyPiggyCoupon = false;  // true: the player got a piggy-bank coupon at the login
  bool NewPiggyCoupon = false, NewPiggyCouponSave = false;
  float NewPiggyCouponValue = 0;  // percentage of the new piggy-bank coupon

 private:
  void OnInit() override {}

  static constexpr int kNoGear = -1;
  int curStoreCoinGear_ = kNoGear, gachaPlayAwardAnim_ = 0;
  bool isShowCoupon_ = false, notifyGachaChange_ = false;
  msg::Sub<PlatEvent::Rsp_GetDollarPur> firstGiftDollar_;
};

class PiggyBankModel : public AbstractModel, public IPiggyBankModel {
  void OnInit() override {}
};
