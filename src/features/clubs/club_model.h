#pragma once

#include "features/clubs/club_codes.h"
#include "framework/bindable_property.h"
#include "protocol/Club.msg.h"
#include "protocol/Rank.msg.h"

enum class EnumClubChatSort { All, Chat, Request };

// The server's last replies about clubs, and data that the clubs' panels share.
class ClubModel : public AbstractModel {
 public:
  using Chats = std::vector<msg::Sub<PlatEvent::ChatInfo>>;
  using Invitations = std::vector<msg::Sub<PlatEvent::ClubInvitedInfo>>;

  bool forbidShow = false;  // true: the next reply doesn't open the club's page

  msg::Sub<PlatEvent::Rsp_GetClubInfo> ClubInfo;  // the last reply; null before the first one
  Invitations ClubInvitedList;
  msg::Sub<PlatEvent::LeagueRankMsg> LeagueRankMsg;  // the last league table

  // --- The player's club; null without a club ---
  const msg::Sub<PlatEvent::ClubInfo>& SelfClubInfo() const { return own_; }
  // Sets the player's club, and replaces the cached chat by that of the club.
  void SelfClubInfo(const msg::Sub<PlatEvent::ClubInfo>& club);
  msg::Sub<PlatEvent::ClubMemberInfo> Member(std::int64_t userID) const;
  bool CheckIsInClub(std::int64_t userID) const { return Member(userID).has(); }
  int SelfRoleID() const;
  std::int64_t ClubHighestPoint() const;  // the best member's points
  std::int64_t LeaderID() const;          // user ID of the club's leader; 0: unknown

  // --- The club's chat, oldest first, without requests of players who have left the club ---
  const Chats& GetChatRecordList(EnumClubChatSort sort) const { return chats_[std::size_t(sort)]; }
  // Returns the player's first request for help that is fulfilled and unclaimed; null: there is none.
  msg::Sub<PlatEvent::ChatInfo> GetAwardChatInfo(std::int64_t userID) const;
  bool IsCanGetAward(std::int64_t userID) const { return GetAwardChatInfo(userID).has(); }

  // --- Updates from the server ---
  void RemoveInviteList(std::int64_t clubID);
  void UpdateMemberInfo(const PlatEvent::Rsp_SyncClubMem& change, std::int64_t ownID);
  void UpdateSyncClubChat(const PlatEvent::Rsp_SyncClubChat& change);
  void UpdateMemberPoint(const PlatEvent::Rsp_NotifyClubAddPoint& change, std::int64_t userID);

  // --- The form for a club's settings: the values to choose from, and the player's choices ---
  std::vector<int> ClubLevelList{21, 50, 100, 500, 10000}, ClubVipLevelList{0, 1, 2, 3, 4, 5},
      ClubKickDayList{14, 30, -1}, ClubStateList{1, 0}, ClubAuthList{1, 0};
  int ClubNeedDiamond = 50, ClubIconCount = 12, ClubBadgeIndex = 0;
  std::string ClubCountry = "CN";

  msg::Sub<PlatEvent::ClubMemberInfo> ClubSelectMemberInfo;  // the member whose row was pressed last

 private:
  void OnInit() override {}
  void InitChatRecorList();

  msg::Sub<PlatEvent::ClubInfo> own_;
  std::array<Chats, 3> chats_;
};
