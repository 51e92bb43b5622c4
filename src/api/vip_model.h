#pragma once
// The player's VIP level, and what each level brings.

#include "protocol/message.h"

namespace PlatEvent {
struct UserVipInfo;
struct VipCfg;
}  // namespace PlatEvent

struct IVipModel {
  virtual msg::Sub<PlatEvent::UserVipInfo> VipInfo() const = 0;
  virtual void VipInfo(const msg::Sub<PlatEvent::UserVipInfo>& info) = 0;
  virtual bool IsNewVip() const = 0;
  virtual bool GetVipCollectStatus(int vipLv) const = 0;  // true: the reward for reaching this level was collected
  // configuration of a VIP level; for an unknown level, that of the nearest one
  virtual msg::Sub<PlatEvent::VipCfg> GetVipInfo(int vipLv) const = 0;
  virtual msg::Sub<PlatEvent::VipCfg> GetMaxVipInfo() const = 0;

 protected:
  ~IVipModel() = default;
};
