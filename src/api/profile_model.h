#pragma once
// What others see of the player: country, frame, achievements, and division in the league.

#include <cstdint>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct RankMachineDanRewardCfg;
struct Rsp_GetUserStatsInfo;
struct UserStatsInfo;
}  // namespace PlatEvent

struct IProfileModel {
  // Returns the saved message, not a copy. Returns none before the login.
  virtual const msg::Sub<PlatEvent::UserStatsInfo>& UserStatsInfo() const = 0;
  virtual const msg::Sub<PlatEvent::Rsp_GetUserStatsInfo>& RspGetUserStatsInfo() const = 0;

  virtual std::string Country() const = 0;
  virtual void Country(const std::string& country) = 0;
  virtual int HeadFrame() const = 0;
  virtual void HeadFrame(int id) = 0;
  virtual int HeadTheme() const = 0;
  virtual void HeadTheme(int id) = 0;

  virtual int SectionRank() const = 0;  // division in the league
  virtual void SectionRank(int rankDan) = 0;
  virtual std::int64_t TransRankPoint(std::int64_t point) const = 0;
  // Returns the reward of a division. If the division is unknown, returns that of the first one.
  virtual msg::Sub<PlatEvent::RankMachineDanRewardCfg> GerRankRewardCfg(int rankDan) const = 0;
  virtual bool GetRankDoubleExist() const = 0;

 protected:
  ~IProfileModel() = default;
};
