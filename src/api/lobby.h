#pragma once
// The lobby's machines and buttons.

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

// A machine's tile in the lobby.
struct HallThemeCfg {
  static constexpr int kPlaceholder = -1;
  int area = 0;
  int playID = kPlaceholder;
  bool bSocial = false;
  int unLockLv = 0;
  bool bBig = false;
  int minPosBet = 1;
  int state = 0;  // the tile's label: Define::C_UILobby::LobbyEntryLabelEnum1
};

// A group of machines in the lobby.
struct HallThemeEntryCfg {
  int area = 0;
  int main_min = 0, main_max = 0, new_min = 0;
  int kuang = 0;  // number of the frame around the group; below 1: no frame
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
  // Reads the list of machines from the configuration, and keeps it for the functions below.
  virtual std::vector<QHModelData::HallThemeEntryCfg> GetHallThemeEntryCfg() = 0;
  // position of the machine's lowest allowed bet in the list of all bets, from 1
  virtual int GetMinPosBet(int gameType) = 0;
  virtual bool GetThemeIsLock(int gameType) = 0;  // true: the player's level is too low for this machine
  virtual bool CheckExistComingSoon() = 0;
  virtual void EnterToTheme(int playID) = 0;  // enters a machine, as if the player had pressed its tile
  virtual void JumpToTheme(int playID) = 0;   // scrolls to a machine's tile, and then enters the machine

  // --- The jackpot that moves from tile to tile ---
  // sets the machines whose tiles show the jackpot one after the other, in random order
  virtual void SetShowJackpotList(std::vector<int> playIDs) = 0;
  virtual int GetNextShowJackpot() = 0;  // returns the machine whose tile shows the jackpot next; -1: none
  virtual bool IsShowThemeChange(int nowFirstId, int nowLastId) = 0;

  // --- Buttons ---
  // returns the lobby's buttons that this player can see
  virtual QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() = 0;
  virtual QHModelData::HallButtonModuleCfg GetHallRightModuleCfg() = 0;
  virtual QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() = 0;
  virtual std::vector<int> GetAllButtonModuleCfg() = 0;
  virtual bool CheckBtnIDExist(BtnID ID) = 0;
  virtual bool GetIsLock(BtnID ID) = 0;        // true: the player's level is too low
  virtual bool GetIsCloseEntry(BtnID ID) = 0;  // true: the feature is switched off
  virtual int GetUIStyle() = 0;                // 1: the look of the VIP lounge
  // presses that feature's button for the player
  virtual void GoToGuide(BtnID itemID, const Node* pressed = nullptr) = 0;
  // Calls `open`. If the feature is locked or isn't downloaded, opens a bubble at `pressed` instead.
  virtual void OpenChecked(BtnID id, const Node* pressed, const std::function<void()>& open) = 0;
  // Opens a bubble at `pressed`. If `text` is empty, the bubble says which level the feature needs.
  virtual void ShowBubble(BtnID id, const Node* pressed, std::string text) = 0;

  // --- Downloadable modules of the buttons ---
  virtual bool CheckExistModule(BtnID ID) = 0;
  // Returns true if the feature's module isn't downloaded yet, or if the feature is switched off. If `bCheckLv` is
  // true, ignores features that unlock only many levels later.
  virtual bool IsNeedXZModule(BtnID ID, bool bCheckLv, int subType = -1) = 0;
  virtual void StartXZModule(BtnID ID, const UILobbyXZThemeData& data,
                             std::function<void(bool success, bool last)> callback, int subType = -1) = 0;
  // removes the buttons of features whose module isn't downloaded yet
  virtual void CheckXZModule(QHModelData::HallButtonModuleCfg& cfg) = 0;
  virtual void CheckXZModule(std::vector<int>& ids) = 0;
  // downloads all missing modules, except for features that unlock only many levels later
  virtual void CheckXZAllModule() = 0;
  virtual void CheckXZModuleLow() = 0;  // downloads one more module in advance, unless too many downloads are running

  // Returns whether a table-wide game that began at `triggerTime` (Unix milliseconds) is over.
  virtual bool CheckIsSocialFinish(std::int64_t triggerTime) = 0;
  virtual void SetIsShowGrowthFund() = 0;  // updates whether the growth fund is offered
  virtual void OpenVipInfo() = 0;
  virtual bool CheckVersionTip() = 0;  // true: there is a newer version of the app

 protected:
  ~ILobbySystem() = default;
};
