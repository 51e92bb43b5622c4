#pragma once
// Two features for which players pay more for each spin:
// - the world hunt: spins bring points for cards, and a complete book of cards opens a machine with free games
// - the 3D extra bet: spins bring points, which pay for spins of a small slot

#include <cstdint>

#include "protocol/message.h"

namespace Define::C_Common {
enum class EnumCollectSys;
}

namespace PlatEvent {
struct HuntInfo;
struct RisingFortuneInfo;
struct Rsp_HuntPtAddNew;
struct TreaSureHuntInfo;
}  // namespace PlatEvent

struct IWorldHuntSystem {
  // Returns by how many percent the feature raises the price of a spin, or 0 if the feature is closed.
  virtual int BetIncrease(Define::C_Common::EnumCollectSys feature) = 0;
  virtual void OpenHuntTheme(int playID) = 0;
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  virtual void CheckeReset() = 0;  // requests new data if the current hunt has ended
  // opens the tip for players who enter a machine; returns false if there is no tip to show
  virtual bool ShowEnterThemeTip() = 0;
  // opens the hunt's panel; returns false if the player has too few points for this
  virtual bool ShowMainWhenFull() = 0;

 protected:
  ~IWorldHuntSystem() = default;
};

struct IThreeDExtraBetSystem {
  virtual bool GetShow() const { return false; }  // true while the 3D extra bet runs for this player
  virtual void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) = 0;
  // Called after a spin. If the player has enough points, opens a small slot machine where points pay for a spin.
  virtual Task<> CheckSpinFinish() = 0;
  // opens the tip for players who enter a machine; returns false if there is no tip to show
  virtual bool ShowEnterThemeTip() = 0;

 protected:
  ~IThreeDExtraBetSystem() = default;
};

struct IWorldHuntModel {
  // The player's bet before the hunt's free games. After these games, this bet is set again.
  std::int64_t CurBet = 0;
  virtual bool InWorldHunt() const = 0;
  virtual bool HasAward() const = 0;  // true: the hunt's machine has an unclaimed reward
  virtual void InWorldHunt(bool isIn) = 0;
  virtual void MarkAwardCollected() = 0;
  virtual msg::Sub<const PlatEvent::TreaSureHuntInfo> TreaHuntInfo() const = 0;
  virtual void TreaHuntInfo(const msg::Sub<PlatEvent::TreaSureHuntInfo>& info) = 0;

 protected:
  ~IWorldHuntModel() = default;
};

struct IThreeDExtraBetModel {
  virtual msg::Sub<const PlatEvent::HuntInfo> RisingHuntInfo() const = 0;
  virtual msg::Sub<const PlatEvent::RisingFortuneInfo> TExtraBetRisingInfo() const = 0;
  // stores what the server has sent about the feature and about the player's points
  virtual void TakeRisingInfo(const msg::Sub<PlatEvent::HuntInfo>& hunt,
                              const msg::Sub<PlatEvent::RisingFortuneInfo>& fortune) = 0;

 protected:
  ~IThreeDExtraBetModel() = default;
};

// --- Events ---

struct RspGetUserHuntInfoEvent {};
struct HuntStakeEvent {};  // sent when a hunt has changed the price of the machine's spins
