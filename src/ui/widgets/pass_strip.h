#pragma once
// Rewards in one row. If there is no room for all, the row scrolls, and arrows show that.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

class PassShowAllReward : public AbstractMonoController {
 public:
  void Show(const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
  // Sorts the rewards by kind, and the largest ones of each kind first.
  static void Sort(std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);

 private:
  void OnListenButton() override;
  void Move(float way);
  void ShowArrows();

  Element<ScrollView> showReward{*this, "showReward"};
  Element<Node> rewards_{*this, "Rewards"};
  Element<Button> left{*this, "left"}, right{*this, "right"};
  Prototype<Node> rewardPrefab{*this, "rewardPrefab"};
  bool isLong_ = false;
  Ref<Tween> move_;
};
