#pragma once

#include "features/missions/mission_events.h"
#include "slot/tools/theme_tool_item.h"

// A tip beside the missions' button, which shows a mission's progress after a spin.
class MissionTips : public ThemeToolTips {
 public:
  void Fill(const TipsMissionEvent& news);

 private:
  Element<Text> TipsTxt{*this, "TipsTxt"}, TipsProgressContent{*this, "TipsProgressContent"},
      FillText{*this, "FillText"};
  Element<Node> Progress{*this, "Progress"};
  Element<Image> FillImage{*this, "FillImage"};
};

// The missions' button beside the reels, with the progress of the daily missions.
class ToolMission : public ThemeToolItem {
 public:
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

 private:
  void InitUI() override;
  void OnListenEvent() override;
  void Refresh();
  void ShowTips();

  Element<Node> Name{*this, "Name"}, CollectGreen{*this, "CollectGreen"}, CollectRed{*this, "CollectRed"},
      CountDown{*this, "CountDown"};
  Element<Text> GreenTxt{*this, "GreenTxt"}, RedTxt{*this, "RedTxt"}, DownText{*this, "DownText"};
  std::vector<TipsMissionEvent> news_;  // missions that made progress since the last tip
  bool isTop_ = false;  // true: all missions are done, which changes the order of the buttons beside the reels
};
