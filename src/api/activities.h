#pragma once
// Timed activities, by the numbers that the server gives them.

#include <cstdint>
#include <functional>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct ActiveData;
struct Rsp_ActiveSend;
struct Rsp_CollectActiveAward;
struct Rsp_NotifyPayResult;
struct Rsp_NotifyUserActiveInfo;
struct Rsp_RefreshActive;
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
  // What the server configured for an activity, and how the player stands in it; none when there is none.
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
  virtual void SetCLevelStanding(CLevel kind, const msg::Message& standing) = 0;  // its times stay as they are
  virtual std::int64_t CLevelStartTime(CLevel kind) = 0;  // in seconds; 1 when there is no such activity
  virtual std::int64_t CLevelEndTime(CLevel kind) = 0;
  virtual msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() = 0;  // none without a task
  // By how much the running sale multiplies a purchase of coins (type 0) or diamonds (1); 0: there is none. Price 0
  // stands for the dearest coin pack.
  virtual double GetDoubleSellMult(int type, double price) = 0;
  virtual double GetDoubleSellMultOf(CLevel sale, int type, double price) = 0;  // whether it runs or not
  virtual bool IsActiveOpen(CLevel kind) = 0;
  virtual bool IsActiveInTime(CLevel kind, std::int64_t specialTime) = 0;  // its last `specialTime` seconds don't count
  virtual double GetDoublePiggyMult() = 0;  // of a promotion of the piggy bank; 0: there is none
  virtual double GetDoublePiggyMultOf(CLevel sale) = 0;
  virtual bool IsCLevelStarCollect(CLevel kind) = 0;  // all levels that he has reached there are collected
  virtual int GetNextLevelRush(msg::Sub<PlatEvent::UserNewLevelRushInfo> data) = 0;  // levels to the next task; 0: none
  virtual void RefreshCLevel() = 0;  // closes the activities' panels and asks for all of them anew

 protected:
  virtual const std::string* CfgBytes(CLevel kind) = 0;
  virtual const std::string* InfoBytes(CLevel kind) = 0;
  ~ICLevelSystem() = default;
};

struct ICLevelModel {
  virtual msg::Sub<PlatEvent::Rsp_NotifyPayResult>& SaveResult() = 0;  // a paid offer whose goods are still to come
  virtual int& RepeatItemID() = 0;                                     // what the repeated win sold last
  virtual bool& RepeatWinDelayShow() = 0;                              // that panel waits for a guide's end

 protected:
  ~ICLevelModel() = default;
};

struct CLevelActiveRefresh {
  msg::Sub<PlatEvent::Rsp_RefreshActive> msg;
};
struct CLevelUserInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserActiveInfo> msg;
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
