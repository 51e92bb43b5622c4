#pragma once
// Timed activities, the VIP lounge and invitations.

#include <string>

#include "framework/architecture.h"
#include "protocol/message.h"

namespace QHModelData {
struct HallButtonModuleCfg;
}

struct IActiveSystem {
  // Sets which banners the lobby shows today. `reset` isn't used.
  virtual void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool reset) = 0;
  virtual void CheckRefreshActive() = 0;  // requests new activities if the day has changed
  virtual void RefreshActive() = 0;

 protected:
  ~IActiveSystem() = default;
};

struct ILoungeSystem {
  // Opens the lounge if the player owns a lounge pass. If `init` is false, the pass is new: the lounge then opens only
  // after a welcome.
  virtual void InitLoungePass(bool init) = 0;
  virtual void CheckReset() = 0;  // ends the lounge pass if it has expired

 protected:
  ~ILoungeSystem() = default;
};

struct IFBInviteSystem {
  // Returns true if the player has come through an invitation link, and hasn't requested the reward for this yet.
  virtual bool GetFBInvite() = 0;
  virtual std::string InviteUrl() = 0;
  virtual void SetFBInvite(int type, const std::string& linkId) = 0;
  virtual void SetWindowShowCount(int num) = 0;  // sets how often the game has shown the invitation
  virtual bool GetIsShowVVipInvite(bool checkTrigger) = 0;
  // Returns true if the player already got the reward for opening a link of that type.
  virtual bool GetInviteStatus(int type) = 0;

 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
  virtual bool IsShowLounge() const = 0;
  virtual void IsShowLounge(bool show) = 0;  // sends ShowLoungeChangeEvent if this changes

 protected:
  ~ILoungeModel() = default;
};
