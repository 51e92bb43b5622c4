#pragma once

// Opens pop-ups at certain moments.

enum class PopScene;

struct IPopUISystem {
  virtual void PopSceneUI(PopScene popScene) = 0;  // opens the pop-ups of that moment, one after the other
  virtual void ShowFirstGift(int id, int zfSceneID, PopScene popScene, bool bTestForceAb = false) = 0;

 protected:
  ~IPopUISystem() = default;
};
