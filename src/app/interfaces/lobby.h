#pragma once
// The lobby: its machines, its buttons, and what they need.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/define/config_texts.h"
#include "app/define/lobby_modules.h"
#include "app/events/kinds.h"
#include "app/interfaces/switches.h"

class Node;
struct UILobbyXZThemeData;

// A feature's button. All places that show it share the record.
struct LobbyButtonModule {
  Define::C_UILobby::LobbyBtnIDEnum ItemID{};
  std::string ItemName;
  std::string IconPath;  // empty: its number
  // `pressed` is where a bubble would point at; none when something else than a button asks for the feature.
  std::function<void(const Node* pressed)> ClickEvents;
  static constexpr int kNoPoint = -1;
  int PointID = kNoPoint;  // the tree of its red point
  bool onlyDot = false;    // which shows no number
};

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

// Machines that stand together.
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
  // Read anew, and kept for the questions below.
  virtual std::vector<QHModelData::HallThemeEntryCfg> GetHallThemeEntryCfg() = 0;
  virtual int GetMinPosBet(int gameType) = 0;     // the lowest bet position of that machine
  virtual bool GetThemeIsLock(int gameType) = 0;  // by the player's level
  virtual bool CheckExistComingSoon() = 0;
  virtual void EnterToTheme(int playID) = 0;  // as if its tile was tapped
  virtual void JumpToTheme(int playID) = 0;   // shows its tile first

  // --- The jackpot that wanders from tile to tile ---
  virtual void SetShowJackpotList(std::vector<int> playIDs) = 0;  // shuffles them
  virtual int GetNextShowJackpot() = 0;                           // -1: none
  virtual bool IsShowThemeChange(int nowFirstId, int nowLastId) = 0;

  // --- Buttons ---
  virtual QHModelData::HallButtonModuleCfg GetHallButtonModuleCfg() = 0;  // those that the player may see
  virtual QHModelData::HallButtonModuleCfg GetHallRightModuleCfg() = 0;
  virtual QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() = 0;
  virtual std::vector<int> GetAllButtonModuleCfg() = 0;
  virtual bool CheckBtnIDExist(BtnID ID) = 0;
  virtual bool GetIsLock(BtnID ID) = 0;        // by the player's level
  virtual bool GetIsCloseEntry(BtnID ID) = 0;  // switched off
  virtual int GetUIStyle() = 0;                // 1 while the VIP lounge shows
  virtual void GoToGuide(BtnID itemID) = 0;    // presses that button

  // --- Their modules ---
  virtual bool CheckExistModule(BtnID ID) = 0;
  // Whether that feature's module must still be fetched, or is closed.
  virtual bool IsNeedXZModule(BtnID ID, bool bCheckLv, int subType = -1) = 0;
  virtual void StartXZModule(BtnID ID, const UILobbyXZThemeData& data,
                             std::function<void(bool success, bool last)> callback, int subType = -1) = 0;
  virtual void CheckXZModule(QHModelData::HallButtonModuleCfg& cfg) = 0;  // removes those that lack theirs
  virtual void CheckXZModule(std::vector<int>& ids) = 0;
  virtual void CheckXZAllModule() = 0;  // fetches what the player will soon need
  virtual void CheckXZModuleLow() = 0;  // fetches one more while nothing else is fetched

  // --- Red points ---
  virtual void UpdateRedTip(BtnID id) = 0;                         // counts that button's rewards again
  virtual void ChangeRedTip(BtnID id) = 0;                         // the player has looked
  virtual void UpdateHeadRedTip() = 0;                             // of new pictures, frames and themes
  virtual void UpdateMailSocialRedNum() = 0;                       // the wins of table-wide games, at the inbox
  virtual void RecordMailSocialProgress() = 0;                     // the player has seen those that run
  virtual bool CheckIsSocialFinish(std::int64_t triggerTime) = 0;  // that common game of a table is over

  virtual void SetIsShowGrowthFund() = 0;  // finds out whether the growth fund is offered
  virtual void OpenVipInfo(std::function<void()> callBack = {}) = 0;
  virtual bool CheckVersionTip() = 0;  // a newer version is there

 protected:
  ~ILobbySystem() = default;
};

struct ILobbyModel {
  int BackToLobbyTimes = 0;                               // how often he came back from a machine
  int ScreenVisibleFirstId = 0, ScreenVisibleLastId = 0;  // the machines that were seen last
  float LobbyContentY = 0;                                // where the list of machines stood
  int MaxBetCount = 35;
  std::vector<int> HallPlayList;  // the machines that have a tile
  std::map<Define::C_UILobby::LobbyBtnIDEnum, std::shared_ptr<LobbyButtonModule>> MapButtonComps;

  virtual const std::map<int, ShopProduct>& GetShopConfig() const = 0;
  virtual const std::map<int, ShopProduct>& GetISShopConfig() const = 0;

  virtual const std::vector<int>& VisibleOnScreenId() const = 0;  // they take turns in showing the jackpot
  virtual void VisibleOnScreenId(std::vector<int> playIDs) = 0;
  virtual int LastVisibleOnScreenId() const = 0;  // whose turn is next
  virtual void LastVisibleOnScreenId(int index) = 0;

  virtual bool IsShowGrowthFund() const = 0;
  virtual void IsShowGrowthFund(bool show) = 0;  // ShowGrowthFundChangeEvent
  virtual bool& IsTrigGrowthFund() = 0;          // the growth fund was offered by a pop-up

 protected:
  ~ILobbyModel() = default;
};
