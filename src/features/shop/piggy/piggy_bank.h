#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace PlatEvent {
struct SaveProductInfo;
}

// One of the two pigs: the coins saved, the coins with all bonuses, and the price to open it.
class PiggyRow : public Component {
 public:
  void Show(const msg::Sub<PlatEvent::SaveProductInfo>& pig, double rate, bool hasCoupon);
  bool Sells(int itemID) const;
  void PlayOpening();

 private:
  void OnWake() override;
  void ShowCoins(std::int64_t amount, double rate);
  void ReplaceBroken();

  Element<Node> Whole{*this, "Pig/Spine"}, Broken{*this, "Pig/Broken"}, Full{*this, "Spine_Full"}, Best{*this, "Best"},
      AddCoin{*this, "AddCoin"}, Line{*this, "hx"}, Percent{*this, "Percent"}, CouponTip{*this, "Percent/Text"};
  Element<Text> saved{*this, "AddCoin/Text"}, coins{*this, "OriCoin/Text"}, percent{*this, "PerecentTxt"};
  Element<Button> BuyBtn{*this, "BuyBtn"}, Info{*this, "Info"};

  msg::Sub<PlatEvent::SaveProductInfo> pig_;
  double rate_ = 0;
  Ref<Tween> counting_;
};

// The store's second page. Each spin saves coins in both pigs.
class PiggyBank : public AbstractMonoController {
 public:
  // Bonus by promotions, the first opening and the coupon; 0.5: 50 %.
  static double Rate(const PlatEvent::SaveProductInfo& pig);
  static double BestRate();  // highest bonus of the pigs with coins; 0: none

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void Open(PiggyRow& pig);  // plays the opening, after the purchase
  void Refresh();

  Element<PiggyRow> SmallPig{*this, "SmallPig"}, BigPig{*this, "BigPig"};
  Element<Node> Coupon{*this, "Coupon"};
  class PiggyCoupons* coupons_ = nullptr;
  bool isOpening_ = false;  // a pig is being opened: the amounts stay until the end
};
