#pragma once
// The column of tools beside the reels: a button for each running feature. The tools' classes: slot/tools/.

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;

struct IThemeToolSystem {
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;
  virtual void OpenThemeTool() {}               // opens the column in the current machine
  virtual void ShowThemeTool(bool /*show*/) {}  // machines hide the column when they fill the screen
  virtual void GoToGuide(ToolID) {}             // presses the button of that tool
  virtual void ResetOrder() {}                  // puts unlocked tools in their normal order
  virtual void ControlScroll(bool /*canScroll*/) {}
  virtual void ResetPos() {}  // scrolls to the first tool
  // the feature's tool; the first tool if the feature has none; null: no column
  virtual Node* GetItemByID(ToolID) { return nullptr; }
  virtual bool GetToolVisible(ToolID) { return false; }
  virtual Node* NodeTip() { return nullptr; }         // parent of the tools' bubbles
  virtual Node* GetRankFlyArea() { return nullptr; }  // the reels, from which points fly; none: no column

 protected:
  ~IThemeToolSystem() = default;
};

// Brings a feature's tool to the front, after the result of a spin that has won something for it.
struct PushThemeToolItemEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
};
// Brings a feature's tool to the front immediately.
struct ThemeToolTopEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
  float flyTime = 2;    // seconds for which only this tool is visible
  float resetTime = 5;  // seconds until the normal order is back
};
struct ThemeToolOpenEvent {};
struct CheckRookieLoEvent {
  Define::C_UILobby::LobbyBtnIDEnum pluginID{};  // the feature that has opened for a new player
  int lv = 0;
};
