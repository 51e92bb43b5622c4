#pragma once
// Timed activities, the VIP lounge and invitations.

#include <string>

#include "framework/architecture.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CheckClientHall;
struct TodayAdvertisement;
}  // namespace PlatEvent

namespace QHModelData {
struct HallButtonModuleCfg;
}

struct IActiveSystem {
  virtual std::vector<msg::Sub<PlatEvent::TodayAdvertisement>>& Data() = 0;  // today's activities
  // Fills the lobby's notices with today's banners. `reset`: the server has sent new ones.
  virtual void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool reset) = 0;
  virtual void CheckRefreshActive() = 0;  // requests new activities if the day has changed
  virtual void RefreshActive() = 0;

 protected:
  ~IActiveSystem() = default;
};

struct ILoungeSystem {
  // Checks the player's lounge pass. `init`: after all props have arrived, not only a change.
  virtual void InitLoungePass(bool init) = 0;
  virtual void CheckReset() = 0;  // ends an expired pass

 protected:
  ~ILoungeSystem() = default;
};

struct IFBInviteSystem {
  virtual bool GetFBInvite() = 0;  // an invitation is pending
  virtual std::string InviteUrl() = 0;
  virtual void SetFBInvite(int type, const std::string& linkId) = 0;
  virtual void SetWindowShowCount(int num) = 0;  // how often the invitation was shown
  virtual bool GetIsShowVVipInvite(bool checkTrigger) = 0;
  virtual bool GetInviteStatus(int type) = 0;  // the reward for opening that link was paid

 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
  // A lounge pass that the player got when entering the lobby.
  virtual msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() = 0;
  virtual bool IsShowLounge() const = 0;
  virtual void IsShowLounge(bool show) = 0;  // sends ShowLoungeChangeEvent

 protected:
  ~ILoungeModel() = default;
};
