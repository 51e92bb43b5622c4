#pragma once

// Opens pop-ups at certain moments.

enum class PopScene;

struct IPopUISystem {
  virtual void PopSceneUI(PopScene popScene) = 0;  // starts the moment's series of pop-ups
  virtual void ShowFirstGift(int id, int zfSceneID, PopScene popScene, bool bTestForceAb = false) = 0;

 protected:
  ~IPopUISystem() = default;
};
