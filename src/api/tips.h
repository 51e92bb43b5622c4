#pragma once
// Data for tips, toasts and questions.

#include <string>

#include "framework/ui_panel.h"

// Asks a question with two buttons. If the panel closes without a press on a button, no callback runs.
struct UITipData : UIPanelData {
  std::string title = "TIPS", context, sureTip = "SURE", cancelTip = "CANCEL";
  std::function<void()> sureClose, cancleClose;
};
// Says that the connection can't be restored.
struct UINetTipData : UIPanelData {
  // What the panel's button does:
  // - Define::C_Common::LoginTip: only closes the panel, for example if the login screen is already open
  // - other values: closes the panel and opens the login screen
  int tipType = 0;
  std::function<void()> closeBack;
  std::string title, text;  // empty: the panel says that the connection was lost
};
// A notice about a table-wide game.
struct UISocialTipData : UIPanelData {
  std::function<void(bool on)> closeBack;  // called with the state of the panel's toggle
};
void OpenSocialTip(UISocialTipData data);
struct UIToastData : UIPanelData {
  std::string msg;
};
