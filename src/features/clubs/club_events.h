#pragma once
// Events about members, invitations and chat, and choices in the form for a club's settings.

#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct ClubInfo;
struct ClubMemberInfo;
struct Rsp_CollectClubPassAward;
struct Rsp_NotifyClubHelpSt;
struct Rsp_OperClubChat;
struct Rsp_SyncClubChat;
struct Rsp_SyncClubMem;
}  // namespace PlatEvent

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
struct RspNotifyClubHelpStEvent {
  msg::Sub<PlatEvent::Rsp_NotifyClubHelpSt> msg;
};
struct RspCollectClubPassAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectClubPassAward> msg;
};
struct SelectClubBadgeReelEvent {
  int selectIndex = 0;
};
struct SelectClubCountryEvent {
  int selectIndex = 0;
};

// Commands that only send their event.
using SelectClubBadgeReelCommand = Publish<SelectClubBadgeReelEvent>;
using SelectClubCountryCommand = Publish<SelectClubCountryEvent>;
