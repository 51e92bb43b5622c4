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
  // By how many percent the feature raises the price of a spin while it is open.
  virtual int BetIncrease(Define::C_Common::EnumCollectSys feature) = 0;
  virtual void OpenHuntTheme(int playID) = 0;
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  virtual void CheckeReset() = 0;        // requests new data when the hunt is over
  virtual bool ShowEnterThemeTip() = 0;  // false: there is none to show
  virtual bool ShowMainWhenFull() = 0;   // opens the hunt's panel once enough was collected; false: not yet

 protected:
  ~IWorldHuntSystem() = default;
};

struct IThreeDExtraBetSystem {
  virtual bool GetShow() const { return false; }  // true: it runs for this player
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  virtual Task<> CheckSpinFinish() = 0;  // after a turn: opens its small slot if the player has enough points
  virtual bool ShowEnterThemeTip() = 0;  // false: there is none to show

 protected:
  ~IThreeDExtraBetSystem() = default;
};

struct IWorldHuntModel {
  std::int64_t CurBet = 0;  // the bet before the hunt's prize, to which the player returns
  virtual bool InWorldHunt() const = 0;
  virtual bool HasAward() const = 0;  // the hunt's machine has an unclaimed reward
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
struct HuntStakeEvent {};  // the price of a spin has changed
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

// --- Panel data ---

struct UIWorldHuntMainData : UIPanelData {
  bool bEnterOpen = false;  // opens the cards at once
};
