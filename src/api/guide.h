#pragma once
// Guides for new players, and the road on which features open level by level.

#include "engine/object.h"
#include "protocol/message.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace PlatEvent {
struct UserNoviceRoadCfg;
}

class Button;
class Image;

// Hints that point at the buttons for raising the bet.
enum class GuideAddBet { Raise = 1, NewMaxBet };

struct IGuideSystem {
  Ref<Button> ButtonMask;  // covers the reels during the new-player guide; set by the guide's machine
  // a button that the new-player guide explains; null if the machine doesn't have this button
  Ref<Button> ButtonSocial;

  virtual void Reset() = 0;
  virtual bool IsNeedGuide() = 0;                 // true: the player is new, and hasn't finished the guide
  virtual void StartGuide(int step) = 0;          // continues the guide after that step; 0: starts it
  virtual bool ShowAddBet(GuideAddBet hint) = 0;  // opens a hint; returns false if the hint did not open

 protected:
  ~IGuideSystem() = default;
};

// The road of features for new players. Each feature opens at a certain level.
struct IRookieRoadSystem {
  virtual msg::Sub<PlatEvent::UserNoviceRoadCfg>
  GetFirstRoadCfg() = 0;  // returns the feature with the lowest level; none: no feature is left on the road
  // shows the feature's picture in `image`, at the size of `image`
  virtual void ShowRookieRoadImg(int rookieID, Image& image) = 0;

 protected:
  ~IRookieRoadSystem() = default;
};

// ID of the button beside the reels that shows a new player's next feature.
inline constexpr Define::C_UILobby::LobbyBtnIDEnum kRookieTool{100};

// --- Events ---

// Sent after a level-up was shown. The features of the new level are open now.
struct CheckRookieEvent {
  int lv = 0;
};
