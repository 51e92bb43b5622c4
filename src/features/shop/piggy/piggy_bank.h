#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace PlatEvent {
struct SaveProductInfo;
}

// One of the two pigs: the saved coins, the coins including all bonuses, and the price for opening the pig.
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

// The store's second page, with two piggy banks. Each spin saves coins in both, and the player pays to open one.
class PiggyBank : public AbstractMonoController {
 public:
  // The sum of all bonuses: promotions, the first purchase of this pig, and the active coupon. 0.5 means 50% more
  // coins.
  static double Rate(const PlatEvent::SaveProductInfo& pig);
  static double BestRate();  // highest bonus among the pigs that have coins; 0: no bonus

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void Open(PiggyRow& pig);  // plays how the pig breaks, after it has been paid for
  void Refresh();

  Element<PiggyRow> SmallPig{*this, "SmallPig"}, BigPig{*this, "BigPig"};
  Element<Node> Coupon{*this, "Coupon"};
  class PiggyCoupons* coupons_ = nullptr;
  bool isOpening_ = false;  // true while a pig breaks; the shown amounts don't change during this time
};
