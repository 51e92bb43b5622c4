#pragma once
// The island journey ("quest"): missions in machines lead from city to city, and from island to island.

#include "framework/architecture.h"
#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MissionInfo;
struct Rsp_CollectRankReward;
struct Rsp_NewIslandQuest;
struct Rsp_RankCommonEnd;
struct UserPassInfo;
}  // namespace PlatEvent

struct IQuestSystem {
  virtual void EnterTableExtra() = 0;    // tells the server for which mission the player has entered the machine
  virtual void LeaveMachine() = 0;       // starts the transition from a machine to the quest's page
  virtual void ArriveFromMachine() = 0;  // ends the transition from a machine, and opens the quest's page
  virtual void CheckSpinFinsh() = 0;     // called after a spin and its features, once their pop-ups have closed
  virtual void LoadRookieIslandFinished() = 0;
  virtual bool CheckIsNew() = 0;  // true: the island for new players is open
  virtual void OpenQuestChapter() = 0;
  virtual std::string GetIconPath() = 0;

 protected:
  ~IQuestSystem() = default;
};

struct IQuestModel {
  bool HasSpin = false;        // true: the player has spun in a machine that was entered from the quest's page
  bool IsRookieGuide = false;  // true: the guide is leading a new player to the first spin
  // Returns true if the player is on the panels of the quest (the island journey), or in one of the quest's machines.
  virtual bool IsInQuest() const = 0;
  // Returns true if the player is on the panels of the island for new players, or in one of this island's machines.
  virtual bool IsInQuestRookie() const = 0;
  // Saves the data that the message contains: islands, cities or missions, depending on its type.
  virtual void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>& data) = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const = 0;
  virtual std::vector<msg::Sub<PlatEvent::MissionInfo>> CurMissions() const = 0;  // missions in the current machine
  virtual bool OpenChapter() const = 0;  // true: the player has opened the list of islands ("chapters") today
  // Called when the lobby opens. Returns true if a guide has led a new player here, and the lobby must open the
  // journey, the page with the quests.
  virtual bool OpenGuidedQuest() = 0;
  virtual bool FinishedRookieIsland() const = 0;
  // coins for finishing the island's last city; 0: not known yet
  virtual std::int64_t IslandPrize() const { return 0; }

 protected:
  ~IQuestModel() = default;
};

// --- Events ---

struct IslandDoubleSpinUpdate {};
struct QuestRankEndEvent {
  msg::Sub<PlatEvent::Rsp_RankCommonEnd> msg;
};
struct RspCollectRankRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectRankReward> msg;
};
struct CloseQuestChapterEvent {};
