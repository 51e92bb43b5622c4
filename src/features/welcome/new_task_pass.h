#pragma once
// The levels that the points of the week's tasks reach, each with a gift; the last one is the week's great prize.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "framework/ui_panel.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/message.h"
#include "ui/panels/one_at_a_time.h"
#include "ui/widgets/goods_cell.h"

namespace PlatEvent {
struct GoodsCfg;
struct PassLevelCfg;
struct Rsp_CollectPassAward;
}  // namespace PlatEvent

struct UINewTaskAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_CollectPassAward> msg;
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> goodsCfgs;
  std::function<void()> closeBack;
};

class NewTaskPass : public AbstractMonoController {
 public:
  void UpdateUI();

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void Press(int level);
  bool IsWaiting(int level) const;
  bool IsLast(int level) const;
  std::vector<msg::Sub<PlatEvent::PassLevelCfg>> Levels() const;  // from 0 on, where there is nothing yet

  void PlaceGifts(int all);
  Element<Image> FillValueEx{*this, "FillValueEx"};
  Element<Node> nAward{*this, "nAward"}, nFinishAward{*this, "nFinishAward"};  // the great prize, until it is his
  Elements<GoodsCell> prize_{*this, "Gold{}", 2};
  Prototype<Button> pbLevel{*this, "pbLevel"};
  std::vector<Ref<Button>> gifts_;  // of the levels from 1 on
  OneAtATime gift_{*this, PlatEvent::COLLECT_PASS_AWARD};
  bool _bLastReward = false;
};
