#pragma once
// The pass of the welcome week. Tasks bring points, points bring levels, and each level has a gift.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "framework/ui_panel.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/message.h"
#include "ui/panels/button_request.h"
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
  void FillBar(std::function<void()> then);  // fills the bar up to the player's new points

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void Press(int level);
  bool IsUnclaimed(int level) const;
  bool IsLast(int level) const;
  std::vector<msg::Sub<PlatEvent::PassLevelCfg>> Levels() const;  // level 0 is the start, without a gift

  void PlaceGifts(int all);
  static void ShowGift(const Node& gift, const PlatEvent::PassLevelCfg& level);
  float Filled() const;
  Element<Image> FillValueEx{*this, "FillValueEx"};
  Element<Node> nAward{*this, "nAward"},
      nFinishAward{*this, "nFinishAward"};  // the grand prize, before and after the player has won it
  Elements<GoodsCell> prize_{*this, "Gold{}", 2};
  Prototype<Button> pbLevel{*this, "pbLevel"};
  std::vector<Ref<Button>> gifts_;  // the gifts' buttons, beginning with level 1
  ButtonRequest request_{*this, PlatEvent::COLLECT_PASS_AWARD};
};
