#pragma once
// Tips, toasts and questions that every part may open by their id.

#include <string>

#include "framework/ui_panel.h"

// A question with two answers. The callback of the button that is pressed runs before it closes; a tip that goes
// without a press has no answer.
struct UITipData : UIPanelData {
  std::string title = "TIPS", context, sureTip = "SURE", cancelTip = "CANCEL";
  std::function<void()> sureClose, cancleClose;
};
// The connection is lost for good: its button leads back to the login.
struct UINetTipData : UIPanelData {
  int tipType = 0;  // Define::C_Common::LoginTip on the login screen: it only closes
  std::function<void()> closeBack;
  std::string title, text;  // empty: that the connection was lost
};
// A notice of a table-wide game. No table has it, since only machines open it.
struct UISocialTipData : UIPanelData {
  std::function<void(bool on)> closeBack;  // with its toggle's state
};
void OpenSocialTip(UISocialTipData data);
struct UIToastData : UIPanelData {
  std::string msg;
};
