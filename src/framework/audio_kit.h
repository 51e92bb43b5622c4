#pragma once
// Plays music and sounds, which are found by name. Their switches and volumes are saved on the device.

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
  // Forbids or allows new sounds. When sound is allowed again, the music that was requested last starts.
  static void SetForbidAllSound(bool forbid);
  static void SetMusicGroup(AudioGroup group);
  static void SetSoundGroup(AudioGroup group);

  // Plays a music track in place of the last one. Returns null if there is no such clip, or all sound is forbidden.
  static AudioSource* PlayMusic(const std::string& name, bool loop = true, float volume = kUsualVolume);
  static void StopMusic();
  static void PauseMusic();
  static void ResumeMusic();
  static const std::string& MusicName();  // name of the music that was last played; empty after StopMusic
  static AudioSource* MusicPlayer();

  static AudioSource* PlaySound(const std::string& name, bool loop = false, std::function<void()> onEnd = {},
                                float volume = kUsualVolume);
  static void StopSound(const std::string& name);
  static void StopAllSound();

  // Sets the function that loads clips. By default, clips are loaded from the built-in resources.
  using ClipLoader = std::function<AssetRef<AudioClip>(const std::string& name)>;
  static void SetClipLoader(ClipLoader load);
};
