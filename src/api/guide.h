#pragma once
// Guides of new players and the rookie road.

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

// The road along which the game's features open to a new player, each at a level of its own.
struct IRookieRoadSystem {
  virtual msg::Sub<PlatEvent::UserNoviceRoadCfg> GetFirstRoadCfg() = 0;  // none when nothing waits on it
  virtual void ShowRookieRoadImg(int rookieID, Image& image) = 0;        // as large as the image is

 protected:
  ~IRookieRoadSystem() = default;
};

struct IRookieModel {
  virtual const RookieInfoCfg& GetRookieInfoCfg(int rookieID) = 0;  // what its features are called

 protected:
  ~IRookieModel() = default;
};

// The road's tool beside the reels. The lobby has no such button.
inline constexpr Define::C_UILobby::LobbyBtnIDEnum kRookieTool{100};

// --- Events ---

// A level has been shown: from now on what it unlocks is open. LvlUpEvent comes before that.
struct CheckRookieEvent {
  int lv = 0;
};

// --- What its panels are opened with ---

struct UIRookieRoadData : UIPanelData {
  bool needAnim = false;  // the player walks on to `cfg`
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
};
struct UIRookieUnLockData : UIPanelData {
  int rookieID = 0;
  std::function<void(bool go)> callBack;  // when it closes, in any way
};
