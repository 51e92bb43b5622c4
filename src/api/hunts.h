#pragma once
// The world hunt and the 3D extra bet.

#include <cstdint>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace Define::C_Common {
enum class EnumCollectSys;
}

namespace PlatEvent {
struct HuntInfo;
struct RisingFortuneInfo;
struct Rsp_CollectRisingSpin;
struct Rsp_HuntPtAddNew;
struct Rsp_OpenHuntTreasure;
struct Rsp_RisingFortuneSpin;
struct TreaSureHuntInfo;
}  // namespace PlatEvent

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

 protected:
  ~IThreeDExtraBetSystem() = default;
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
struct HuntStakeEvent {};  // his spins cost more than before, or less
struct RspCheckOpenHuntLuckEvent {
  int extraCost = 0;
};
struct ThreeDExtraBetCollectEvent {
  msg::Sub<PlatEvent::Rsp_CollectRisingSpin> msg;
};
struct ThreeDExtraBetSlotEvent {
  msg::Sub<PlatEvent::Rsp_RisingFortuneSpin> msg;
};
struct FlushThreeDPointEvent {};

// --- What its panels are opened with ---

struct UIWorldHuntMainData : UIPanelData {
  bool bEnterOpen = false;  // goes on to the cards at once
};
