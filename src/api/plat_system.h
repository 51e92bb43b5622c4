#pragma once
// Dates, passes, shop bonuses and the lobby's seasons.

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

// Seasonal looks of the lobby. Other numbers are themes that the player has chosen.
enum class EnumSpecialActive { None, ChrisGift, Chris, ChunJie, Halloween = 43001 };

// The lobby's look during a season, saved on the device for each player.
struct SpecialActiveLocalData {
  static constexpr int kNone = -1, kSeason = 0, kOwnTheme = 1;  // kOwnTheme: the player's own theme stays until `time`
  std::int64_t time = 0;                                        // the season's end, in milliseconds
  int state = kNone;
  template <class T>
  using Members = MemberTable<&T::time, &T::state>;
};

struct IPlatSystem {
  // --- Dates ---
  virtual int TimeZone() const = 0;                               // the server's time zone, in milliseconds east of UTC
  virtual std::tm TranLocalTime(std::int64_t millis) const = 0;   // in the device's time zone
  virtual std::tm TranServerTime(std::int64_t millis) const = 0;  // in the server's time zone
  virtual bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const = 0;  // by the server's days
  virtual std::int64_t GetTomorrowTime() = 0;  // the server time in seconds at which its next day begins
  // Converts "2024-02-29 12:00:00" into another format, made of yyyy, MM, dd, HH, mm and ss. Empty if it isn't such a
  // date.
  virtual std::string TransDateTime(const std::string& text, std::string_view format) const = 0;

  // --- World hunt and 3D extra bet ---
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) = 0;  // empty if the player has none
  virtual bool GetCollectSysIsLock(int id) = 0;
  virtual bool GetCollectSysisoping(int id) = 0;  // a run has started
  virtual void HandleUserHuntInfoNext() = 0;

  // --- Passes ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo pass) = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo pass) = 0;
  virtual int GetAwardCount(CPassInfo pass) = 0;       // all rewards up to the player's level
  virtual int GetAwardCollectNum(CPassInfo pass) = 0;  // rewards that can be collected now
  virtual void BuyGrowthFundPass() = 0;
  virtual bool IsGrowthFundPassCollect() = 0;  // true: no reached level has an unclaimed reward

  // --- Shop ---
  virtual bool GetIsShowFirstGift2() = 0;
  virtual bool IsUnPay() = 0;  // the player has never bought anything
  virtual double GetBaseStoreAdd() = 0;
  // Factor by which a purchase's coins are multiplied; 0: no bonus at this place of sale.
  virtual double GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon = false) = 0;
  // Returns the pack's coins, multiplied by GetTotalStoreAdd.
  virtual std::int64_t GetTotalCoins(ItemSceneID scene, std::int64_t coins, double price,
                                     bool ignoreCoupon = false) = 0;

  // --- Seasons ---
  virtual bool CheckShowSpecialActive(int activeType) = 0;
  virtual int GetHallSpecialActive() = 0;  // EnumSpecialActive, or the lobby theme that the player has chosen

 protected:
  ~IPlatSystem() = default;
};
