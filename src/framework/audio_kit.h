#pragma once
// Music and sounds by name, with switches and volumes that the device keeps.

#include "engine/audio.h"
#include "framework/bindable_property.h"

struct AudioSettings {
  BindableProperty<bool> IsMusicOn{true}, IsSoundOn{true}, IsVoiceOn{true};
  BindableProperty<float> MusicVolume{1}, SoundVolume{1}, VoiceVolume{1};  // 0 to 1
};

class AudioKit {
 public:
  static constexpr float kUsualVolume = -1;

  static AudioSettings& Settings();
  static void SetForbidAllSound(bool forbid);  // nothing new begins meanwhile; music does so afterwards
  static void SetMusicGroup(AudioGroup group);
  static void SetSoundGroup(AudioGroup group);

  // One track at a time. None when there is no such clip, or all sound is forbidden.
  static AudioSource* PlayMusic(const std::string& name, bool loop = true, float volume = kUsualVolume);
  static void StopMusic();
  static void PauseMusic();
  static void ResumeMusic();
  static const std::string& MusicName();  // of the track that was played last; empty once it was stopped
  static AudioSource* MusicPlayer();

  static AudioSource* PlaySound(const std::string& name, bool loop = false, std::function<void()> onEnd = {},
                                float volume = kUsualVolume);
  static void StopSound(const std::string& name);
  static void StopAllSound();

  // How clips are found from now on; at first among the built-in resources.
  using ClipLoader = std::function<AssetRef<AudioClip>(const std::string& name)>;
  static void SetClipLoader(ClipLoader load);
};
