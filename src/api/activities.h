#pragma once
// Timed activities, such as sales and lotteries.

#include <cstdint>
#include <functional>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct ActiveData;
struct Rsp_ActiveSend;
struct Rsp_CollectActiveAward;
struct Rsp_NotifyPayResult;
struct UserNewLevelRushInfo;
}  // namespace PlatEvent

enum class CLevel {
  Star_Jounery,
  InfiShop,
  DoubelSell,
  JPBlast,
  Clevel_wheel,
  Lottery,
  Star_Stamp = 7,
  ThreeSell,
  NewLevelRush,
  MultSell,
  GroupRank = 14,
  Pyramid,
  Legend,
  SavePromotion,
  SaveCoupon,
  RepeatWin = 20,
  HalloweenPromotePig,
  HalloweenPromoteShop
};

struct ICLevelSystem {
  // CLevelCfg returns an activity's configuration, and CLevelInfo the player's progress. Both return none if there is
  // no such activity.
  template <class T>
  msg::Sub<T> CLevelCfg(CLevel kind) {
    const std::string* bytes = CfgBytes(kind);
    return bytes ? msg::Parse<T>(*bytes) : nullptr;
  }
  template <class T>
  msg::Sub<T> CLevelInfo(CLevel kind) {
    const std::string* bytes = InfoBytes(kind);
    return bytes ? msg::Parse<T>(*bytes) : nullptr;
  }
  virtual void SetCLevelInfo(CLevel kind, const msg::Sub<PlatEvent::ActiveData>& data) = 0;
  // Changes the player's progress in an activity, but not its start and end.
  virtual void SetCLevelStanding(CLevel kind, const msg::Message& standing) = 0;
  // returns Unix seconds, or 1 if there is no such activity
  virtual std::int64_t CLevelStartTime(CLevel kind) = 0;
  virtual std::int64_t CLevelEndTime(CLevel kind) = 0;
  // Returns the running level rush with its tasks, or none if no level rush runs for this player.
  virtual msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() = 0;
  // Returns the factor by which the running sale multiplies a product's coins or diamonds. Returns 0 without a sale.
  // - `type`: 0 for coins, 1 for diamonds
  // - `price`: the product's price; 0 stands for the price of the most expensive coin pack
  virtual double GetDoubleSellMult(int type, double price) = 0;
  // like GetDoubleSellMult, but for the given sale, even if it isn't running
  virtual double GetDoubleSellMultOf(CLevel sale, int type, double price) = 0;
  virtual bool IsActiveOpen(CLevel kind) = 0;
  // true while the activity runs, except for its last `specialTime` seconds
  virtual bool IsActiveInTime(CLevel kind, std::int64_t specialTime) = 0;
  virtual double GetDoublePiggyMult() = 0;  // factor of a piggy-bank promotion; 0: none
  virtual double GetDoublePiggyMultOf(CLevel sale) = 0;
  // Returns true if the player has collected the rewards of all reached levels.
  virtual bool IsCLevelStarCollect(CLevel kind) = 0;
  // Returns the number of levels until the level rush's next task, or 0 after the last task. If `data` is null, uses
  // the current rush.
  virtual int GetNextLevelRush(msg::Sub<PlatEvent::UserNewLevelRushInfo> data) = 0;
  virtual void RefreshCLevel() = 0;  // closes the activities' panels and requests new data

 protected:
  virtual const std::string* CfgBytes(CLevel kind) = 0;
  virtual const std::string* InfoBytes(CLevel kind) = 0;
  ~ICLevelSystem() = default;
};

struct ICLevelModel {
  // saves the result of a payment until its goods are shown
  virtual void SaveResult(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result) = 0;
  // Returns true if the repeat-win panel has waited until a guide has ended. It no longer waits then.
  virtual bool EndRepeatWinDelay() = 0;

 protected:
  ~ICLevelModel() = default;
};

struct CLevelAward {
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> msg;
};
struct CLevelAward2OpenOther {
  std::function<void()> call;
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> award;
};
struct CLevelAwardEnd {};
struct CLevelActiveEnterRefresh {};
struct CLevelInfiShopBEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct RspActiveSendEvent {
  msg::Sub<PlatEvent::Rsp_ActiveSend> msg;
};
