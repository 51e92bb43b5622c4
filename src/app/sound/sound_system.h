#pragma once

#include "api/sound.h"
#include "engine/audio.h"
#include "framework/architecture.h"

class SoundSystem : public AbstractSystem, public ISoundSystem {
 public:
  float SoundVolume() const override;
  void SoundVolume(float volume) override;
  float MusicVolume() const override;
  void MusicVolume(float volume) override;
  float VoiceVolume() const override;
  void VoiceVolume(float volume) override;
  bool IsMusicOn() const override;
  void IsMusicOn(bool on) override;
  bool IsSoundOn() const override;
  void IsSoundOn(bool on) override;
  bool IsVoiceOn() const override;
  void IsVoiceOn(bool on) override;
  bool IsShockOn() const override { return mIsShockOn; }
  void IsShockOn(bool on) override;
  void SetVolumeRange(float minDecibels, float maxDecibels) override;
  std::pair<float, float> VolumeRange() const override { return {mMinVolume, mMaxVolume}; }

  void PlayMusicView(std::string_view musicName, bool loop, float volume) override;
  void PlayMusic(std::string_view musicName, bool loop, float volume) override;
  void PlayLastMusic(bool loop, float volume) override;
  void StopMusic() override;
  void PauseMusic() override;
  void ResumeMusic() override;
  void PlayHallBgMusic(bool bCheck) override;
  void VolumeGroupAudio(float volume) override;

  void PlaySound(std::string_view soundName, bool single, bool loop, float volume) override;
  void PlaySoundWithInterval(const std::string& soundName, float interval, bool loop, float volume) override;
  void StopSound(const std::string& soundName) override;
  void StopAllSound() override;
  void StopGroupAudio(std::string_view groupName) override;
  void PlayCollect(int type) override;
  void SetForbidAllSound(bool isForbid) override;

  float GetVolume(float level) const;  // converts a level from the settings into decibels
  AudioSource* PlayEffect(std::string_view soundName, bool loop, float volume);

 private:
  void OnInit() override;
  void SetLevel(const AssetRef<AudioMixer>& mixer, std::string_view parameter, float level) const;

  std::map<std::string, double> IntervalList;  // when each sound was last played, in seconds of real time
  float mMinVolume = -15, mMaxVolume = 6;      // range of the volume, in decibels
  bool mIsShockOn = true;
  AssetRef<AudioMixer> musicMixer, soundMixer;  // null until they are loaded
  std::string lastMusicName;
};
