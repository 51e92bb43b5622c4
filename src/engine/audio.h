#pragma once
// Sound. What plays and how far it is follows real time, with or without a sound device, so that a silent run is like a
// loud one.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/resources.h"

// Levels in decibels (0: unchanged, -80: silence) that the game sets by name. "Master" counts for all groups, a level
// with a group's name for that group.
class AudioMixer : public Asset {
 public:
  std::vector<std::string> groups;
  void Expose(std::string parameter, float decibels = 0) { levels_[std::move(parameter)] = decibels; }

  bool SetLevel(std::string_view parameter, float decibels) const;  // false when it has no such parameter
  float Level(std::string_view parameter) const;
  std::vector<std::string> FindGroups(std::string_view part) const;  // whose names contain it
  float Loudness(std::string_view group) const;                      // the factor that its levels amount to

 private:
  mutable std::map<std::string, float, std::less<>> levels_;
};

// Sounds of one group are heard through its mixer.
struct AudioGroup {
  AssetRef<AudioMixer> mixer;
  std::string name;
};

class AudioSource : public Component {
 public:
  AssetRef<AudioClip> clip;
  float volume = 1;
  float pitch = 1;  // as it is when a sound begins
  bool loop = false, mute = false;
  bool ignorePause = false;  // plays on while Audio is paused
  bool playOnWake = false;
  AudioGroup group;
  std::function<void()> onEnd;  // when the clip came to its end by itself

  void Play();                                                  // the clip from its start
  void PlayOnce(AssetRef<AudioClip> once, float loudness = 1);  // beside all that plays
  void Pause() { paused_ = true; }
  void Resume() { paused_ = false; }
  void Stop();           // all that it plays
  bool Playing() const;  // the clip or a sound played once; not while it is paused
  float Time() const;    // of the clip, in seconds

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

  // One sound that plays.
  struct Voice {
    AssetRef<AudioClip> clip;
    float loudness, pitch;
    bool once, loop;
    float time = 0;
    int ticket = -1;  // of the sound device
  };
  const std::vector<Voice>& Voices() const { return voices_; }
  float HeardVolume(const Voice& voice) const;  // 0 to 1, with all that changes it

 private:
  void Begin(Voice voice);
  bool Held() const;
  std::vector<Voice> voices_;
  bool paused_ = false;
};

// Where sound is heard. Only its presence counts.
class AudioListener : public Component {};

namespace Audio {

bool Open();  // the sound device; without this, or where there is none, all is silent
void Close();

void SetPaused(bool paused);  // all sources but those that ignore it
bool Paused();
void Hush();                   // the device falls silent until the next frame
void SetVolume(float volume);  // of everything
float Volume();

// From now on a clip that the content lacks is a short tone or a tune that belongs to its name, and a missing mixer,
// "MusicMixer", has the group "Music".
void MakeMissingSounds();

}  // namespace Audio

// The readers of sound files and of mixers: a text with one group's name a line.
std::shared_ptr<Asset> ReadAudioClip(const AssetWanted& wanted, std::string bytes);
std::shared_ptr<Asset> ReadAudioMixer(const AssetWanted& wanted, std::string bytes);
