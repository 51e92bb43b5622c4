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

// IDs of the lobby's seasonal looks.
enum class EnumSpecialActive { None, ChrisGift, Chris, ChunJie, Halloween = 43001 };

// The lobby's look during a season, saved on the device for each player.
struct SpecialActiveLocalData {
  // kOwnTheme means that the lobby keeps the player's chosen theme until the season ends.
  static constexpr int kNone = -1, kSeason = 0, kOwnTheme = 1;
  std::int64_t time = 0;  // the season's end, in milliseconds
  int state = kNone;
  template <class T>
  using Members = MemberTable<&T::time, &T::state>;
};

struct IPlatSystem {
  // --- Dates ---
  // the server's time zone, as its distance from UTC in milliseconds; positive in the east
  virtual int TimeZone() const = 0;
  virtual std::tm TranLocalTime(std::int64_t millis) const = 0;   // in the device's time zone
  virtual std::tm TranServerTime(std::int64_t millis) const = 0;  // in the server's time zone
  // Returns whether the times are on different days in the server's time zone. `isSecond`: true for times in seconds,
  // false for milliseconds.
  virtual bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const = 0;
  virtual std::int64_t GetTomorrowTime() = 0;  // when the server's next day begins, in Unix seconds
  // Converts a date such as "2024-02-29 12:00:00" into a format such as "MM/dd/yyyy HH:mm:ss". Returns an empty text if
  // `text` isn't such a date.
  virtual std::string TransDateTime(const std::string& text, std::string_view format) const = 0;

  // --- World hunt and 3D extra bet ---
  // returns an empty message if the player has no data for this hunt
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) = 0;
  virtual bool GetCollectSysIsLock(int id) = 0;
  virtual bool GetCollectSysisoping(int id) = 0;  // true: the player has switched this hunt on
  virtual void HandleUserHuntInfoNext() = 0;

  // --- Passes ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo pass) = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo pass) = 0;
  virtual int GetAwardCount(CPassInfo pass) = 0;       // number of rewards up to the player's level, collected or not
  virtual int GetAwardCollectNum(CPassInfo pass) = 0;  // number of rewards that can be collected now
  virtual void BuyGrowthFundPass() = 0;
  virtual bool IsGrowthFundPassCollect() = 0;  // true: the player has collected the rewards of all reached levels

  // --- Shop ---
  virtual bool GetIsShowFirstGift2() = 0;
  virtual bool IsUnPay() = 0;  // true: the player has never bought anything
  virtual double GetBaseStoreAdd() = 0;
  // Returns the factor by which the store's bonus, sales and coupons multiply a product's coins. Returns 0 for all
  // scenes except Shop and BrokeGift.
  virtual double GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon = false) = 0;
  // Returns `coins` multiplied by GetTotalStoreAdd, and so 0 for all scenes except Shop and BrokeGift.
  virtual std::int64_t GetTotalCoins(ItemSceneID scene, std::int64_t coins, double price,
                                     bool ignoreCoupon = false) = 0;

  // --- Seasons ---
  virtual bool CheckShowSpecialActive(int activeType) = 0;
  // Returns the lobby's current look: a season (EnumSpecialActive), or the ID of a theme that the player has chosen.
  virtual int GetHallSpecialActive() = 0;

 protected:
  ~IPlatSystem() = default;
};
