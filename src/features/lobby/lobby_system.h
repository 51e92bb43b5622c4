#pragma once
// The lobby's rules, and a timer that notifies all features once a second, also while the player is in a machine.

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/remote_config.h"
#include "framework/architecture.h"

enum class PopUpPriority;

class LobbySystem : public AbstractSystem, public ILobbySystem {
 public:
  // --- lobby_themes.cpp ---
  std::vector<QHModelData::HallThemeEntryCfg> GetHallThemeEntryCfg() override;
  int GetMinPosBet(int gameType) override;
  bool GetThemeIsLock(int gameType) override;
  bool CheckExistComingSoon() override;
  void EnterToTheme(int playID) override;
  void JumpToTheme(int playID) override;
  void SetShowJackpotList(std::vector<int> playIDs) override;
  int GetNextShowJackpot() override;
  bool IsShowThemeChange(int nowFirstId, int nowLastId) override;

  // --- lobby_buttons.cpp ---
  QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() override;
  QHModelData::HallButtonModuleCfg GetHallRightModuleCfg() override;
  QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() override;
  std::vector<int> GetAllButtonModuleCfg() override;
  bool CheckBtnIDExist(BtnID ID) override;
  bool GetIsLock(BtnID ID) override;
  bool GetIsCloseEntry(BtnID ID) override;
  int GetUIStyle() override;
  void GoToGuide(BtnID itemID, const Node* pressed) override;
  void OpenChecked(BtnID id, const Node* pressed, const std::function<void()>& open) override;
  void ShowBubble(BtnID id, const Node* pressed, std::string text) override;

  // --- lobby_modules.cpp ---
  bool CheckExistModule(BtnID ID) override;
  bool IsNeedXZModule(BtnID ID, bool bCheckLv, int subType) override;
  void StartXZModule(BtnID ID, const UILobbyXZThemeData& data, std::function<void(bool success, bool last)> callback,
                     int subType) override;
  void CheckXZModule(QHModelData::HallButtonModuleCfg& cfg) override;
  void CheckXZModule(std::vector<int>& ids) override;
  void CheckXZAllModule() override;
  void CheckXZModuleLow() override;

  // --- lobby_system.cpp ---
  bool CheckIsSocialFinish(std::int64_t triggerTime) override;
  void SetIsShowGrowthFund() override;
  void OpenVipInfo() override;
  bool CheckVersionTip() override;

 private:
  using Module = Define::C_UILobby::ModuleXZData;
  void OnInit() override;
  void AddListenerEvent();
  Task<> ShowNewTier(PopUpPriority when, double delay = 0.5);  // `delay` in seconds
  void UpdateGolbalScheduler();
  void AddMoments();

  const QHModelData::HallThemeCfg* FindTheme(const std::function<bool(const QHModelData::HallThemeCfg&)>& wanted);

  const Module* GetModuleXZData(BtnID ID, int subType);
  bool IsNeedXZDepModule(const Module& module);
  void FetchInBack(const Module& module);  // downloads a module and its dependencies

  std::vector<QHModelData::HallThemeEntryCfg> hallThemeEntryCfgs_;
  bool hasReadEntries_ = false;
  int logins_ = 0;
};
