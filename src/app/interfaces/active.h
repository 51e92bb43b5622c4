#pragma once
// Timed activities, the VIP lounge and invitations.

#include <string>

#include "protocol/message.h"

struct IActiveSystem {
  virtual std::vector<msg::Sub<PlatEvent::TodayAdvertisement>>& Data() = 0;  // today's activities

 protected:
  ~IActiveSystem() = default;
};

struct ILoungeSystem {
  // The pass follows from the player's timed props; `init`: they came whole.
  virtual void InitLoungePass(bool init) = 0;

 protected:
  ~ILoungeSystem() = default;
};

struct IFBInviteSystem {
  virtual bool GetFBInvite() = 0;  // an invitation waits
  virtual std::string InviteUrl() = 0;
  virtual void SetFBInvite(int type, const std::string& linkId) = 0;
  virtual void SetWindowShowCount(int num) = 0;  // how often the invitation was shown

 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
  // A lounge pass that was given at entering the lobby.
  virtual msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() = 0;

 protected:
  ~ILoungeModel() = default;
};
