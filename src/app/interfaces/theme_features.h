#pragma once
// Features inside machines.

#include <functional>
#include "protocol/message.h"

#include "app/define/constants.h"

class Node;

struct ITreasureSystem {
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
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  // After a turn. The callback goes on with the pop-ups, and must come.
  virtual void CheckSpinFinish(std::function<void()> callback) = 0;
  virtual bool ShowEnterThemeTip() = 0;  // false: there is none to show

 protected:
  ~IThreeDExtraBetSystem() = default;
};

struct IThemeToolSystem {
  virtual Node* GetRankFlyArea() { return nullptr; }  // where points of the league come from; none: there is no column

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
  virtual int& GetAwardBoxLv() = 0;  // the level of the win box that is being opened

 protected:
  ~IWishGemModel() = default;
};
