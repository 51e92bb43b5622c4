#pragma once

#include "api/shop.h"

// Data shared by the store, its coupons, the piggy bank and the capsule machine.
class ShopModel : public AbstractModel, public IShopModel {
 public:
  int& GachaPlayAwardAnim() override { return gachaPlayAwardAnim_; }
  bool& NotifyGachaChange() override { return notifyGachaChange_; }
  int& GachaID() override { return gachaID_; }
  msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() override { return firstGiftDollar_; }
  msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() override { return couponLoginReward_; }
  int CurStoreCoinGear() const override { return curStoreCoinGear_; }
  void CurStoreCoinGear(int gear) override;
  bool IsShowCoupon() const override { return isShowCoupon_; }
  void IsShowCoupon(bool show) override;
  bool& IsShowRedCoupon() override { return isShowRedCoupon_; }
  bool& IsShowAnimCoupon() override { return isShowAnimCoupon_; }
  bool& NotifyPiggyCoupon() override { return notifyPiggyCoupon_; }
  bool& NewPiggyCoupon() override { return newPiggyCoupon_; }
  bool& NewPiggyCouponSave() override { return newPiggyCouponSave_; }
  float& NewPiggyCouponValue() override { return newPiggyCouponValue_; }
  bool& NotifyPiggyPayUpdate() override { return notifyPiggyPayUpdate_; }

 private:
  void OnInit() override {}

  static constexpr int kNoGear = -1;
  int curStoreCoinGear_ = kNoGear, gachaPlayAwardAnim_ = 0, gachaID_ = 0;
  bool isShowCoupon_ = false, isShowRedCoupon_ = false, isShowAnimCoupon_ = false;
  bool notifyPiggyCoupon_ = false, newPiggyCoupon_ = false, newPiggyCouponSave_ = false, notifyPiggyPayUpdate_ = false;
  float newPiggyCouponValue_ = 0;
  bool notifyGachaChange_ = false;
  msg::Sub<PlatEvent::Rsp_GetDollarPur> firstGiftDollar_;
  msg::Sub<PlatEvent::Rsp_CouponLoginReward> couponLoginReward_;
};

class PiggyBankModel : public AbstractModel, public IPiggyBankModel {
  void OnInit() override {}
};
