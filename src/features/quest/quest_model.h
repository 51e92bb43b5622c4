#pragma once
// The quest's data from the server, and data that the quest's screens pass to each other.

#include "api/quest.h"
#include "features/quest/quest_config.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "ui/popup/unseen_rewards.h"

namespace PlatEvent {
struct UserRankPointsInfo;
}

namespace QuestStatus {
enum : std::int32_t { kLocked, kOpen, kFinished };  // status of islands and cities
}

// Island and city of the current machine.
struct QuestTabelParams {
  int chapterID = 0, islandID = 0, cityID = 0;
};
// What the player has won in a city, until the island has shown it.
struct QuestCityUnLock {
  static constexpr int kNone = -1;
  int cityID = kNone;
  bool isUnlock = false;  // true: the new stars have opened the city's chest and the next city
  int addStar = 0;
};

// Progress on an island's wheel:
// - `percent`: the way to the next spin
// - `reached`: spins earned so far
// - `all`: spins that the island offers
struct WheelWay {
  int percent = 100, reached = 0, all = 0;
};

class QuestModel : public AbstractModel, public IQuestModel {
 public:
  template <class T>
  using List = std::vector<msg::Sub<T>>;
  static constexpr int kNone = -1;

  // --- Data from the server; null or empty until they arrive ---
  void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>& data) override;
  const msg::Sub<PlatEvent::Rsp_NewIslandQuest>& QuestData() const { return data_; }
  const List<PlatEvent::NewIsland>& CurIslandInfo() const { return islands_; }
  const List<PlatEvent::NewCity>& CurCityInfo() const { return cities_; }
  List<PlatEvent::MissionInfo> CurMissions() const override { return missions_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return pass_; }
  void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& pass) { pass_ = pass; }
  // the season's ranking, followed by the player's own entry
  List<PlatEvent::UserRankPointsInfo> RankLst;
  void SetRankPoints(std::int64_t player, std::int64_t points);
  msg::Sub<PlatEvent::Rsp_RankCommonEnd> EndMsg;  // a season's result that the player hasn't seen yet
  std::int64_t QuestRankCoin = 0;  // the ranking's pool of coins, shared by the best players when the season ends
  static constexpr UnseenRewards::SeasonEnd<PlatEvent::Rsp_RankCommonEnd> kSeasonEnd{"QuestEnd"};

  msg::Sub<PlatEvent::NewIsland> Island(int islandID) const;
  msg::Sub<PlatEvent::NewIsland> OpenIsland() const { return Island(CurOpenIslandID); }
  int GetQuestStars() const { return pass_ ? *pass_->exp : 0; }
  bool IsChestOpen(std::size_t city) const;  // `city` is an index into CurCityInfo
  void OpenChest(std::size_t city);
  // True once the last city has stars. Then the island's wheel is open.
  bool IsIslandPlayed() const { return !cities_.empty() && cities_.back()->cityStar > 0; }
  WheelWay WayToWheelSpin() const;
  bool IsWheelDone() const;  // true: the player has used all spins of the wheel

  // --- Where the player is ---
  bool IsInQuest() const override { return isInQuest_; }
  void IsInQuest(bool in) { isInQuest_ = in; }
  bool IsInQuestRookie() const override { return isInQuestRookie_; }
  void IsInQuestRookie(bool in) { isInQuestRookie_ = in; }
  bool OpenChapter() const override { return openChapter_; }
  void OpenChapter(bool open) { openChapter_ = open; }
  int CurOpenIslandID = kNone;
  int GoToIslandSceneID = kNone;  // ID of the machine to enter after leaving the current one
  int NewIslandIndex = kNone;     // index of an island that has just opened; kNone once the map has shown it
  // true: the season ended while the player was in a machine, which now leads back to the lobby
  bool QuestEndBack = false;
  QuestTabelParams TabelParamsSave;
  QuestCityUnLock CityunLock;
  void ResetCityunLock();
  void AddStars(int stars);  // adds a mission's stars to the current city
  int CLevelStar = 0;        // stars just won in a city, which also count for the Star Journey event
  bool PassLvUP = false;  // true: the pass has reached a new level, which the player sees on the return to the island
  bool RevertQuest = false;
  bool HasSeenFinger = false;  // true: a finger has already pointed at the restart button
  void Reset();                // drops all data, as another player may log in

  std::int64_t QuestRookieTime = 0;  // when the island for new players closes, in Unix milliseconds
  // How far the guide has led a new player to the journey, the page with the quests:
  // - 1: the lobby must open the journey
  // - 2: the journey is open, and must show its own guide
  // - 3: that guide has opened
  int OpenQuestGuide = 0;
  bool OpenGuidedQuest() override;
  bool FinishedRookieIsland() const override { return finishedRookieIsland_; }
  void FinishedRookieIsland(bool finished) { finishedRookieIsland_ = finished; }
  std::int64_t IslandPrize() const override;

  // --- Configuration; an unknown ID yields island 2 or stamp 101, or null if there is none ---
  const QuestChapterCfg* GetQuestChapterCfg(int landID) const;
  const QuestStampNCfg* GetQuestStampNameCfg(int stampID) const;
  static int IconOf(int eventID);  // number of the icon for missions of this kind

 private:
  void OnInit() override;

  msg::Sub<PlatEvent::Rsp_NewIslandQuest> data_;
  List<PlatEvent::NewIsland> islands_;
  List<PlatEvent::NewCity> cities_;
  List<PlatEvent::MissionInfo> missions_;
  msg::Sub<PlatEvent::UserPassInfo> pass_;
  std::optional<QuestConfig> config_;
  bool isInQuest_ = false, isInQuestRookie_ = false, openChapter_ = false, finishedRookieIsland_ = false;
};
QuestModel& Journey();
