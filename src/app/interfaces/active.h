#pragma once
// Timed activities, the VIP lounge and invitations.

#include <string>

struct IActiveSystem {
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

 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
 protected:
  ~ILoungeModel() = default;
};
