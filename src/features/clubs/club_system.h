#pragma once

#include "api/club.h"
#include "api/game_app.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/one_at_a_time.h"
#include "ui/panels/please_wait.h"

namespace PlatEvent {
struct ClubHelpCfg;
struct ClubLevelCfg;
struct ClubPassSectionCfg;
struct StampInfo;
}  // namespace PlatEvent

class Image;
enum class PopScene;

// Opens the club, and answers what its views ask.
class ClubSystem : public AbstractSystem, public IClubSystem {
 public:
  void OpenClub() override;
  void ShowMember(std::int64_t userID);  // his profile
  void Join(std::int64_t clubID);
  void ShowInviteFriends();
  void SendMsg(int type, const std::string& text);
  void SendHelpMsg(int itemType, const msg::Sub<PlatEvent::StampInfo>& stamp = {});

  // --- Pictures, as large as the image is ---
  static void ShowClubIconImg(int index, Image& image);
  static void ShowClubSectionImg(int section, Image& image);
  static void ShowClubLvNameImg(int section, Image& image);

  // --- The configuration; none when it lacks that ---
  msg::Sub<PlatEvent::ClubLevelCfg> GetClubLevelCfg(int level) const;  // the first one for an unknown level
  bool IsMaxClubLevel() const;                                         // of the player's club
  msg::Sub<PlatEvent::ClubPassSectionCfg> GetPassSectionCfg(int section = -1) const;  // -1: of the player's club
  msg::Sub<PlatEvent::ClubHelpCfg> GetServerHelpCfg(int itemType) const;
  std::string RoomText(std::int64_t members, int level) const;  // ": 12/30"

  // --- The pass ---
  std::int64_t GetSelfPassPoint() const;
  std::int64_t GetSelfTotalPassPoint() const;  // the next step's, which is the aim
  int GetSelfPassLevel() const;                // its place, from 0 on

  // What a season's rewards are called when he hears of them only at his next login.
  static constexpr auto kLeagueAward = "CLUB LEAGUE", kMemberAward = "MEMBERS' RANKING", kPassAward = "CLUB PASS";

  static std::string GetLastLoginStatus(std::int64_t now, std::int64_t lastTime, bool isOnline);

  bool ShowLeague(PopScene at);

  int Waiting() const;  // 1: a reward of the pass, help that has come, or who has no club is invited

 private:
  void OnInit() override;
  void ShowFirstClub();
  Task<> ShowAwards(msg::Sub<PlatEvent::Rsp_CollectClubPassAward> awards);
  void CheckEnterNextSeason();

  bool isGetClubInfo_ = false;           // the club opens with the next answer
  std::int64_t curGetClubInfoTime_ = 0;  // when it was asked for, in seconds
  std::int64_t member_ = 0;              // whose profile opens with the next answer
  PleaseWait wait_{*this};
  OneAtATime join_{*this, PlatEvent::OPER_CLUB_INFO};  // else he would ask for two clubs
};
