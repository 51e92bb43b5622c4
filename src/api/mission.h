#pragma once
// Missions, passes of new machines, tasks for new players.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct DailyMission;
struct GoodsCfg;
struct MissionInfo;
struct MissionSpeed;
struct Rsp_CollectPassAward;
struct Rsp_MissionGear;
struct PassInfo;
struct Rsp_NotifyUserPassInfo;
struct Rsp_OutNewThemeCard;
struct Rsp_UnlockNewThemePass;
struct Update_UserMissionInfo;
struct UserPassInfo;
struct WeekMission;
}  // namespace PlatEvent

// Pages of the missions' panel. `None` is the page of the mission pass, which lists no missions.
enum class PointMissionID { None, Daily, Weekly };

// One bit for each level of a pass: 1 if the reward was collected. Each number has the bits of 63 levels, since the
// sign bit isn't used. `gold` and `diamond` are the paid tracks.
struct PassStatus {
  std::vector<std::int64_t> free, gold, diamond;
};

// Kinds of missions in the server's messages.
enum class MissionKind { Daily = 1, Weekly = 2, Quest = 4, NewSlots = 5, NewTask = 6, Legend = 7 };
// The screen that shows a mission's text. Each screen has its own colours for the text.
enum class MissionText { Daily = 1, Weekly = 2, Quest = 3, NewTask = 6 };
namespace MissionStatus {
enum : std::int32_t { kRunning, kDone, kCollected };  // kDone: the reward is unclaimed
}

struct MissionTypeOut;

struct IMissionSystem {
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  static PassStatus UpdatePassStatus(const PlatEvent::UserPassInfo& data);
  static bool IsLevelReceive(const std::vector<std::int64_t>& statusArray, int level);

  // updates all daily and weekly missions with the progress that the server has sent
  virtual void ParseRspNormalTask() = 0;
  // updates one mission with the progress that the server has sent
  virtual void ParseTask(PlatEvent::MissionInfo& mission, MissionKind kind) = 0;
  // returns a text that says what the player has to do for the mission, such as "Spin 50 times"
  virtual std::string GetConfidtionStr(const PlatEvent::MissionInfo& mission, MissionText place) = 0;
  virtual int GetIconIdx(int eventID, MissionText place) = 0;

  // --- Levels of a pass. `type`: the pass, as in CPassInfo (api/passes.h); 1 is the mission pass ---
  virtual void ReadOlderGoods(PlatEvent::PassInfo& pass) = 0;  // converts rewards in an old format
  virtual int GetPassCount(int type) = 0;                      // returns the number of levels of the pass
  virtual int PassNowLevelExp(const PlatEvent::UserPassInfo& pass) = 0;
  virtual int PassNowLevelNeedExp(const PlatEvent::UserPassInfo& pass) = 0;
  virtual int GetUnclaimedPass(int type, int startIndex) = 0;
  virtual Goods GetSomePassLevelFFReward(int startLevel, int endLevel, int plusFlag, int type) = 0;
  // Returns the unclaimed rewards of these levels. `integration`: adds up equal rewards.
  virtual Goods GetSomePassLevelReward(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration,
                                       int type, int plusFlag) = 0;
  virtual int GetCanCollectNum(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration, int type,
                               int plusFlag) = 0;
  virtual void OpenMission(PointMissionID page) = 0;  // opens the missions at that page; None: at the page of the pass

 protected:
  ~IMissionSystem() = default;
};

struct INewSlotsPassSystem {
  virtual void EnterSlotsReq() = 0;  // requests the pass of the machine that the player has entered
  virtual void InitNewSlotsData() = 0;
  virtual bool IsNewSlotsTheme(int playID) = 0;  // true while the machine `playID` has a pass
  virtual bool IsNewSlotsUnLock(int playID) = 0;
  virtual int GetNewSlotsThemeID() = 0;                 // the machine that has a pass now; 0: none
  virtual void UpdateMission() = 0;                     // applies the progress that the server has sent
  virtual std::vector<int> GetNewSlotsList() = 0;       // machines whose pass can still be bought
  virtual double GetNewSlotsPassPrice(int playID) = 0;  // price in dollars; 0: the pass isn't for sale
  virtual void OpenNewSlotsPass(int playID) = 0;

 protected:
  ~INewSlotsPassSystem() = default;
};

struct INewTaskSystem {
  virtual void SetShowNewTask() = 0;   // updates whether the tasks for new players are shown
  virtual int GetAllCollectNum() = 0;  // number of unclaimed rewards
  virtual void UpdateMission() = 0;    // applies the progress that the server has sent

 protected:
  ~INewTaskSystem() = default;
};

struct IMissionModel {
  template <class T>
  using List = std::vector<msg::Sub<T>>;

  int CurThemeID = 0;  // the current machine
  // State that the mission panels share.
  bool MissionUIInNetDirty = false;  // true: a reward was requested, and the reply is pending
  bool IsPlayAnim = false;           // true: a panel is showing a reward
  bool IsPlayingGuide = false;

  // The player's missions. None until the server has sent them.
  virtual msg::Sub<PlatEvent::DailyMission> DailyMission() const = 0;
  virtual void DailyMission(const msg::Sub<PlatEvent::DailyMission>& missions) = 0;
  virtual msg::Sub<PlatEvent::WeekMission> WeekMission() const = 0;
  virtual void WeekMission(const msg::Sub<PlatEvent::WeekMission>& missions) = 0;
  virtual const List<PlatEvent::MissionSpeed>& UpdateMissionInfo() const = 0;  // all progress that the server has sent
  virtual const MissionTypeOut* misstionType() const = 0;  // texts for each kind of mission; none before the login

  virtual bool IsFinishDailyMission() { return false; }  // true: the rewards of all missions of the day are collected
  virtual void Reset() = 0;
  virtual void NotifyPlusLv(int levels) = 0;  // sets after how many levels the paid pass is offered again
  virtual msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const = 0;
  virtual void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  // Merges the update into the saved progress.
  virtual void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>& update) = 0;
  // Deletes the saved progress of these missions, since new missions may have the same IDs.
  virtual void ForgetProgress(MissionKind kind) = 0;

 protected:
  ~IMissionModel() = default;
};

// --- Panel data ---

// Data for the panels that collect the rewards of a pass.
struct UIPassCollectData : UIPanelData {
  msg::Sub<PlatEvent::UserPassInfo> userPassInfo;
  int CollectLevel = -1;  // -1: all levels with unclaimed rewards
  int IsPlus = 0;         // the track that the level's reward is on; 0: the free track, 1 or more: a paid one
  int type = 1;           // 1: the mission pass, 10: the holiday pass
};

// --- Events ---

struct UpdateMissionEvent {};
struct MisssionGearEvent {
  msg::Sub<PlatEvent::Rsp_MissionGear> msg;
};
struct RspCollectPassAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectPassAward> Msg;
};
struct RspCollectPassAwardEndEvent {};
struct RspNotifyUserPassInfoEvent {
  msg::Sub<PlatEvent::Rsp_NotifyUserPassInfo> msg;
};
struct RspCollectGoldPassExchangeEvent {};
struct RspOutNewThemeCardEvent {
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};
struct RspUnlockNewThemePass {
  msg::Sub<PlatEvent::Rsp_UnlockNewThemePass> msg;
};

// --- Panel data ---

struct UINewSlotsPassBuyData : UIPanelData {
  enum class OpenSource { PassView, Entry, Banner };
  OpenSource openSource = OpenSource::Entry;
  int themeID = 0;
  std::function<void()> closeBack;  // called when the panel has closed
};
