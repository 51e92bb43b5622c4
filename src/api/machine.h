#pragma once
// The current machine, for other parts of the game.

#include <functional>

enum class E_FEATURE_GAME;

struct IMachineSystem {
  virtual void Reset() = 0;                           // when a machine begins
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;  // the feature being played
  virtual void ReqLeaveTable(bool bForce) = 0;
  // `openFeatureTheme`: a feature's machine opens next, by `callback`, which is called once the lobby has loaded.
  virtual void BackToLobby(bool openFeatureTheme, std::function<void()> callback = {}) = 0;
  virtual int GetCurLocalThemeId() const = 0;  // -1: not at a table

 protected:
  ~IMachineSystem() = default;
};
