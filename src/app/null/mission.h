#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/mission.h"
#include "framework/architecture.h"

class NullMissionSystem : public AbstractSystem, public IMissionSystem {
  void OnInit() override {}
  void ParseRspNormalTask() override {}
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> GetSomePassLevelReward(int, int, bool, bool, bool, int, int) override {
    return {};
  }
  int GetCanCollectNum(int, int, bool, bool, bool, int, int) override { return 0; }
  void OpenMission(PointMissionID) override {}
};

class NullNewSlotsPassSystem : public AbstractSystem, public INewSlotsPassSystem {
  void EnterSlotsReq() override {}
  void OnInit() override {}
  void InitNewSlotsData() override {}
  bool IsNewSlotsTheme(int) override { return false; }
  bool IsNewSlotsUnLock(int) override { return true; }
  int GetNewSlotsThemeID() override { return 0; }
};

class NullNewTaskSystem : public AbstractSystem, public INewTaskSystem {
  void OnInit() override {}
  void SetShowNewTask() override {}
  int GetAllCollectNum() override { return 0; }
};

class NullMissionModel : public AbstractModel, public IMissionModel {
  void OnInit() override {}
  void TakeConfig(const std::string&) override {}
  void Reset() override {}
  int& NotifyPlusLv() override { return notifyPlusLv_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return userPassInfo_; }
  void UserPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) override { userPassInfo_ = info; }
  msg::Sub<PlatEvent::UserPassInfo> userPassInfo_;
  msg::Sub<PlatEvent::Rsp_MissionGear>& MissionGear() override { return missionGear_; }
  void SaveMissionInfo(const msg::Sub<PlatEvent::Update_UserMissionInfo>&) override {}
  int notifyPlusLv_ = 0;
  msg::Sub<PlatEvent::Rsp_MissionGear> missionGear_;
};

class NullNewSlotsPassModel : public AbstractModel, public INewSlotsPassModel {
  void OnInit() override {}
  std::map<int, msg::Sub<PlatEvent::NewThemePassCfg>>& PassCfgs() override { return passCfgs_; }
  std::map<int, msg::Sub<PlatEvent::NewThemePassInfo>>& PassInfos() override { return passInfos_; }
  std::map<int, msg::Sub<PlatEvent::UserNewThemeInfo>>& NewSlotsInfos() override { return newSlotsInfos_; }
  std::map<int, msg::Sub<PlatEvent::NewThemePubCfg>>& PubCfgs() override { return pubCfgs_; }
  void SaveLastOpenPassInfo() override {}
  std::map<int, msg::Sub<PlatEvent::NewThemePassCfg>> passCfgs_;
  std::map<int, msg::Sub<PlatEvent::NewThemePassInfo>> passInfos_;
  std::map<int, msg::Sub<PlatEvent::UserNewThemeInfo>> newSlotsInfos_;
  std::map<int, msg::Sub<PlatEvent::NewThemePubCfg>> pubCfgs_;
};

class NullNewTaskModel : public AbstractModel, public INewTaskModel {
  void OnInit() override {}
  bool IsShowNewTask() const override { return isShowNewTask_; }
  void IsShowNewTask(bool show) override { isShowNewTask_ = show; }
  bool isShowNewTask_ = false;
};
