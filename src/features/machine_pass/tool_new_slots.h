#pragma once

#include "slot/tools/theme_tool_item.h"

// A tip beside the reels. It shows the current mission, or the lowest bet that counts for it.
class ToolNewSlotsTips : public ThemeToolTips {
 public:
  void ShowMissionProgress();
  void ShowBetLimit(float part);

 private:
  Element<Text> missionDes{*this, "missionDes"}, missionFillTxt{*this, "missionFillTxt"},
      missionStarTxt{*this, "missionStarTxt"}, betTxt{*this, "betTxt"};
  Element<Image> missionFill{*this, "missionFill"}, betFill{*this, "betFill"};
  Element<Node> missionPart{*this, "missionPart"}, betPart{*this, "betPart"};
};

// The button beside the reels that opens the machine's pass. It is shown while the machine is new.
class ToolNewSlots : public ThemeToolItem {
  void InitUI() override;
  void OnListenEvent() override;
  void UpdateView();
  void ShowMission();
  void ShowBet();
  ToolNewSlotsTips* Tips();

  Element<Image> icon{*this, "Icon"}, Progress{*this, "Progress"};
  Element<Text> timeTxt{*this, "timeTxt"}, ProTxt{*this, "ProTxt"};
  Element<Node> lockobj{*this, "lockobj"};
  int themeID = 0;
  Ref<ToolNewSlotsTips> tips;
  bool isLock = false;  // true: the bet is too low to count for the mission
};
