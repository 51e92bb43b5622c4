#pragma once
// Pages on which the player collects all rewards of a pass:
//  - PassCollect: the player hasn't bought all of the pass, and also sees what that would bring
//  - PassCollectPlus: the player has bought all of the pass

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}  // namespace PlatEvent

struct PassCollectCalls {
  std::function<void()> collect, close, unlock;
};

class PassCollect : public AbstractMonoController {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  void InitData(const Goods& goods, const Goods& missed, const PassCollectCalls& calls);

 private:
  Element<Button> CloseBtn{*this, "CloseBtn"}, collectButton{*this, "collectButton"},
      unlockButton{*this, "unlockButton"};
  Element<Node> topAward{*this, "topAward"}, bottomAward{*this, "bottomAward"};
};

class PassCollectPlus : public AbstractMonoController {
 public:
  void InitData(const PassCollect::Goods& goods, const PassCollectCalls& calls);

 private:
  Element<Button> CloseBtn{*this, "CloseBtn"}, collect{*this, "collect"};
  Element<Node> rewards_{*this, "Rewards"};
  Prototype<Node> rewardPrefab{*this, "rewardPrefab"};
};
