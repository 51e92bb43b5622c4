#pragma once

#include "slot/tools/theme_tool_item.h"

// Spins have brought tokens.
class ChallengeTips : public ThemeToolTips {
 public:
  void Fill(int tokens);

 private:
  Element<Text> Words{*this, "Words"};
};

// How near the next tokens are, and how many he has.
class ToolChallenge : public ThemeToolItem {
 public:
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

 private:
  void InitUI() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ChangeState(bool locked) override;
  void ShowProgress();
  void ShowSpeed();
  void ShowTime();

  Element<Image> spIcon{*this, "Icon"}, Token{*this, "Token"}, Progress{*this, "Progress"};
  Element<Node> Bar{*this, "Bar"};
  Element<Text> ProTxt{*this, "ProTxt"}, lCurPoint{*this, "lCurPoint"}, lLeft{*this, "lLeft"};
  Element<Button> btn_play{*this, "btn_play"};  // he has all that he can collect
};
