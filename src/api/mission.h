#pragma once
// Missions, passes of new machines, tasks of new players.

#include <map>

#include "engine/node.h"
#include "framework/architecture.h"
#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct DailyMission;
struct GoodsCfg;
struct MissionInfo;
struct MissionSpeed;
struct NewThemePassCfg;
struct NewThemePassInfo;
struct NewThemePubCfg;
struct RewardInfo;
struct Rsp_CacheNewThemeID;
struct Rsp_ColNMCardReward;
struct Rsp_ColNewThemePassReward;
struct Rsp_CollectMissionAward;
struct Rsp_CollectNewbieMF;
struct Rsp_CollectPassAward;
struct Rsp_GetMissionInfo;
struct Rsp_GoldExchangePass;
struct Rsp_MissionGear;
struct PassInfo;
struct Rsp_NoticeUserNewThemePassInfo;
struct Rsp_NotifyUserPassInfo;
struct Rsp_OutNewThemeCard;
struct Rsp_UnlockNewThemePass;
struct Update_UserMissionInfo;
struct UserNewThemeInfo;
struct UserPassInfo;
struct WeekMission;
}  // namespace PlatEvent

enum class PointMissionID { None, Daily, Weekly };  // the pages of the missions; None: the pass

// What is collected of a pass: 63 levels in each number. Gold and diamond are its paid tracks.
struct PassStatus {
  std::vector<std::int64_t> free, gold, diamond;
};

// Whose progress the server tells.
enum class MissionKind { Daily = 1, Weekly = 2, Quest = 4, NewSlots = 5, NewTask = 6, Legend = 7 };
// Where a mission's words are read: each place has its colours.
enum class MissionText { Daily = 1, Weekly = 2, Quest = 3, NewTask = 6 };
namespace MissionStatus {
enum : std::int32_t { kRunning, kDone, kCollected };  // a done one's reward waits
}

struct MissionTypeOut;  // api/config_texts/missions.h

struct IMissionSystem {
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  static PassStatus UpdatePassStatus(const PlatEvent::UserPassInfo& data);
  static bool IsLevelReceive(const std::vector<std::int64_t>& statusArray, int level);

  virtual void ParseRspNormalTask() = 0;  // applies the progress that the server told
  virtual void ParseTask(PlatEvent::MissionInfo& mission, MissionKind kind) = 0;  // the same to this one
  virtual std::string GetConfidtionStr(const PlatEvent::MissionInfo& mission, MissionText place) = 0;  // what to do
  virtual int GetIconIdx(int eventID, MissionText place) = 0;

  // --- Levels of passes; a type is a CPassInfo, 1 is that of the missions ---
  virtual void ReadOlderGoods(PlatEvent::PassInfo& pass) = 0;  // of levels that name theirs in an older form alone
  virtual int GetPassCount(int type) = 0;                      // its last level
  virtual int PassNowLevelExp(const PlatEvent::UserPassInfo& pass) = 0;
  virtual int PassNowLevelNeedExp(const PlatEvent::UserPassInfo& pass) = 0;
  virtual int GetUnclaimedPass(int type, int startIndex) = 0;
  virtual Goods GetSomePassLevelFFReward(int startLevel, int endLevel, int plusFlag, int type) = 0;
  // The rewards of these levels that are still to be collected. `integration` adds up what is alike.
  virtual Goods GetSomePassLevelReward(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration,
                                       int type, int plusFlag) = 0;
  virtual int GetCanCollectNum(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration, int type,
                               int plusFlag) = 0;
  virtual void OpenMission(PointMissionID page) = 0;  // None: the pass

 protected:
  ~IMissionSystem() = default;
};

struct INewSlotsPassSystem {
  virtual void EnterSlotsReq() = 0;  // a machine was entered
  virtual void InitNewSlotsData() = 0;
  virtual bool IsNewSlotsTheme(int playID) = 0;  // its pass runs
  virtual bool IsNewSlotsUnLock(int playID) = 0;
  virtual int GetNewSlotsThemeID() = 0;                 // 0: none
  virtual void UpdateMission() = 0;                     // applies the progress that the server told
  virtual std::vector<int> GetNewSlotsList() = 0;       // whose pass can still be bought
  virtual double GetNewSlotsPassPrice(int playID) = 0;  // 0: it is not sold
  virtual void OpenNewSlotsPass(int playID) = 0;

 protected:
  ~INewSlotsPassSystem() = default;
};

struct INewTaskSystem {
  virtual void SetShowNewTask() = 0;   // finds out whether the tasks of new players are shown
  virtual int GetAllCollectNum() = 0;  // rewards that wait
  virtual void UpdateMission() = 0;    // applies the progress that the server told

 protected:
  ~INewTaskSystem() = default;
};

struct IMissionModel {
  template <class T>
  using List = std::vector<msg::Sub<T>>;

  int CurThemeID = 0;  // the machine that is played
  // What the mission panels share.
  bool MissionUIInNetDirty = false;  // a reward was asked for
  bool IsPlayAnim = false;           // one is being shown
  bool IsPlayingGuide = false;

  // None before the server has told them.
  virtual msg::Sub<PlatEvent::DailyMission> DailyMission() const = 0;
  virtual void DailyMission(const msg::Sub<PlatEvent::DailyMission>& missions) = 0;
  virtual msg::Sub<PlatEvent::WeekMission> WeekMission() const = 0;
  virtual void WeekMission(const msg::Sub<PlatEvent::WeekMission>& missions) = 0;
  virtual const List<PlatEvent::MissionSpeed>& UpdateMissionInfo() const = 0;  // all progress that was told
  virtual const MissionTypeOut* misstionType() const = 0;                      // their words; none before the login

