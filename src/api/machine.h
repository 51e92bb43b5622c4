#pragma once
// Which machine the player is at, and how to leave the machine.

#include <functional>

enum class E_FEATURE_GAME;

struct IMachineSystem {
  virtual void Reset() = 0;                           // called when a machine starts
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;  // the feature being played
  virtual void ReqLeaveTable(bool bForce) = 0;
  // Leaves the machine. `callback` is called once the lobby has loaded. `openFeatureTheme` is true if `callback` opens
  // another machine.
  virtual void BackToLobby(bool openFeatureTheme, std::function<void()> callback = {}) = 0;
  // number of the current machine, such as 10007; -1: the player is at no machine
  virtual int GetCurLocalThemeId() const = 0;

 protected:
  ~IMachineSystem() = default;
};
