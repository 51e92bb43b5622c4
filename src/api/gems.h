#pragma once
// The wish gems: players win them in machines, and open them later. The server calls a gem "win box" or "box".

struct IWishGemSystem {
  virtual void ShowThemeEntry() = 0;  // adds the gems' button beside the reels
  virtual bool CheckShow() = 0;
  virtual void DKWishGemMain() = 0;  // opens the panel of the wish gems
  // offers a box with a gem that the player has won; returns false if there is no such box
  virtual bool ShowWonBox(bool isEntering) = 0;

 protected:
  ~IWishGemSystem() = default;
};

struct IWishGemModel {
  bool ShowGuide = false;  // true: the first gem's guide has opened, and delays the next offer to repeat a win

 protected:
  ~IWishGemModel() = default;
};
