#pragma once
// A row of the pass, for one level: the gifts of the paid track on the left, the free gifts on the right.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "protocol/message.h"
#include "ui/widgets/pass_side.h"

namespace PlatEvent {
struct PassLevelCfg;
struct UserPassInfo;
}  // namespace PlatEvent

class UIPassSingle : public AbstractMonoController {
 public:
  void Show(const msg::Sub<PlatEvent::PassLevelCfg>& level, bool isPreview = false);
  void Update(const PlatEvent::UserPassInfo& progress);
  int Level() const;

 private:
  void OnListenButton() override;
  enum Side { kFree, kPlus };
  void Press(Side side, int index);
  void ShowWay(const PlatEvent::UserPassInfo& progress);
  const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& Goods(Side side) const;

  Element<Node> progressMask{*this, "progressMask"}, isBig{*this, "isBig"}, tipNode{*this, "tipNode"};
  Element<Text> passNum{*this, "Level/passNum"};
  Element<Node> left{*this, "left"}, right{*this, "right"};
  PassSide& View(Side side) { return *(side == kPlus ? left : right)->GetOrAdd<PassSide>(); }
  msg::Sub<PlatEvent::PassLevelCfg> level_;
  bool isPreview_ = false, canCollect_[2] = {};
};
