#pragma once
// Guides for new players, and the road on which features open level by level.

#include "engine/object.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace PlatEvent {
struct UserNoviceRoadCfg;
}

class Button;
class Image;
struct RookieInfoCfg;

// Hints at the buttons that raise the bet.
enum class GuideAddBet { Raise = 1, NewMaxBet };

struct IGuideSystem {
  Ref<Button> ButtonMask;    // covers the reels during the new-player guide; set by the guide's machine
  Ref<Button> ButtonSocial;  // opens the page of the other players

  virtual void Reset() = 0;
  virtual bool IsNeedGuide() = 0;                 // the player is new and has steps to learn
  virtual void StartGuide(int step) = 0;          // continues after that step; 0: starts
  virtual bool ShowAddBet(GuideAddBet hint) = 0;  // false: it did not open

 protected:
  ~IGuideSystem() = default;
};

// The road along which the game's features open to a new player, each at a level of its own.
struct IRookieRoadSystem {
  virtual msg::Sub<PlatEvent::UserNoviceRoadCfg>
  GetFirstRoadCfg() = 0;  // the feature with the lowest level; none: the road is empty
  virtual void ShowRookieRoadImg(int rookieID, Image& image) = 0;  // scaled to the image

 protected:
  ~IRookieRoadSystem() = default;
};

struct IRookieModel {
  virtual const RookieInfoCfg& GetRookieInfoCfg(int rookieID) = 0;  // a feature's name and description

 protected:
  ~IRookieModel() = default;
};

// The road's tool beside the reels. The lobby has no such button.
inline constexpr Define::C_UILobby::LobbyBtnIDEnum kRookieTool{100};

// --- Events ---

// A level-up has been shown, and the features that it unlocks are open. LvlUpEvent comes before it is shown.
struct CheckRookieEvent {
  int lv = 0;
};

// --- Panel data ---

struct UIRookieRoadData : UIPanelData {
  bool needAnim = false;  // animates the way to `cfg`
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
};
struct UIRookieUnLockData : UIPanelData {
  int rookieID = 0;
  std::function<void(bool go)> callBack;  // called when the panel closes, in any way
};
