#pragma once

#include "api/constants.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/one_at_a_time.h"

// One more opening can be paid with the points of the world hunt.
class WorldHuntTips : public ThemeToolTips {
 public:
  WorldHuntTips() { closeTime = 5; }

 private:
  void OnListenButton() override;
  Element<Button> BtnEnter{*this, "BtnEnter"};
  Element<Text> TimeTxt{*this, "TimeTxt"};
};

// Where a new bet stands among the machine's bets, and how long the hunt still runs.
class HuntBetTip : public ThemeToolTips {
 public:
  void ShowFor(Define::C_Common::EnumCollectSys hunt);

 private:
  Element<Image> betLv{*this, "betLv"}, systemLv{*this, "systemLv"};
  Element<Node> Level{*this, "Level"};
  Element<Text> TimeTxt{*this, "TimeTxt"};
};
