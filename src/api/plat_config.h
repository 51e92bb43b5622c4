#pragma once
// The server's configuration for all players.

#include "protocol/message.h"

namespace PlatEvent {
struct ClubCfg;
struct LimitedTimePackCfg;
struct PassInfo;
struct PlatCommonCfg;
struct SpecialActiveTime;
struct UserStatsCfg;
}  // namespace PlatEvent

// Configuration that the server has sent. The functions return the saved messages, not copies, or none before they
// arrive.
struct IPlatConfig {
  virtual const msg::Sub<PlatEvent::PlatCommonCfg>& PlatCfg() const = 0;
  // Returns one section of the configuration, such as Section<PlatEvent::HolidayCfg>().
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
