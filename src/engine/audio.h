#pragma once
// Sound. What plays and how far it is follows real time, with or without a sound device, so that a silent run is like a
// loud one. A clip without a file sounds as a short tone that belongs to its name.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/resources.h"

class AudioMixer;

// Sounds of one group are heard through it; a group without a mixer changes nothing.
struct AudioGroup {
  AssetRef<AudioMixer> mixer;
  std::string name;
};

// Levels in decibels (0: unchanged, -80: silence) that the game sets by name. "Master" counts for all groups, a level
// with a group's name for that group.
class AudioMixer : public Asset {
 public:
  std::vector<std::string> groups;
  bool SetLevel(std::string_view parameter, float decibels) const;  // false when it has no such parameter
  float Level(std::string_view parameter) const;
  std::vector<std::string> FindGroups(std::string_view part) const;  // whose names contain it
  float Loudness(std::string_view group) const;                      // the factor that its levels amount to
  void Expose(std::string parameter, float decibels = 0) { levels_[std::move(parameter)] = decibels; }

 private:
  mutable std::map<std::string, float, std::less<>> levels_;
};

class AudioSource : public Component {
 public:
  AssetRef<AudioClip> clip;
  float volume = 1, pitch = 1;  // both may change while it plays
  bool loop = false, mute = false;
  bool ignorePause = false;  // plays on while Audio is paused
  bool playOnWake = false;
  AudioGroup group;
  std::function<void()> onEnd;  // each time the clip came to its end by itself

  AudioSource();
  ~AudioSource() override;
  void Play();                                                  // the clip from its start
  void PlayOnce(AssetRef<AudioClip> once, float loudness = 1);  // beside all that plays
  void Pause();
  void Resume();
  void Stop();           // all that it plays
  bool Playing() const;  // the clip or a sound played once; not while it is paused
  float Time() const;    // of the clip, in seconds
  void SetTime(float seconds);

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// Where sound is heard. Only its presence counts.
class AudioListener : public Component {};

namespace Audio {

void Open();  // the sound device; without this, or where there is none, all is silent
void Close();

void SetPaused(bool paused);  // all sources but those that ignore it
bool Paused();
void SetVolume(float volume);  // of everything
float Volume();

// The one music channel and the effects. They survive scene changes.
AudioSource* Music();
AudioSource* PlayOnce(AssetRef<AudioClip> clip, float volume = 1);  // none when there is no clip

// What is heard now, for whoever looks: names of clips, loudest group factor included.
struct Heard {
  std::string clip;
  float volume;
  float time;
};
std::vector<Heard> Playing();

}  // namespace Audio
