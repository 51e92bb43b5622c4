#pragma once

#include <string>

#include "engine/object.h"

struct ISlotSound {
  static inline Ref<ISlotSound> instance;  // none while the player is at no machine
  // file names of the machine's music: in the base game, in free games and in bonus games; empty: not chosen yet
  std::string curMainBgm, curFreeBgm, curBonusBgm;
  virtual void DealMusic_OutLoopMusicFade() = 0;  // stops fading the music
  virtual void DealMusic_OutMuteLoopMusic() = 0;  // sets the music back to its normal volume

 protected:
  ~ISlotSound() = default;
};
