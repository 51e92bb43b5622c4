#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/tween.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/message.h"
#include "ui/panels/button_request.h"

namespace PlatEvent {
struct ExpireProp;
}

// A coupon for the piggy bank: its percentage, and the time left. A press on its button activates the coupon.
class PiggyCoupon : public Component {
 public:
  int subPropID = 0;

  void Show(const PlatEvent::ExpireProp& coupon, bool isNew, std::function<void()> ended);
  void ShowAsInEffect(bool inEffect);
  void ShowAsEmpty();

 private:
  void OnWake() override;

  Element<Node> has{*this, "has"}, none{*this, "none"}, red{*this, "has/red"}, used{*this, "has/used"};
  Element<Text> more{*this, "has/Text"}, timeLabel{*this, "has/timeLabel"};
  Element<::Button> Button{*this, "has/Button"};
  ButtonRequest change_{*this, PlatEvent::CHANGE_SAVE_COUPON_EFFECT, {&Button}};
};

// A drawer below the pigs, with the player's coupons for the piggy bank. It opens by itself when there are new coupons.
class PiggyCoupons : public AbstractMonoController {
 public:
  void Refresh();
  void ShowNews();  // opens the drawer for a moment if there is a new coupon
  static msg::Sub<PlatEvent::ExpireProp> InEffect();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void Build();
  void Move();
  void Ended(int subPropID);

  Element<Node> Rows{*this, "Rows"}, Arrow{*this, "Button/Image"};
  Element<ScrollView> Scroll{*this, "Scroll"};
  Element<Button> Handle{*this, "Button"};
  Prototype<PiggyCoupon> item{*this, "item"};

  std::vector<Ref<PiggyCoupon>> coupons_;
  float outAt_ = 0;
  bool isOut_ = false;
  Ref<Tween> news_;
};
