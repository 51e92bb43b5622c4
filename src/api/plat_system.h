#pragma once
// Dates, passes and seasons, as the platform sees them.

#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

#include "base/reflection/members.h"
#include "protocol/message.h"

namespace PlatEvent {
struct HuntInfo;
struct PassInfo;
struct UserPassInfo;
}  // namespace PlatEvent

enum class CPassInfo;
enum class ItemSceneID;

// What dresses the lobby; other numbers are the lobby theme that the player has chosen.
enum class EnumSpecialActive { None, ChrisGift, Chris, ChunJie, Halloween = 43001 };

// What dresses the lobby during a season, as each player has it on this device.
struct SpecialActiveLocalData {
  static constexpr int kNone = -1, kSeason = 0, kOwnTheme = 1;  // the player prefers his own theme until `time`
  std::int64_t time = 0;                                        // the season's end, in milliseconds
  int state = kNone;
  template <class T>
  using Members = MemberTable<&T::time, &T::state>;
};

struct IPlatSystem {
  // --- Dates ---
  virtual int TimeZone() const = 0;                               // of the server's days: milliseconds east of UTC
  virtual std::tm TranLocalTime(std::int64_t millis) const = 0;   // on the device's clock
  virtual std::tm TranServerTime(std::int64_t millis) const = 0;  // on the server's clock
  virtual bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const = 0;  // of the server
  virtual std::int64_t GetTomorrowTime() = 0;  // the server time in seconds at which its next day begins
  // "2024-02-29 12:00:00" in another format made of yyyy, MM, dd, HH, mm and ss; empty when it is no such date.
  virtual std::string TransDateTime(const std::string& text, std::string_view format) const = 0;

  // --- World hunt and 3D extra bet ---
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) = 0;  // an empty one when the player has none
  virtual bool GetCollectSysIsLock(int id) = 0;
  virtual bool GetCollectSysisoping(int id) = 0;  // a run is under way
  virtual void HandleUserHuntInfoNext() = 0;

  // --- Passes ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo pass) = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo pass) = 0;
  virtual int GetAwardCount(CPassInfo pass) = 0;       // of all rewards up to the player's level
  virtual int GetAwardCollectNum(CPassInfo pass) = 0;  // that can be collected now
  virtual void BuyGrowthFundPass() = 0;
  virtual bool IsGrowthFundPassCollect() = 0;  // all that was reached is collected

  // --- Shop ---
  virtual bool GetIsShowFirstGift2() = 0;
  virtual bool IsUnPay() = 0;  // has never bought anything
  virtual double GetBaseStoreAdd() = 0;
  // By how much a purchase of coins is multiplied; 0 where nothing is added.
  virtual double GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon = false) = 0;
  // What a pack's coins become with it.
  virtual std::int64_t GetTotalCoins(ItemSceneID scene, std::int64_t coins, double price,
                                     bool ignoreCoupon = false) = 0;

  // --- Seasons ---
  virtual bool CheckShowSpecialActive(int activeType) = 0;
  virtual int GetHallSpecialActive() = 0;  // EnumSpecialActive, or the lobby theme that the player has chosen

 protected:
  ~IPlatSystem() = default;
};
