#pragma once
// Data for tips, toasts and questions, which any part may open.

#include <string>

#include "framework/ui_panel.h"

// A question with two buttons. The pressed button's callback runs before the panel closes. If the panel closes without
// a press, neither runs.
struct UITipData : UIPanelData {
  std::string title = "TIPS", context, sureTip = "SURE", cancelTip = "CANCEL";
  std::function<void()> sureClose, cancleClose;
};
// The connection can't be restored. The button leads to the login screen.
struct UINetTipData : UIPanelData {
  int tipType = 0;  // Define::C_Common::LoginTip: on the login screen, the button only closes the panel
  std::function<void()> closeBack;
  std::string title, text;  // empty: says that the connection was lost
};
// A notice about a table-wide game. It isn't in the panel table, since only machines open it.
struct UISocialTipData : UIPanelData {
  std::function<void(bool on)> closeBack;  // called with the state of the panel's toggle
};
void OpenSocialTip(UISocialTipData data);
struct UIToastData : UIPanelData {
  std::string msg;
};
