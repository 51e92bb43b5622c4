#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/sound.h"
#include "framework/architecture.h"

class NullSoundSystem : public AbstractSystem, public ISoundSystem {
  void OnInit() override {}
};
