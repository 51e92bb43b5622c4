#pragma once
// What the guide's panels are opened with.

#include "framework/ui_panel.h"

// Coins that fly into the balance once the player collects them.
struct UIGuideAwardData : UIPanelData {
  std::function<void()> callback;  // when they are there
  std::int64_t awardNum = 0;
};

// A control that the player is to press.
struct UIGuideSpinData : UIPanelData {
  std::function<void()> callback;  // when he has done it
};

void TapWith(Node& finger);  // shows how, again and again

void Say(std::string sound);  // once the machine is to be seen: below its loading picture all is silent

void OpenGuideChangeBet();

enum class GuideAddBet;
bool OpenGuideAddBet(GuideAddBet hint);  // false: it did not open
