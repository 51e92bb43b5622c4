#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// Shows on a pack how much the coupon adds.
class UICouponFlag : public Component {
 public:
  void Show(int percent) { lCouponMult->SetText(std::to_string(percent) + "%"); }

 private:
  Element<Text> lCouponMult{*this, "lCouponMult"};
};

// Button with the active coupon, which opens the list of coupons. Other panels have this button, too.
class UIShopCouponEntry : public AbstractMonoController {
 public:
  void UpdateCoupon();
  int Available();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

  Element<Button> BtnEntry{*this, "BtnEntry"};
  Element<Text> lCouponTip{*this, "lCouponTip"}, lCouponMul{*this, "lCouponMul"};
};

void AddCouponPictures();  // pictures of coupons as gifts, with their percentage
