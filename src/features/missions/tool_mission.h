#pragma once

#include "api/mission.h"
#include "slot/tools/theme_tool_item.h"

// Tip beside the button: a spin has changed a mission's progress.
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
  std::vector<TipsMissionEvent> news_;  // progress since the last tip
  bool isTop_ = false;                  // all missions are done, and the column has been sorted again
};
