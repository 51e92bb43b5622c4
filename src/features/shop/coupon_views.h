#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The mark on a pack that a coupon makes larger.
class UICouponFlag : public Component {
 public:
  void Show(int percent) { lCouponMult->SetText(std::to_string(percent) + "%"); }

 private:
  Element<Text> lCouponMult{*this, "lCouponMult"};
};

// The coupon in effect, as a button that leads to all of them. Other panels have it, too.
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

void AddCouponPictures();  // as gifts they say what they are worth
