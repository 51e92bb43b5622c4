#pragma once
// The player's data, as last sent by the server. See also level_model.h, vip_model.h, profile_model.h and
// product_model.h.

#include "protocol/message.h"

namespace PlatEvent {
struct HuntInfo;
struct Rsp_GetPlatInfo;
struct SignInfo;
struct UserCommonInfo;
struct UserPassInfo;
}  // namespace PlatEvent

// The functions return the saved messages, not copies: after a reply, a feature writes its new state into them.
struct IPlatModel {
  // saves the player's data, and the configuration for all players that comes with it
  virtual void SetPlatInfo(const msg::Sub<PlatEvent::Rsp_GetPlatInfo>& msg) = 0;

  virtual const msg::Sub<PlatEvent::UserCommonInfo>& UserInfo() const = 0;  // none before the login
  // Returns one section of the player's data, such as Section<PlatEvent::UserHolidayData>(). None if the server hasn't
  // sent it.
  template <class T>
  msg::Sub<T> Section() const {
    return PlayersSection(T::kType).template as<T>();
  }

  virtual const msg::Sub<PlatEvent::SignInfo>& SignInfo() const = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> UserGrowthFundPassInfo() const = 0;
  virtual void UserGrowthFundPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  // returns an empty message if the player has no data for this hunt
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int huntID) const = 0;
  virtual bool IsNewQuest() const = 0;

 protected:
  ~IPlatModel() = default;
  virtual msg::Any PlayersSection(const msg::MessageType& kind) const = 0;
};
