#pragma once
// Seasonal events.

#include "protocol/message.h"

struct IRazovoSystem {
 protected:
  ~IRazovoSystem() = default;
};

struct IBuildDreamSystem {
  virtual void ReqGetDreamTownData() = 0;
  virtual void UpdateBuildDreamRedPoint() = 0;

 protected:
  ~IBuildDreamSystem() = default;
};

struct IHalloweenSystem {
  virtual bool CheckIsShow() = 0;                // the holiday event runs
  virtual void SetShowHalloween(bool init) = 0;  // finds out whether it does; `init`: after a login
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg() = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo() = 0;

 protected:
  ~IHalloweenSystem() = default;
};

struct IRazovoModel {
 protected:
  ~IRazovoModel() = default;
};

struct IBuildDreamModel {
  virtual msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() = 0;
  virtual void GuideBit(std::int64_t bits) = 0;  // the guides that the player has seen

 protected:
  ~IBuildDreamModel() = default;
};

struct IHalloweenModel {
 protected:
  ~IHalloweenModel() = default;
};
