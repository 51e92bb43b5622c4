#pragma once
// Features inside machines.

#include <functional>

#include "engine/math.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace Define::C_Common {
enum class EnumCollectSys;
}

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace PlatEvent {
struct HuntInfo;
struct RisingFortuneInfo;
struct Rsp_AcceptPassWinBox;
struct Rsp_CollectRisingSpin;
struct Rsp_GetTreasureUserInfo;
struct Rsp_HuntPtAddNew;
struct Rsp_OpenCorTreasureChest;
struct Rsp_OpenHuntTreasure;
struct Rsp_OpenWinBox;
struct Rsp_OutWinBox;
struct Rsp_RisingFortuneSpin;
struct Rsp_UnlockWinBox;
struct TreaSureHuntInfo;
struct UserTreasureChestInfo;
}  // namespace PlatEvent

class Node;

// By what the keys of the treasure hunt are won.
enum class EnumTreasureKey { Sign, Mission, Shop };

struct ITreasureSystem {
  // While the hunt runs, the player sees how he gets that key. Then `callback`, in any case.
  virtual void PlayGetKeyAnim(EnumTreasureKey, const std::function<void()>& callback) {
    if (callback) callback();
  }
  // The mark of a key on what brings one; none while there is no hunt.
  virtual Node* CreateTreasureAddEntry(Node&, EnumTreasureKey, Vec3 /*position*/, float /*scale*/) { return nullptr; }

 protected:
  ~ITreasureSystem() = default;
};

struct IWorldHuntSystem {
  // By how many percent that feature raises the stake while it is open.
  virtual int BetIncrease(Define::C_Common::EnumCollectSys feature) = 0;
  virtual void OpenHuntTheme(int playID) = 0;
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  virtual void CheckeReset() = 0;        // asks anew when the hunt is over
  virtual bool ShowEnterThemeTip() = 0;  // false: there is none to show
  virtual bool ShowMainWhenFull() = 0;   // opens the hunt's panel once enough was collected; false: not yet

 protected:
  ~IWorldHuntSystem() = default;
};

struct IThreeDExtraBetSystem {
  virtual bool GetShow() const { return false; }  // it runs for this player
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  virtual Task<> CheckSpinFinish() = 0;  // after a turn: its small slot, once there are points enough
  virtual bool ShowEnterThemeTip() = 0;  // false: there is none to show
  virtual void SeenByPlayer() {}         // he has opened it: its red point goes

 protected:
  ~IThreeDExtraBetSystem() = default;
};

// The column of tools beside the reels: a button for each feature that runs. What a tool is made of: slot/tools/.
struct IThemeToolSystem {
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;
  virtual void OpenThemeTool() {}               // in the machine that is open
  virtual void ShowThemeTool(bool /*show*/) {}  // machines hide it while they fill the screen
  virtual void GoToGuide(ToolID) {}             // presses that tool
  virtual void ResetOrder() {}                  // a tool has been unlocked, or came back
  virtual void ControlScroll(bool /*canScroll*/) {}
  virtual void ResetPos() {}                             // back to its first tool
  virtual Node* GetItemByID(ToolID) { return nullptr; }  // that tool, else the first one; none: there is no column
  virtual bool GetToolVisible(ToolID) { return false; }
  virtual Node* NodeTip() { return nullptr; }         // what the tools' bubbles lie on
  virtual Node* GetRankFlyArea() { return nullptr; }  // where points come from: the reels; none: there is no column

 protected:
  ~IThemeToolSystem() = default;
};

struct IWishGemSystem {
  virtual void ShowThemeEntry() = 0;  // in the machine that is open
  virtual bool CheckShow() = 0;
  virtual void DKWishGemMain() = 0;              // opens its panel
  virtual bool ShowWonBox(bool isEntering) = 0;  // the box that the player has not opened yet; false: there is none

 protected:
  ~IWishGemSystem() = default;
};

struct ITreasureModel {
  virtual msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& TreasureInfo() = 0;
  virtual void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) = 0;
  virtual bool& IsGetTipKey() = 0;   // a key was won and is still to be shown
  virtual bool isoping() const = 0;  // the hunt for keys runs
  virtual bool CheckIsExistOpenBox() = 0;

 protected:
  ~ITreasureModel() = default;
};

struct IWorldHuntModel {
  std::int64_t CurBet = 0;  // that the hunt asks for in its machine
  virtual bool InWorldHunt() const = 0;
  virtual bool HasAward() const = 0;  // one of the hunt waits in its machine
  virtual void InWorldHunt(bool isIn) = 0;
  virtual msg::Sub<PlatEvent::TreaSureHuntInfo>& TreaHuntInfo() = 0;

 protected:
  ~IWorldHuntModel() = default;
};

struct IThreeDExtraBetModel {
  virtual msg::Sub<PlatEvent::HuntInfo>& RisingHuntInfo() = 0;
  virtual msg::Sub<PlatEvent::RisingFortuneInfo>& TExtraBetRisingInfo() = 0;

 protected:
  ~IThreeDExtraBetModel() = default;
};

struct IWishGemModel {
  bool ShowGuide = false;            // its guide is due
  virtual int& GetAwardBoxLv() = 0;  // the level of the win box that is being opened

 protected:
  ~IWishGemModel() = default;
};

// --- Events ---

struct RspGetUserHuntInfoEvent {};
struct RspHuntPointAddEvent {
  msg::Sub<PlatEvent::Rsp_HuntPtAddNew> msg;
};
struct RspOpenHuntTreasureEvent {
  msg::Sub<PlatEvent::Rsp_OpenHuntTreasure> msg;
};
struct RspChangeHuntSwitchEvent {
  int open = 0;
  int type = 0;
};
struct RspCheckOpenHuntLuckEvent {
  int extraCost = 0;
};
struct RspGetTreasureUserInfoEvent {};
struct RspOpenCorTreasureChestEvent {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct RspTreasureOutCorKeyEvent {
  int keyType = 0;
};
struct Rsp_OutWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutWinBox> msg;
};
struct Rsp_OpenWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenWinBox> msg;
};
struct Rsp_UnlockWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_UnlockWinBox> msg;
};
struct RspAcceptPassWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_AcceptPassWinBox> msg;
};
struct WinBoxCollectEvent {
  int boxLv = 0;
};
struct WinBoxInfoChangeEvent {};
struct NotifyPlayGemAnimEvent {
  msg::Sub<PlatEvent::Rsp_OpenWinBox> msg;
};
struct NotifyCloseWishGuideEvent {};
struct NotifyCloseWishAcceptGuideEvent {};
struct ThreeDExtraBetCollectEvent {
  msg::Sub<PlatEvent::Rsp_CollectRisingSpin> msg;
};
struct ThreeDExtraBetSlotEvent {
  msg::Sub<PlatEvent::Rsp_RisingFortuneSpin> msg;
};
struct FlushThreeDPointEvent {};

// A spin has brought a feature something: its tool comes forward once the result has been seen.
struct PushThemeToolItemEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
};
// A tool comes forward at once.
struct ThemeToolTopEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
  float flyTime = 2;    // seconds in which no other one may
  float resetTime = 5;  // until the order is as before
};
struct ThemeToolOpenEvent {};
struct CheckRookieLoEvent {
  Define::C_UILobby::LobbyBtnIDEnum pluginID{};  // the feature that a new player has reached
  int lv = 0;
};

// --- What its panels are opened with ---

struct UIWorldHuntMainData : UIPanelData {
  bool bEnterOpen = false;  // goes on to the cards at once
};
