#pragma once
// Music and effects.

#include <string_view>

struct ISoundSystem {
  virtual void PlayMusicView(std::string_view musicName, bool loop = true, float volume = 1) = 0;  // of a panel
  virtual void PlayMusic(std::string_view musicName, bool loop = true, float volume = 1) = 0;
  virtual void PauseMusic() = 0;
  virtual void PlaySound(std::string_view soundName, bool single = false, bool loop = false, float volume = -1) = 0;
  virtual void PlayHallBgMusic(bool bCheck = true) = 0;

 protected:
  ~ISoundSystem() = default;
};
