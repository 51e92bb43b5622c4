#pragma once

#include <string>
#include <string_view>
#include <utility>

struct ISoundSystem {
  // --- Switches and volumes (0 to 1), saved on the device ---
  virtual float SoundVolume() const = 0;
  virtual void SoundVolume(float volume) = 0;
  virtual float MusicVolume() const = 0;
  virtual void MusicVolume(float volume) = 0;
  virtual float VoiceVolume() const = 0;
  virtual void VoiceVolume(float volume) = 0;
  virtual bool IsMusicOn() const = 0;
  virtual void IsMusicOn(bool on) = 0;
  virtual bool IsSoundOn() const = 0;
  virtual void IsSoundOn(bool on) = 0;
  virtual bool IsVoiceOn() const = 0;
  virtual void IsVoiceOn(bool on) = 0;
  virtual bool IsShockOn() const = 0;  // vibration
  virtual void IsShockOn(bool on) = 0;
  // Sets how loud the volumes 0 and 1 are, in decibels. Takes effect when a volume is set again.
  virtual void SetVolumeRange(float minDecibels, float maxDecibels) = 0;
  virtual std::pair<float, float> VolumeRange() const = 0;

  // --- Music: one track at a time ---
  // plays a panel's music; PlayLastMusic then plays the earlier track again
  virtual void PlayMusicView(std::string_view musicName, bool loop = true, float volume = 1) = 0;
  virtual void PlayMusic(std::string_view musicName, bool loop = true, float volume = 1) = 0;
  virtual void PlayLastMusic(bool loop = true, float volume = 1) = 0;  // plays the track of the last PlayMusic again
  virtual void StopMusic() = 0;
  virtual void PauseMusic() = 0;
  virtual void ResumeMusic() = 0;
  // Plays the lobby's music for the season. If `bCheck` is true, only replaces lobby music that is already playing.
  virtual void PlayHallBgMusic(bool bCheck = true) = 0;
  virtual void VolumeGroupAudio(float volume) = 0;  // sets the current track's volume

  // --- Effects ---
  virtual void PlaySound(std::string_view soundName, bool single = false, bool loop = false, float volume = -1) = 0;
  // Doesn't play the sound again within `interval` seconds.
  virtual void PlaySoundWithInterval(const std::string& soundName, float interval, bool loop = false,
                                     float volume = -1) = 0;
  virtual void StopSound(const std::string& soundName) = 0;
  virtual void StopAllSound() = 0;
  // stops the music if `groupName` is "music", else all effects
  virtual void StopGroupAudio(std::string_view groupName) = 0;
  virtual void PlayCollect(int type) = 0;  // plays the sound for collecting coins (0) or diamonds (1)
  virtual void SetForbidAllSound(bool isForbid) = 0;

 protected:
  ~ISoundSystem() = default;
};
