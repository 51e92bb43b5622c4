#pragma once
// The lobby: its machines, its buttons, and what they need.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace QHModelData {
struct HallButtonModuleCfg;
struct HallPlayModuleCfg;
}  // namespace QHModelData

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;
struct UILobbyXZThemeData;

namespace QHModelData {

// One machine of the lobby.
struct HallThemeCfg {
  static constexpr int kPlaceholder = -1;
  int area = 0;
  int playID = kPlaceholder;
  bool bSocial = false;
  int unLockLv = 0;
  bool bBig = false;
  int minPosBet = 1;
  int state = 0;  // Define::C_UILobby::LobbyEntryLabelEnum1
};

// A group of machines in the lobby.
struct HallThemeEntryCfg {
  int area = 0;
  int main_min = 0, main_max = 0, new_min = 0;
  int kuang = 0;  // the frame around them; below 1: none
  int unLockLv = 0;
  std::vector<HallThemeCfg> mainLst;
  int sec_min = 0, sec_max = 0;
  std::vector<HallThemeCfg> secLst;
  bool bHide = false;
};

}  // namespace QHModelData

struct ILobbySystem {
  using BtnID = Define::C_UILobby::LobbyBtnIDEnum;

  // --- Machines ---
  // Reads the configuration again. The functions below use the result.
  virtual std::vector<QHModelData::HallThemeEntryCfg> GetHallThemeEntryCfg() = 0;
  virtual int GetMinPosBet(int gameType) = 0;     // the lowest bet position of that machine
  virtual bool GetThemeIsLock(int gameType) = 0;  // by the player's level
  virtual bool CheckExistComingSoon() = 0;
  virtual void EnterToTheme(int playID) = 0;  // as if its tile was pressed
  virtual void JumpToTheme(int playID) = 0;   // shows its tile first

  // --- The jackpot that moves from tile to tile ---
  virtual void SetShowJackpotList(std::vector<int> playIDs) = 0;  // in random order
  virtual int GetNextShowJackpot() = 0;                           // -1: none
  virtual bool IsShowThemeChange(int nowFirstId, int nowLastId) = 0;

  // --- Buttons ---
  virtual QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() = 0;  // those that the player may see
  virtual QHModelData::HallButtonModuleCfg GetHallRightModuleCfg() = 0;
  virtual QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() = 0;
  virtual std::vector<int> GetAllButtonModuleCfg() = 0;
  virtual bool CheckBtnIDExist(BtnID ID) = 0;
  virtual bool GetIsLock(BtnID ID) = 0;                                     // true: the player's level is too low
  virtual bool GetIsCloseEntry(BtnID ID) = 0;                               // switched off
  virtual int GetUIStyle() = 0;                                             // 1: the look of the VIP lounge
  virtual void GoToGuide(BtnID itemID, const Node* pressed = nullptr) = 0;  // presses that button
  // Calls `open`. If the feature is locked, or its module isn't downloaded, a bubble at `pressed` says so instead.
  virtual void OpenChecked(BtnID id, const Node* pressed, const std::function<void()>& open) = 0;
  // Opens a bubble at `pressed`. Empty text: the level that the feature needs.
  virtual void ShowBubble(BtnID id, const Node* pressed, std::string text) = 0;

  // --- Downloadable modules of the buttons ---
  virtual bool CheckExistModule(BtnID ID) = 0;
  // True if the feature's module isn't downloaded yet, or is switched off.
  virtual bool IsNeedXZModule(BtnID ID, bool bCheckLv, int subType = -1) = 0;
  virtual void StartXZModule(BtnID ID, const UILobbyXZThemeData& data,
                             std::function<void(bool success, bool last)> callback, int subType = -1) = 0;
  virtual void CheckXZModule(QHModelData::HallButtonModuleCfg& cfg) = 0;  // removes buttons whose module is missing
  virtual void CheckXZModule(std::vector<int>& ids) = 0;
  virtual void CheckXZAllModule() = 0;  // downloads the modules of the next levels
  virtual void CheckXZModuleLow() = 0;  // downloads one more module, if few others are running

  // Whether the table-wide game that began at that time is over.
  virtual bool CheckIsSocialFinish(std::int64_t triggerTime) = 0;
  virtual void SetIsShowGrowthFund() = 0;  // updates whether the growth fund is offered
  virtual void OpenVipInfo() = 0;
  virtual bool CheckVersionTip() = 0;  // there is a newer version

 protected:
  ~ILobbySystem() = default;
};
