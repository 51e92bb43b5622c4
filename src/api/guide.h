#pragma once
// Guides of new players and the rookie road.

#include "engine/object.h"
#include "framework/architecture.h"

class Button;

// A hint at the buttons that raise the bet.
enum class GuideAddBet { Raise = 1, NewMaxBet };

struct IGuideSystem {
  Ref<Button> ButtonMask;    // covers the reels of the machine that new players meet first; its view sets it
  Ref<Button> ButtonSocial;  // leads to the other players

  virtual void Reset() = 0;
  virtual bool IsNeedGuide() = 0;                 // the player is new and has steps to learn
  virtual void StartGuide(int step) = 0;          // goes on with what follows that step; 0: from the beginning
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

// --- What stands in while the feature is not there: answers that let the others run ---

class NullRookieRoadSystem : public AbstractSystem, public IRookieRoadSystem {
  void OnInit() override {}
};

class NullRookieModel : public AbstractModel, public IRookieModel {
  void OnInit() override {}
};
