#pragma once
// A row of rewards. If there isn't enough space for all of them, the row can be scrolled, and arrows show this.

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
  // Sorts rewards by their kind, and those of the same kind by their number, the largest first.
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
