#pragma once
// Data for opening the guide's panels, and functions that these panels share.

#include "framework/ui_panel.h"

// Data of the panels that give coins. The coins fly into the balance once the player collects them.
struct UIGuideAwardData : UIPanelData {
  std::function<void()> callback;  // called when the coins have arrived
  std::int64_t awardNum = 0;
};

// Data of the panels that ask the player to press a control.
struct UIGuideSpinData : UIPanelData {
  std::function<void()> callback;  // called when the player has pressed the control
};

void TapWith(Node& finger);  // animates a tapping finger

void PlaySpeech(std::string sound);  // plays a sound once the machine's loading page has closed

void OpenGuideChangeBet();

enum class GuideAddBet;
bool OpenGuideAddBet(GuideAddBet hint);  // shows a hint about the bet; returns false if the hint couldn't be opened
