#pragma once
// The column of buttons beside the reels. Each button, called a tool, opens a feature and shows the feature's progress.

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;

struct IThemeToolSystem {
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;
  virtual void OpenThemeTool() {}  // opens the column of tools in the current machine
  // shows or hides the column of tools; machines hide it while they fill the whole screen
  virtual void ShowThemeTool(bool /*show*/) {}
  virtual void GoToGuide(ToolID) {}  // presses that feature's tool for the player
  virtual void ResetOrder() {}       // puts the unlocked tools back into their normal order
  virtual void ControlScroll(bool /*canScroll*/) {}
  virtual void ResetPos() {}  // scrolls to the first tool
  // Returns the feature's button, or the first button if the feature has none. Returns null if the machine has no
  // column of buttons.
  virtual Node* GetItemByID(ToolID) { return nullptr; }
  virtual bool GetToolVisible(ToolID) { return false; }
  virtual Node* NodeTip() { return nullptr; }  // parent node for bubbles that point at tools
  // the node of the reels, from which won points fly to a tool; null if the machine shows no column of tools
  virtual Node* GetRankFlyArea() { return nullptr; }

 protected:
  ~IThemeToolSystem() = default;
};

// Moves a feature's button to the top of the column beside the reels, once the spin's result was shown.
struct PushThemeToolItemEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
};
// Moves a feature's button to the top of the column beside the reels at once, even during a spin.
struct ThemeToolTopEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
  float flyTime = 2;    // seconds for which this button stays at the top, because something is flying to it
  float resetTime = 5;  // seconds until the buttons return to their normal order
};
struct CheckRookieLoEvent {
  Define::C_UILobby::LobbyBtnIDEnum pluginID{};  // the feature that has opened for a new player
  int lv = 0;
};
