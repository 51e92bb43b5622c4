#pragma once
// What is due of a pass, to be collected at once. Two bodies: for those who have bought it, and for those who have not,
// with what they miss. The panel around them knows how it is asked for.

#include "api/bases.h"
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
