#pragma once
// Sound. Playback follows real time even without a sound device, so that the game behaves the same.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/resources.h"

// The levels of a mixer in decibels (0: unchanged, -80: silence). Each group has a level with its name; "Master"
// applies to all groups.
class AudioMixer : public Asset {
 public:
  std::vector<std::string> groups;
  void Expose(std::string parameter, float decibels = 0) { levels_[std::move(parameter)] = decibels; }

  bool SetLevel(std::string_view parameter, float decibels) const;  // false if there is no such parameter
  float Level(std::string_view parameter) const;
  std::vector<std::string> FindGroups(std::string_view part) const;  // names of the groups that contain `part`
  float Loudness(std::string_view group) const;                      // the factor for the volume of that group's sounds

 private:
  mutable std::map<std::string, float, std::less<>> levels_;
};

// A group of sounds, with the mixer that sets its volume.
struct AudioGroup {
  AssetRef<AudioMixer> mixer;
  std::string name;
};

class AudioSource : public Component {
 public:
  AssetRef<AudioClip> clip;
  float volume = 1;
  float pitch = 1;  // factor for the pitch and the speed; a change affects only sounds that start after it
  bool loop = false, mute = false;
  bool ignorePause = false;  // plays on while Audio is paused
  bool playOnWake = false;
  AudioGroup group;
  std::function<void()> onEnd;  // called when the clip has reached its end; not after Stop

  void Play();                                                  // plays the clip from its start
  void PlayOnce(AssetRef<AudioClip> once, float loudness = 1);  // plays another clip, in addition to all other sounds
  void Pause() { paused_ = true; }
  void Resume() { paused_ = false; }
  void Stop();           // stops all sounds of this source
  bool Playing() const;  // true while the clip or a sound of PlayOnce plays; false during a pause
  float Time() const;    // position in the clip, in seconds

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

  // A sound that is playing.
  struct Voice {
    AssetRef<AudioClip> clip;
    float loudness, pitch;
    bool once, loop;
    float time = 0;
    int ticket = -1;  // number of this sound on the sound device; below 0 if the device doesn't play it
  };
  const std::vector<Voice>& Voices() const { return voices_; }
  float HeardVolume(const Voice& voice) const;  // volume from 0 to 1, with all settings applied

 private:
  void Begin(Voice voice);
  bool Held() const;
  std::vector<Voice> voices_;
  bool paused_ = false;
};

// Marks where sound is heard. Has no effect, because sounds have no position here.
class AudioListener : public Component {};

namespace Audio {

bool Open();  // opens the sound device; without one, everything is silent
void Close();

void SetPaused(bool paused);  // pauses all sources, except those with `ignorePause`
bool Paused();
void Hush();                   // silences the device while no frames are drawn, for example in a minimised window
void SetVolume(float volume);  // master volume
float Volume();

// From now on, replaces missing sounds by generated ones.
void MakeMissingSounds();

}  // namespace Audio

// Read sound files and mixers. The file of a mixer has one line for each group, with the group's name.
std::shared_ptr<Asset> ReadAudioClip(const AssetWanted& wanted, std::string bytes);
std::shared_ptr<Asset> ReadAudioMixer(const AssetWanted& wanted, std::string bytes);
