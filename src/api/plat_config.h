#pragma once
// What the server has configured for all players.

#include "protocol/message.h"

namespace PlatEvent {
struct ClubCfg;
struct LimitedTimePackCfg;
struct PassInfo;
struct PlatCommonCfg;
struct SpecialActiveTime;
struct UserStatsCfg;
}  // namespace PlatEvent

// Who changes a message in place changes it for all. None, or none of its sections, while they are not there.
struct IPlatConfig {
  virtual msg::Sub<PlatEvent::PlatCommonCfg>& PlatCfg() = 0;
  // Its only section of that kind, for who cares about no other: Section<PlatEvent::HolidayCfg>().
  template <class T>
  msg::Sub<T> Section() const {
    return ConfiguredSection(T::kType).template as<T>();
  }

  virtual msg::Sub<PlatEvent::UserStatsCfg> StatsCfg() const = 0;
  virtual msg::Sub<PlatEvent::ClubCfg> ClubCfg() const = 0;
  virtual msg::Sub<PlatEvent::LimitedTimePackCfg> LimitGiftCfg() const = 0;
  virtual msg::Sub<PlatEvent::PassInfo> GrowthFundPassCfg() const = 0;
  virtual msg::Sub<PlatEvent::SpecialActiveTime> GetSpecialActiveCfg(int activeType) const = 0;

 protected:
  ~IPlatConfig() = default;
  virtual msg::Any ConfiguredSection(const msg::MessageType& kind) const = 0;
};
