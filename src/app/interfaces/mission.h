#pragma once
// Missions, passes of new machines, tasks of new players.

#include <map>

#include "app/events/kinds.h"
#include "protocol/message.h"

// What is collected of a pass: 63 levels in each number. Gold and diamond are its paid tracks.
struct PassStatus {
  std::vector<std::int64_t> free, gold, diamond;
};

struct IMissionSystem {
  static PassStatus UpdatePassStatus(const PlatEvent::UserPassInfo& data);
  static bool IsLevelReceive(const std::vector<std::int64_t>& statusArray, int level);

  virtual void ParseRspNormalTask() = 0;  // applies the progress that the server told
  // The rewards of these levels that are still to be collected. `integration` adds up what is alike.
  virtual std::vector<msg::Sub<PlatEvent::GoodsCfg>> GetSomePassLevelReward(int startLevel, int endLevel,
                                                                            bool hasNormal, bool hasPlus,
                                                                            bool integration, int type,
                                                                            int plusFlag) = 0;
  virtual int GetCanCollectNum(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration, int type,
                               int plusFlag) = 0;
  virtual void OpenMission(PointMissionID page) = 0;

 protected:
  ~IMissionSystem() = default;
};

struct INewSlotsPassSystem {
  virtual void EnterSlotsReq() = 0;  // a machine was entered
  virtual void InitNewSlotsData() = 0;
  virtual bool IsNewSlotsTheme(int playID) = 0;  // its pass runs
  virtual bool IsNewSlotsUnLock(int playID) = 0;
  virtual int GetNewSlotsThemeID() = 0;  // 0: none

 protected:
  ~INewSlotsPassSystem() = default;
};

struct INewTaskSystem {
  virtual void SetShowNewTask() = 0;   // finds out whether the tasks of new players are shown
  virtual int GetAllCollectNum() = 0;  // rewards that wait

 protected:
  ~INewTaskSystem() = default;
};

struct IMissionModel {
  int CurThemeID = 0;                                    // the machine that is played
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  virtual void Reset() = 0;
  virtual int& NotifyPlusLv() = 0;  // every so many levels of the pass, its purchase is offered
  virtual msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const = 0;
  virtual void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  virtual msg::Sub<PlatEvent::Rsp_MissionGear>& MissionGear() = 0;
  // Merges the progress into what is known.
  virtual void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>& update) = 0;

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
