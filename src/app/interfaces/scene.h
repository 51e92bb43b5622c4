#pragma once
// Scenes and the screen's shape.

struct ISceneSystem {
  virtual bool IsInGame() const = 0;  // in a machine, not in the login or the lobby

 protected:
  ~ISceneSystem() = default;
};

struct IScreenSystem {
 protected:
  ~IScreenSystem() = default;
};
