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
  // Puts today's banners into the notices; `reset`: they came anew.
  virtual void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool reset) = 0;
  virtual void CheckRefreshActive() = 0;  // when the day has changed
  virtual void RefreshActive() = 0;

 protected:
  ~IActiveSystem() = default;
};

struct ILoungeSystem {
  // The pass follows from the player's timed props; `init`: they came whole.
  virtual void InitLoungePass(bool init) = 0;
  virtual void CheckReset() = 0;  // the pass may have run out

 protected:
  ~ILoungeSystem() = default;
};

struct IFBInviteSystem {
  virtual bool GetFBInvite() = 0;  // an invitation waits
  virtual std::string InviteUrl() = 0;
  virtual void SetFBInvite(int type, const std::string& linkId) = 0;
  virtual void SetWindowShowCount(int num) = 0;  // how often the invitation was shown
  virtual bool GetIsShowVVipInvite(bool checkTrigger) = 0;
  virtual bool GetInviteStatus(int type) = 0;  // what that way out of the game brings was given

 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
  // A lounge pass that was given at entering the lobby.
  virtual msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() = 0;
  virtual bool IsShowLounge() const = 0;
  virtual void IsShowLounge(bool show) = 0;  // ShowLoungeChangeEvent

 protected:
  ~ILoungeModel() = default;
};
