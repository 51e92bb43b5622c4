#pragma once
// Plays short sounds for the SDK's own screens.

#include "base/engine_manager.h"
#include "engine/audio.h"

class SoundManager : public BaseEngineManager<SoundManager> {
 public:
  AssetRef<AudioClip> LoadAudioClip(const std::string& name) const;  // loads a sound from the folder "Sounds"
  // Plays a sound and returns its source. Returns null if the sound is missing or no audio listener is active.
  AudioSource* PlaySound(const std::string& name, float volume, float pitch) {
    return Play(LoadAudioClip(name), volume, pitch);
  }
  AudioSource* Play(const AssetRef<AudioClip>& clip, float volume, float pitch);

 private:
  friend TSingleton;
  SoundManager() { DataRef = std::make_unique<BaseResPath>(ResDefine::sound_dir); }
  Ref<AudioListener> listener_;
};
