#pragma once
// Guides of new players and the rookie road.

struct IGuideSystem {
  virtual void Reset() = 0;
  virtual bool IsNeedGuide() = 0;  // the player is new and has steps to learn

 protected:
  ~IGuideSystem() = default;
};

struct IRookieRoadSystem {
 protected:
  ~IRookieRoadSystem() = default;
};

struct IRookieModel {
 protected:
  ~IRookieModel() = default;
};
