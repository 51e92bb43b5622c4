#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/sound.h"
#include "framework/architecture.h"

class NullSoundSystem : public AbstractSystem, public ISoundSystem {
  void OnInit() override {}
  void PlayMusicView(std::string_view, bool, float) override {}
  void PlayMusic(std::string_view, bool, float) override {}
  void PauseMusic() override {}
  void PlaySound(std::string_view, bool, bool, float) override {}
  void PlayHallBgMusic(bool) override {}
};
