#pragma once
// The column of tools beside the reels: a button for each feature that runs. What a tool is made of: slot/tools/.

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;

struct IThemeToolSystem {
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;
  virtual void OpenThemeTool() {}               // in the machine that is open
  virtual void ShowThemeTool(bool /*show*/) {}  // machines hide it while they fill the screen
  virtual void GoToGuide(ToolID) {}             // presses that tool
  virtual void ResetOrder() {}                  // a tool has been unlocked, or came back
  virtual void ControlScroll(bool /*canScroll*/) {}
  virtual void ResetPos() {}                             // back to its first tool
  virtual Node* GetItemByID(ToolID) { return nullptr; }  // that tool, else the first one; none: there is no column
  virtual bool GetToolVisible(ToolID) { return false; }
  virtual Node* NodeTip() { return nullptr; }         // what the tools' bubbles lie on
  virtual Node* GetRankFlyArea() { return nullptr; }  // where points come from: the reels; none: there is no column

 protected:
  ~IThemeToolSystem() = default;
};

// A spin has brought a feature something: its tool comes forward once the result has been seen.
struct PushThemeToolItemEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
};
// A tool comes forward at once.
struct ThemeToolTopEvent {
  Define::C_UILobby::LobbyBtnIDEnum pushType{};
  float flyTime = 2;    // seconds in which no other one may
  float resetTime = 5;  // until the order is as before
};
struct ThemeToolOpenEvent {};
struct CheckRookieLoEvent {
  Define::C_UILobby::LobbyBtnIDEnum pluginID{};  // the feature that a new player has reached
  int lv = 0;
};
