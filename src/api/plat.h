#pragma once
// What the server knows of the player, as it last sent it. Other matters have models of their own: level_model.h,
// vip_model.h, profile_model.h, product_model.h; what is configured for all players: plat_config.h, tables_model.h.

#include "protocol/message.h"

namespace PlatEvent {
struct HuntInfo;
struct Rsp_GetPlatInfo;
struct SignInfo;
struct UserCommonInfo;
struct UserPassInfo;
}  // namespace PlatEvent

// Who changes a message in place changes it for all.
struct IPlatModel {
  virtual void SetPlatInfo(const msg::Sub<PlatEvent::Rsp_GetPlatInfo>& msg) = 0;  // with all that is configured

  virtual msg::Sub<PlatEvent::UserCommonInfo>& UserInfo() = 0;  // none before the login
  // Its only section of that kind, for who cares about no other: Section<PlatEvent::UserHolidayData>(). None while it
  // is not there.
  template <class T>
  msg::Sub<T> Section() const {
    return PlayersSection(T::kType).template as<T>();
  }

  virtual msg::Sub<PlatEvent::SignInfo>& SignInfo() = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> UserGrowthFundPassInfo() const = 0;
  virtual void UserGrowthFundPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int huntID) const = 0;  // an empty one when the player has none
  virtual bool IsNewQuest() const = 0;

 protected:
  ~IPlatModel() = default;
  virtual msg::Any PlayersSection(const msg::MessageType& kind) const = 0;
};
