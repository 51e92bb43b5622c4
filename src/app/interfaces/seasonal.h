#pragma once
// Seasonal events.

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
 protected:
  ~IHalloweenSystem() = default;
};

struct IRazovoModel {
 protected:
  ~IRazovoModel() = default;
};

struct IBuildDreamModel {
 protected:
  ~IBuildDreamModel() = default;
};

struct IHalloweenModel {
 protected:
  ~IHalloweenModel() = default;
};
