#pragma once
// What others ask of the machine that is played.

#include <functional>

enum class E_FEATURE_GAME;

struct IMachineSystem {
  virtual void Reset() = 0;                           // when a machine begins
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;  // what is played in it
  virtual void ReqLeaveTable(bool bForce) = 0;
  // With a feature's machine to open, `callback` is called after the loading.
  virtual void BackToLobby(bool openFeatureTheme, std::function<void()> callback = {}) = 0;
  virtual int GetCurLocalThemeId() const = 0;  // -1 without a table

 protected:
  ~IMachineSystem() = default;
};
