#pragma once
// Guides of new players and the rookie road.

struct IGuideSystem {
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
