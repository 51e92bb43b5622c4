#pragma once

#include "api/constants.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/button_request.h"

// Tells the player that the world hunt's points are enough to exchange them for new cards.
class WorldHuntTips : public ThemeToolTips {
 public:
  void Show() override;

 private:
  void OnListenButton() override;
  Element<Button> BtnEnter{*this, "BtnEnter"};
  Element<Text> TimeTxt{*this, "TimeTxt"};
  Ref<Tween> showing_;
};

// After a change of the bet, shows how high the new bet is among the machine's bets. On the hunt's last day, also shows
// a countdown.
class HuntBetTip : public ThemeToolTips {
 public:
  void ShowFor(Define::C_Common::EnumCollectSys hunt);

 private:
  Element<Image> betLv{*this, "betLv"}, systemLv{*this, "systemLv"};
  Element<Node> Level{*this, "Level"};
  Element<Text> TimeTxt{*this, "TimeTxt"};
};
