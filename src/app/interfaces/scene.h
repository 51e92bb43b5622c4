#pragma once
// Scenes and the screen's shape.

struct ISceneSystem {
 protected:
  ~ISceneSystem() = default;
};

struct IScreenSystem {
 protected:
  ~IScreenSystem() = default;
};
