#pragma once
// The sounds of the running machine.

#include <string>

#include "engine/object.h"

struct ISlotSound {
  static inline Ref<ISlotSound> instance;           // none outside a machine
  std::string curMainBgm, curFreeBgm, curBonusBgm;  // the music of its features; empty: none yet
  virtual void DealMusic_OutLoopMusicFade() = 0;    // ends the fades of the music
  virtual void DealMusic_OutMuteLoopMusic() = 0;    // and its volume is as set again

 protected:
  ~ISlotSound() = default;
};
