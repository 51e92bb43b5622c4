#pragma once
// A lobby whose functions do nothing. Tests override only those that they need. null_parts.h has the same for other
// parts of the game.

#include "api/lobby.h"
#include "api/remote_config.h"

class NullLobbySystem : public AbstractSystem, public ILobbySystem {
  void OnInit() override {}
  std::vector<QHModelData::HallThemeEntryCfg> GetHallThemeEntryCfg() override { return {}; }
  int GetMinPosBet(int) override { return 1; }
  bool GetThemeIsLock(int) override { return false; }
  bool CheckExistComingSoon() override { return false; }
  void EnterToTheme(int) override {}
  void JumpToTheme(int) override {}
  void SetShowJackpotList(std::vector<int>) override {}
  int GetNextShowJackpot() override { return -1; }
  bool IsShowThemeChange(int, int) override { return false; }
  QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() override { return {}; }
  QHModelData::HallButtonModuleCfg GetHallRightModuleCfg() override { return {}; }
  QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() override { return {}; }
  std::vector<int> GetAllButtonModuleCfg() override { return {}; }
  bool CheckBtnIDExist(BtnID) override { return false; }
  bool GetIsLock(BtnID) override { return false; }
  bool GetIsCloseEntry(BtnID) override { return false; }
  int GetUIStyle() override { return 0; }
  void GoToGuide(BtnID, const Node*) override {}
  void OpenChecked(BtnID, const Node*, const std::function<void()>& open) override { open(); }
  void ShowBubble(BtnID, const Node*, std::string) override {}
  bool CheckExistModule(BtnID) override { return false; }
  bool IsNeedXZModule(BtnID, bool, int) override { return false; }
  void StartXZModule(BtnID, const UILobbyXZThemeData&, std::function<void(bool, bool)>, int) override {}
  void CheckXZModule(QHModelData::HallButtonModuleCfg&) override {}
  void CheckXZModule(std::vector<int>&) override {}
  void CheckXZAllModule() override {}
  void CheckXZModuleLow() override {}
  bool CheckIsSocialFinish(std::int64_t) override { return false; }
  void SetIsShowGrowthFund() override {}
  void OpenVipInfo() override {}
  bool CheckVersionTip() override { return false; }
};
