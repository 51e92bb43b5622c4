#pragma once
// Clubs of players: their data and requests, and the events about members, invitations and chat.

#include "framework/architecture.h"
#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct ClubAward;
struct ClubInfo;
struct ClubMemberInfo;
struct Rsp_CollectClubPassAward;
struct Rsp_NotifyClubAddPoint;
struct Rsp_NotifyClubHelpSt;
struct Rsp_OperClubChat;
struct Rsp_SyncClubChat;
struct Rsp_SyncClubMem;
}  // namespace PlatEvent

struct IClubSystem {
  virtual void OpenClub() = 0;

 protected:
  ~IClubSystem() = default;
};

struct IClubModel {
  virtual void ForbidShow(bool forbid) = 0;

 protected:
  ~IClubModel() = default;
};

struct IClubNet {
  virtual void ReqGetClubInfo() = 0;

 protected:
  ~IClubNet() = default;
};

// Shows the club's result in the last season. `call` runs once when the panel closes.
struct UIClubRankEndData : UIPanelData {
  msg::Sub<PlatEvent::ClubAward> award;
  std::function<void()> call;
};

// --- Events ---

struct RspGetClubInfoEvent {};
struct RspOperClubInfoEvent {
  int oper = 0;
};
struct RspSearchClubInfoEvent {
  msg::Sub<PlatEvent::ClubInfo> clubInfo;
};
struct RspSearchPlayerEvent {
  msg::Sub<PlatEvent::ClubMemberInfo> player;
};
struct RspInviteClubPlayerEvent {};
struct RspOperClubInviteEvent {
  bool agree = false;
};
struct RspOperClubMemEvent {
  int oper = 0;
};
struct RspSyncClubMemEvent {
  msg::Sub<PlatEvent::Rsp_SyncClubMem> msg;
};
struct RspOperClubChatEvent {
  msg::Sub<PlatEvent::Rsp_OperClubChat> msg;
};
struct RspSyncClubChatEvent {
  msg::Sub<PlatEvent::Rsp_SyncClubChat> msg;
};
struct RspSyncClubInviteInfoEvent {};
struct RspNotifyClubAddPointEvent {
  msg::Sub<PlatEvent::Rsp_NotifyClubAddPoint> msg;
};
struct RspNotifyClubHelpStEvent {
  msg::Sub<PlatEvent::Rsp_NotifyClubHelpSt> msg;
};
struct RspCollectClubPassAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectClubPassAward> msg;
};
struct SelectClubBadgeEvent {
  int selectIndex = 0;
};
struct SelectClubBadgeReelEvent {
  int selectIndex = 0;
};
struct SelectClubCountryEvent {
  int selectIndex = 0;
};

// Commands that only send their event.
using SelectClubBadgeCommand = Publish<SelectClubBadgeEvent>;
using SelectClubBadgeReelCommand = Publish<SelectClubBadgeReelEvent>;
using SelectClubCountryCommand = Publish<SelectClubCountryEvent>;
