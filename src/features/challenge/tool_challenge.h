#pragma once

#include "slot/tools/theme_tool_item.h"

// A tip beside the challenge's button.
class ChallengeTips : public ThemeToolTips {
 public:
  void Fill(int tokens);  // tells how many tokens the player has
  void FillWithGame();    // tells that the player has as many tokens as the challenge can hold

 private:
  Element<Text> Words{*this, "Words"};
};

// The challenge's button beside the reels. It shows the progress toward the next tokens, and the tokens owned.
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
  Element<Button> btn_play{*this, "btn_play"};  // opens the challenge; visible when the player has many tokens
};
