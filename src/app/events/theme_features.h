#pragma once
// In-machine features (world hunt, treasure chests, win boxes and wish gems, 3D extra bet).

#include "protocol/message.h"

struct RspGetUserHuntInfoEvent {};
struct RspHuntPointAddEvent {
  msg::Sub<PlatEvent::Rsp_HuntPtAddNew> msg;
};
struct RspOpenHuntTreasureEvent {
  msg::Sub<PlatEvent::Rsp_OpenHuntTreasure> msg;
};
struct RspChangeHuntSwitchEvent {
  int open = 0;
  int type = 0;
};
struct RspCheckOpenHuntLuckEvent {
  int extraCost = 0;
};
struct RspGetTreasureUserInfoEvent {};
struct RspOpenCorTreasureChestEvent {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct RspTreasureOutCorKeyEvent {
  int keyType = 0;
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
struct ThreeDExtraBetCollectEvent {
  msg::Sub<PlatEvent::Rsp_CollectRisingSpin> msg;
};
struct ThreeDExtraBetSlotEvent {
  msg::Sub<PlatEvent::Rsp_RisingFortuneSpin> msg;
};
struct FlushThreeDPointEvent {};