  virtual bool IsFinishDailyMission() { return false; }  // he is through with those of the day
  virtual void Reset() = 0;
  virtual int& NotifyPlusLv() = 0;  // every so many levels of the pass, its purchase is offered
  virtual msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const = 0;
  virtual void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  virtual msg::Sub<PlatEvent::Rsp_MissionGear>& MissionGear() = 0;
  // Merges the progress into what is known.
  virtual void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>& update) = 0;
  // The server tells these missions anew. Those that follow a finished one bear its numbers, but not its progress.
  virtual void ForgetProgress(MissionKind kind) = 0;

 protected:
  ~IMissionModel() = default;
};

struct INewSlotsPassModel {
  virtual std::map<int, msg::Sub<PlatEvent::NewThemePassCfg>>& PassCfgs() = 0;
  virtual std::map<int, msg::Sub<PlatEvent::NewThemePassInfo>>& PassInfos() = 0;
  virtual std::map<int, msg::Sub<PlatEvent::UserNewThemeInfo>>& NewSlotsInfos() = 0;
  virtual std::map<int, msg::Sub<PlatEvent::NewThemePubCfg>>& PubCfgs() = 0;
  virtual void SaveLastOpenPassInfo() = 0;  // the player has seen them as they are

 protected:
  ~INewSlotsPassModel() = default;
};

struct INewTaskModel {
  virtual bool IsShowNewTask() const = 0;
  virtual void IsShowNewTask(bool show) = 0;  // ShowNewTaskChangeEvent

 protected:
  ~INewTaskModel() = default;
};

// --- Panel data ---

// Both panels that collect rewards of a pass.
struct UIPassCollectData : UIPanelData {
  msg::Sub<PlatEvent::UserPassInfo> userPassInfo;
  int CollectLevel = -1;  // -1: all that are due
  int IsPlus = 0;         // the side of that level
  int type = 1;           // 1: the pass of the missions, 10: of the holiday
};

// --- Events ---

struct RspMissionInfoEvent {
  msg::Sub<PlatEvent::Rsp_GetMissionInfo> msg;
};
struct RspCollectMissionEvent {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
};
struct UpdateMissionEvent {};
struct UpdateDailyMissionInfoEvent {};
struct UpdateWeeklyMissionInfoEvent {};
struct TipsMissionEvent {
  msg::Sub<PlatEvent::MissionInfo> info;
  PointMissionID missionID{};
};
struct MisssionGearEvent {
  msg::Sub<PlatEvent::Rsp_MissionGear> msg;
};
struct ShowMissionFrameWorkEvent {};
struct ClsoeMissionAwardEvent {};
struct ClsoeMissionDailyEvent {};
struct RspCollectPassAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectPassAward> Msg;
};
struct RspCollectPassAwardEndEvent {};
struct RspNotifyUserPassInfoEvent {
  msg::Sub<PlatEvent::Rsp_NotifyUserPassInfo> msg;
};
struct RspGoldExchangePassEvent {
  msg::Sub<PlatEvent::Rsp_GoldExchangePass> Msg;
};
struct RspCollectGoldPassExchangeEvent {};
struct RspOpenPassChestNormalEvent {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
};
struct ShowUIPassLevelUpEvent {};
struct PassCollectEvent {
  bool isShow = false;
};
struct PassCollectPlusEvent {
  bool isShow = false;
};
struct PassShowTipEvent {
  Ref<Node> Parent;
  int IsPlus = 0;
  std::string Value;
  int Index = 0;
  int Count = 0;
  float TextScale = 0;
  bool isCoin = false;
  std::int64_t coinNum = 0;
};
struct PassShowTipUnlockEvent {
  Ref<Node> Parent;
  int Level = 0;
  bool Active = false;
  float YOffset = 0;
};
struct RspCollectOneTimePassRewardEvent {};
struct RspNotifyUserOTPassInfoEvent {};
struct RspNewSlotsResetEvent {};
struct ColNMCardRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColNMCardReward> msg;
};
struct RspCollectNewbieMFEvent {
  msg::Sub<PlatEvent::Rsp_CollectNewbieMF> msg;
};
struct GrowthFUndPassBuyCollectEvent {};
struct RspOutNewThemeCardEvent {
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};
struct RspGetNewSlotsPassNotifyEvent {};
struct RspNewSlotsPassNotify {
  msg::Sub<PlatEvent::Rsp_NoticeUserNewThemePassInfo> msg;
};
struct RspNewSlotsPassReward {
  msg::Sub<PlatEvent::Rsp_ColNewThemePassReward> msg;
};
struct RspUnlockNewThemePass {
  msg::Sub<PlatEvent::Rsp_UnlockNewThemePass> msg;
};
struct RspBuyNewThemeRsp {
  msg::Sub<PlatEvent::Rsp_CacheNewThemeID> msg;
};

// Commands that only announce it.
using PassCollectCommand = Publish<PassCollectEvent>;
using PassCollectPlusCommand = Publish<PassCollectPlusEvent>;
using PassShowTipCommand = Publish<PassShowTipEvent>;
using PassShowTipUnlockCommand = Publish<PassShowTipUnlockEvent>;
using UpdateDailyMissionInfoCommand = Publish<UpdateDailyMissionInfoEvent>;
using UpdateWeeklyMissionInfoCommand = Publish<UpdateWeeklyMissionInfoEvent>;

// --- What its panels are opened with ---

struct UINewSlotsPassBuyData : UIPanelData {
  enum class OpenSource { PassView, Entry, Banner };
  OpenSource openSource = OpenSource::Entry;
  int themeID = 0;
  std::function<void()> closeBack;  // when it has closed
};
