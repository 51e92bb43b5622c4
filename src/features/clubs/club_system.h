#pragma once

#include "api/game_app.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct ClubHelpCfg;
struct ClubLevelCfg;
struct ClubPassSectionCfg;
struct Rsp_CollectClubPassAward;
struct StampInfo;
}  // namespace PlatEvent

class Image;
enum class PopScene;

// Opens the club's page, and gives its panels their data.
class ClubSystem : public AbstractSystem {
 public:
  void OpenClub();
  void ShowMember(std::int64_t userID);  // opens this player's profile
  void RemoveMember(std::int64_t userID);
  void ShowInviteFriends();
  void SendMsg(int type, const std::string& text);
  void SendHelpMsg(int itemType, const msg::Sub<PlatEvent::StampInfo>& stamp = {});

  // --- Pictures; the image keeps its size ---
  static void ShowClubIconImg(int index, Image& image);
  static void ShowClubSectionImg(int section, Image& image);
  static void ShowClubLvNameImg(int section, Image& image);

  // --- Rows of the configuration; null if there is none ---
  // Returns the first row if the level is unknown.
  msg::Sub<PlatEvent::ClubLevelCfg> GetClubLevelCfg(int level) const;
  bool IsMaxClubLevel() const;  // true if the player's club has the highest level
  // `section`: tier in the league; -1: that of the player's club.
  msg::Sub<PlatEvent::ClubPassSectionCfg> GetPassSectionCfg(int section = -1) const;
  msg::Sub<PlatEvent::ClubHelpCfg> GetServerHelpCfg(int itemType) const;
  // Returns the number of members, and how many a club of this level can have: ": 12/30".
  std::string RoomText(std::int64_t members, int level) const;

  // --- The pass ---
  std::int64_t GetSelfPassPoint() const;
  std::int64_t GetSelfTotalPassPoint() const;  // total points at which the player reaches the next level
  int GetSelfPassLevel() const;                // the level that the player reaches next, counted from 0

  // Titles under which the next login shows a season's rewards, if the player hasn't seen them yet.
  static constexpr auto kLeagueAward = "CLUB LEAGUE", kMemberAward = "MEMBERS' RANKING", kPassAward = "CLUB PASS";

  static std::string GetLastLoginStatus(std::int64_t now, std::int64_t lastTime, bool isOnline);

  bool ShowLeague(PopScene at);

  int BadgeCount() const;  // 1 if there is a reward to collect, or an invitation to a club; else 0

 private:
  void OnInit() override;
  void ShowFirstClub();
  Task<> ShowAwards(msg::Sub<PlatEvent::Rsp_CollectClubPassAward> awards);
  void CheckEnterNextSeason();

  bool isGetClubInfo_ = false;           // true: the next reply opens the club
  std::int64_t curGetClubInfoTime_ = 0;  // time of the last request, in seconds
  std::int64_t profileUserID_ = 0;       // the next reply opens this player's profile; 0: none
  BlockingRequest wait_{*this};
  std::int64_t removed_ = 0;  // the member whom the player has removed last
};
