#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// A flag on a pack: the percentage of coins that the active coupon adds.
class UICouponFlag : public Component {
 public:
  void Show(int percent) { lCouponMult->SetText(std::to_string(percent) + "%"); }

 private:
  Element<Text> lCouponMult{*this, "lCouponMult"};
};

// A button that shows the active coupon and opens the list of coupons. Some offers outside the store have it, too.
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

void AddCouponPictures();  // registers the pictures that show coupons as gifts, with their percentage
