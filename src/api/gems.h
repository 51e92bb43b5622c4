#pragma once
// The wish gems: players win them in machines, and open them later. The server calls a gem "win box" or "box".

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_AcceptPassWinBox;
struct Rsp_OpenWinBox;
struct Rsp_OutWinBox;
struct Rsp_UnlockWinBox;
}  // namespace PlatEvent

struct IWishGemSystem {
  virtual void ShowThemeEntry() = 0;  // adds the gems' button beside the reels
  virtual bool CheckShow() = 0;
  virtual void DKWishGemMain() = 0;  // opens the panel of the wish gems
  // offers a box with a gem that the player has won; returns false if there is no such box
  virtual bool ShowWonBox(bool isEntering) = 0;

 protected:
  ~IWishGemSystem() = default;
};

struct IWishGemModel {
  bool ShowGuide = false;            // true: the player must still see the guide to the gems
  virtual int& GetAwardBoxLv() = 0;  // level of the gem that is being opened

 protected:
  ~IWishGemModel() = default;
};

struct Rsp_OutWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutWinBox> msg;
};
struct Rsp_OpenWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenWinBox> msg;
};
struct Rsp_UnlockWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_UnlockWinBox> msg;
};
struct RspAcceptPassWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_AcceptPassWinBox> msg;
};
struct WinBoxCollectEvent {
  int boxLv = 0;
};
struct WinBoxInfoChangeEvent {};
struct NotifyPlayGemAnimEvent {
  msg::Sub<PlatEvent::Rsp_OpenWinBox> msg;
};
struct NotifyCloseWishGuideEvent {};
struct NotifyCloseWishAcceptGuideEvent {};
