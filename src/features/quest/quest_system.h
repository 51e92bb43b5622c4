#pragma once
// Leads through the journey: from the lobby to the map, to an island, into a city's machine, and back.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "features/quest/quest_clouds.h"
#include "features/quest/quest_model.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

class QuestSystem : public AbstractSystem, public IQuestSystem {
 public:
  // --- Opening: each function requests data, and the reply opens the screen ---
  void OpenQuestChapter() override;
  void OpenQuestIsland(int islandID);
  void EnterQuestTheme(int islandID, int cityID, int sceneID);
  void Restart();  // restarts the journey, after all cities have been played

  void DrawClouds();  // stops the music, and hides the screen behind clouds while the next page loads
  void LiftClouds();

  // --- In a machine ---
  void EnterTableExtra() override;
  void CheckSpinFinsh() override;
  void ParseMissionState();  // marks finished missions as collected, and adds their stars to the player's stars
  void Skip(int missionID);  // finishes a mission at once, which costs tickets

  // --- Leaving a machine ---
  void LeaveMachine() override;
  void ArriveFromMachine() override;

  // --- The new players' island, which comes before the journey ---
  void LoadRookieIslandFinished() override;
  bool CheckIsNew() override;
  std::string GetIconPath() override { return CheckIsNew() ? "19_1" : "19"; }

  // --- The player's state ---
  int GetLastCityID() const;           // the island's last city that is open and unfinished, or -1 if there is none
  int GetLastIslandID() const;         // the last open island
  int GetQuestWheelSpinState() const;  // number of unused spins of the island's wheel
  // The coins that the ranking's best players will share, as the lobby shows them. The number changes once a day.
  std::int64_t GetQuestEntryRankCoin() const;
  int UnopenedCases() const;    // number of unopened travel cases (packs of stamps) and unused wild stamps
  int UnclaimedInPass() const;  // number of unclaimed rewards in the journey's pass

  bool ShowInvitation(PopScene at);
  bool ShowNewIsland(PopScene at);
  bool ShowRankEnd(PopScene at);
  bool ShowIsland(PopScene at) { return at == PopScene::SpinFinish && PopIsland(); }

 private:
  enum class Wanted { Nothing, Chapter, Island, City };  // the screen that opens with the next reply
  // Requests that the game sends without a press by the player. Their replies open no screen.
  enum class Quiet { Nothing, RookieIsland, Journey };
  enum class News { None, Wheel, NextCity, CityFinished };

  void OnInit() override;
  // Parts of OnInit: what the journey does when missions, its pass or its ranking change.
  void FollowMissions();
  void FollowPass();
  void FollowRanking();
  void RegisterPurchases();  // tells the shop which passes the player owns, and thanks for new ones
  void Ask(Wanted wanted, int islandID, int cityID = QuestModel::kNone);
  void TakeQuietReply(const PlatEvent::Rsp_NewIslandQuest& answer);
  void TakeAnswer(const PlatEvent::Rsp_NewIslandQuest& answer);
  Task<> Open(Wanted wanted, int islandID);
  void OpenIsland(int islandID);
  void OpenMap();
  void EnterMachine();
  void ShowMissions();
  Task<> ShowNews();
  bool PopIsland();

  Wanted wanted_ = Wanted::Nothing;
  ButtonRequest asking_{*this, PlatEvent::GET_NEW_ISLAND_CITY_INFO};
  int sceneID_ = 0;  // machine of the city that the player wants to enter
  Quiet quiet_ = Quiet::Nothing;
  News news_ = News::None;  // what finished missions have opened, shown after the spin
  int skipped_ = 0;         // ID of the mission that the player pays to skip
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  Ref<QuestClouds> clouds_;
  bool isPopUp_ = false;     // true: the requested island opens by itself, as a reminder
  bool isOnTheWay_ = false;  // true: the player is coming back from a machine, and clouds hide the screen
  bool isOpening_ = false;   // true: the requested data has arrived, and its screen opens in a moment
};
QuestSystem& JourneyGuide();
