#pragma once

// What pops up when.

enum class PopScene;

struct IPopUISystem {
  virtual void PopSceneUI(PopScene popScene) = 0;  // begins the pop-ups of that moment
  virtual void ShowFirstGift(int id, int zfSceneID, PopScene popScene, bool bTestForceAb = false) = 0;

 protected:
  ~IPopUISystem() = default;
};
