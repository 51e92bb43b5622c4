#pragma once
// What the server has said of the journey, and what its screens hand to one another.

#include "api/config_texts/quest.h"
#include "api/quest.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "ui/popup/untold.h"

namespace PlatEvent {
struct UserRankPointsInfo;
}

namespace QuestStatus {
enum : std::int32_t { kLocked, kOpen, kFinished };  // of islands and cities
}

// The island and the city of the machine that he is in.
struct QuestTabelParams {
  int chapterID = 0, islandID = 0, cityID = 0;
};
// What a city has brought since its island was last seen.
struct QuestCityUnLock {
  static constexpr int kNone = -1;
  int cityID = kNone;
  bool isUnlock = false;  // its chest opens, and so does the next city
  int addStar = 0;
};

// How far he is on the way from the last spin of an island's wheel to the next one, and how many he has reached.
struct WheelWay {
  int percent = 100, reached = 0, all = 0;
};

class QuestModel : public AbstractModel, public IQuestModel {
 public:
  template <class T>
  using List = std::vector<msg::Sub<T>>;
  static constexpr int kNone = -1;

  // --- What the server has said; none before ---
  void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>& data) override;
  const msg::Sub<PlatEvent::Rsp_NewIslandQuest>& QuestData() const { return data_; }
  const List<PlatEvent::NewIsland>& CurIslandInfo() const { return islands_; }
  const List<PlatEvent::NewCity>& CurCityInfo() const { return cities_; }
  List<PlatEvent::MissionInfo> CurMissions() const override { return missions_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return pass_; }
  void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& pass) { pass_ = pass; }
  List<PlatEvent::UserRankPointsInfo> RankLst;    // his own entry stands at the end once more
  msg::Sub<PlatEvent::Rsp_RankCommonEnd> EndMsg;  // a settled season that he has not seen
  std::int64_t QuestRankCoin = 0;                 // what the best of the ranking share
  static constexpr Untold::SeasonEnd<PlatEvent::Rsp_RankCommonEnd> kSeasonEnd{"QuestEnd"};

  msg::Sub<PlatEvent::NewIsland> Island(int islandID) const;
  msg::Sub<PlatEvent::NewIsland> OpenIsland() const { return Island(CurOpenIslandID); }
  int GetQuestStars() const { return pass_ ? *pass_->exp : 0; }
  bool IsChestOpen(std::size_t city) const;  // by its place on the island
  void OpenChest(std::size_t city);
  bool IsIslandPlayed() const { return !cities_.empty() && cities_.back()->cityStar > 0; }  // its wheel is open
  WheelWay WayToWheelSpin() const;
  bool IsWheelDone() const;  // all of its spins are taken

  // --- Where he is ---
  bool IsInQuest() const override { return isInQuest_; }
  void IsInQuest(bool in) { isInQuest_ = in; }
  bool IsInQuestRookie() const override { return isInQuestRookie_; }
  void IsInQuestRookie(bool in) { isInQuestRookie_ = in; }
  bool OpenChapter() const override { return openChapter_; }
  void OpenChapter(bool open) { openChapter_ = open; }
  int CurOpenIslandID = kNone;
  int GoToIslandSceneID = kNone;  // the machine that follows the one he leaves
  int Unseen = kNone;             // the place of an island that has opened, until he has seen that
  bool QuestEndBack = false;      // the season ended while he played
  QuestTabelParams TabelParamsSave;
  QuestCityUnLock CityunLock;
  void ResetCityunLock();
  void AddStars(int stars);  // that a mission of the machine's city has brought
  int CLevelStar = 0;        // what the last city's missions brought
  bool PassLvUP = false;     // the pass has reached a level that the island still shows
  bool RevertQuest = false;
  bool HasSeenFinger = false;  // that points to where he can begin anew
  void LeaveAll();             // with a logout: another player may follow

  std::int64_t& QuestRookieTime() override { return rookieTime_; }
  int& OpenQuestGuide() override { return openQuestGuide_; }
  bool& FinishedRookieIsland() override { return finishedRookieIsland_; }
  std::int64_t IslandPrize() const override;

  // --- As configured; the first rows stand in for unknown ones, none for all of them ---
  const QuestChapterCfg* GetQuestChapterCfg(int landID) const;
  const QuestStampNCfg* GetQuestStampNameCfg(int stampID) const;
  static int IconOf(int eventID);  // of a mission

 private:
  void OnInit() override;

  msg::Sub<PlatEvent::Rsp_NewIslandQuest> data_;
  List<PlatEvent::NewIsland> islands_;
  List<PlatEvent::NewCity> cities_;
  List<PlatEvent::MissionInfo> missions_;
  msg::Sub<PlatEvent::UserPassInfo> pass_;
  std::optional<QuestConfig> config_;
  bool isInQuest_ = false, isInQuestRookie_ = false, openChapter_ = false, finishedRookieIsland_ = false;
  std::int64_t rookieTime_ = 0;
  int openQuestGuide_ = 0;
};
QuestModel& Journey();
