#pragma once

#include "api/club.h"
#include "features/clubs/club_codes.h"
#include "framework/bindable_property.h"
#include "protocol/Club.msg.h"
#include "protocol/Rank.msg.h"

enum class EnumClubChatSort { All, Chat, Request };

// What the server has said of clubs, and what the clubs' views share.
class ClubModel : public AbstractModel, public IClubModel {
 public:
  using Chats = std::vector<msg::Sub<PlatEvent::ChatInfo>>;
  using Invitations = std::vector<msg::Sub<PlatEvent::ClubInvitedInfo>>;

  void ForbidShow(bool forbid) override { forbidShow = forbid; }
  bool forbidShow = false;  // the next answer doesn't open the club

  msg::Sub<PlatEvent::Rsp_GetClubInfo> ClubInfo;  // the last answer; none before the first one
  Invitations ClubInvitedList;
  msg::Sub<PlatEvent::LeagueRankMsg> LeagueRankMsg;  // as the league showed it last

  // --- The player's own club; none while he is in no club ---
  const msg::Sub<PlatEvent::ClubInfo>& SelfClubInfo() const { return own_; }
  void SelfClubInfo(const msg::Sub<PlatEvent::ClubInfo>& club);  // with its chat
  msg::Sub<PlatEvent::ClubMemberInfo> Member(std::int64_t userID) const;
  bool CheckIsInClub(std::int64_t userID) const { return Member(userID).has(); }
  int SelfRoleID() const;
  std::int64_t ClubHighestPoint() const;  // of one member
  std::int64_t LeaderID() const;          // 0: unknown

  // --- Its chat, the oldest first. Who has left the club needs no help any more. ---
  const Chats& GetChatRecordList(EnumClubChatSort sort) const { return chats_[std::size_t(sort)]; }
  msg::Sub<PlatEvent::ChatInfo> GetAwardChatInfo(std::int64_t userID) const;  // his, which waits to be collected
  bool IsCanGetAward(std::int64_t userID) const { return GetAwardChatInfo(userID).has(); }

  // --- What the server tells ---
  void RemoveInviteList(std::int64_t clubID);
  void UpdateMemberInfo(const PlatEvent::Rsp_SyncClubMem& change, std::int64_t ownID);
  void UpdateSyncClubChat(const PlatEvent::Rsp_SyncClubChat& change);
  void UpdateMemberPoint(const PlatEvent::Rsp_NotifyClubAddPoint& change, std::int64_t userID);

  // --- What a new club can be, and what is chosen for it ---
  std::vector<int> ClubLevelList{21, 50, 100, 500, 10000}, ClubVipLevelList{0, 1, 2, 3, 4, 5},
      ClubKickDayList{14, 30, -1}, ClubStateList{1, 0}, ClubAuthList{1, 0};
  int ClubNeedDiamond = 50, ClubIconCount = 12, ClubBadgeIndex = 0;
  std::string ClubCountry = "CN";

  msg::Sub<PlatEvent::ClubMemberInfo> ClubSelectMemberInfo;  // whose row was pressed last

 private:
  void OnInit() override {}
  void InitChatRecorList();

  msg::Sub<PlatEvent::ClubInfo> own_;
  std::array<Chats, 3> chats_;
};
