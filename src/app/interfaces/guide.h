#pragma once
// Guides of new players and the rookie road.

// A hint at the buttons that raise the bet.
enum class GuideAddBet { Raise = 1, NewMaxBet };

struct IGuideSystem {
  virtual void Reset() = 0;
  virtual bool IsNeedGuide() = 0;                 // the player is new and has steps to learn
  virtual bool ShowAddBet(GuideAddBet hint) = 0;  // false: it did not open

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
