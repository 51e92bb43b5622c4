#pragma once
// Timed activities, the VIP lounge and invitations.

struct IActiveSystem {
 protected:
  ~IActiveSystem() = default;
};

struct ILoungeSystem {
 protected:
  ~ILoungeSystem() = default;
};

struct IFBInviteSystem {
 protected:
  ~IFBInviteSystem() = default;
};

struct ILoungeModel {
 protected:
  ~ILoungeModel() = default;
};
