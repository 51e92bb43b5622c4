#pragma once
// Leads through the journey: from the lobby to the map, to an island, into a city's machine, and back.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "features/quest/quest_clouds.h"
#include "features/quest/quest_model.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/one_at_a_time.h"

class QuestSystem : public AbstractSystem, public IQuestSystem {
 public:
  // --- The way there. Each asks the server, and its answer opens what was wanted ---
  void OpenQuestChapter() override;
  void OpenQuestIsland(int islandID);
  void EnterQuestTheme(int islandID, int cityID, int sceneID);
  void StartAnew();  // all islands from the beginning, when every city was played

  // --- In a machine ---
  void EnterTableExtra() override;
  void CheckSpinFinsh() override;
  void ParseMissionState();  // what the finished missions bring
  void Skip(int missionID);  // for tickets

  // --- The way back ---
  void LeaveMachine() override;
  void ArriveFromMachine() override;

  // --- Who is new has an island of his own first ---
  void LoadRookieIslandFinished() override;
  bool CheckIsNew() override;
  std::string GetIconPath() override { return CheckIsNew() ? "19_1" : "19"; }

  // --- How he stands ---
  int GetLastCityID() const;                   // the furthest that is open and not finished; -1: none
  int GetLastIslandID() const;                 // the furthest that is open
  int GetQuestWheelSpinState() const;          // spins of the island's wheel that wait
  std::int64_t GetQuestEntryRankCoin() const;  // the same for a whole day
  int WaitingCases() const;                    // cases and wild stamps of the album
  int WaitingInPass() const;                   // its rewards

  bool ShowInvitation(PopScene at);
  bool ShowNewIsland(PopScene at);
  bool ShowRankEnd(PopScene at);
  bool ShowIsland(PopScene at) { return at == PopScene::SpinFinish && PopIsland(); }

 private:
  enum class Wanted { Nothing, Chapter, Island, City };  // what the next answer opens
  // What the next answer about the journey is for, without opening anything.
  enum class Quiet { Nothing, RookieIsland, Journey };
  enum class News { None, Wheel, NextCity, CityFinished };

  void OnInit() override;
  void Ask(Wanted wanted, int islandID, int cityID = QuestModel::kNone);
  void GoOnQuietly(const PlatEvent::Rsp_NewIslandQuest& answer);
  void TakeAnswer(const PlatEvent::Rsp_NewIslandQuest& answer);
  void OpenIsland(int islandID);
  void OpenMap();
  void EnterMachine();
  void ShowMissions();
  Task<> TellNews();
  bool PopIsland();

  Wanted wanted_ = Wanted::Nothing;
  OneAtATime asking_{*this, PlatEvent::GET_NEW_ISLAND_CITY_INFO};
  int sceneID_ = 0;  // the machine that the next city is
  Quiet quiet_ = Quiet::Nothing;
  News news_ = News::None;  // waits until the turn is over
  int skipped_ = 0;         // the mission that tickets finish
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  Ref<QuestClouds> clouds_;
  bool isOnTheWay_ = false;  // back from a machine: the clouds are there already
  bool isOpening_ = false;   // the answer is there, and what it leads to comes in a moment
};
QuestSystem& JourneyGuide();
