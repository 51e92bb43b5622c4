#pragma once
// What a player hears:
//
//   IsHeard("quest_star")                            // just now
//   HeardSounds sounds{engine};                      // by now: sounds.names
//   const Hears all{"razovo_Bgm", "razovo_spin"};    // until its end

#include <gtest/gtest.h>

#include <set>
#include <string>

#include "engine/audio.h"
#include "engine/frame.h"
#include "framework/audio_kit.h"

// Music and effects, by the names of their clips.
inline std::set<std::string> HeardNow() {
  std::set<std::string> names;
  for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source->HeardVolume(voice) > 0) names.insert(voice.clip->name);
  return names;
}
inline bool IsHeard(const std::string& sound) { return HeardNow().contains(sound); }

struct HeardSounds {
  std::set<std::string> names;
  explicit HeardSounds(Engine& engine) {
    engine.At(FrameStep::Picture, [this] { names.merge(HeardNow()); });
  }
  void Expect(const std::string& prefix, std::initializer_list<std::string> sounds) const {  // "th10007_"
    for (const std::string& sound : sounds)
      EXPECT_TRUE(names.contains(prefix + sound)) << prefix << sound << " was never heard";
  }
};

class Hears {
 public:
  Hears(std::initializer_list<std::string> sounds) : sounds_(sounds) {}
  ~Hears() {
    for (const std::string& sound : sounds_) EXPECT_TRUE(ears_->heard.contains(sound)) << sound << " was never heard";
  }

 private:
  struct Ears : Component {
    std::set<std::string> heard;
    void OnFrame() override { heard.merge(HeardNow()); }
  };
  const std::vector<std::string> sounds_;
  const Ref<Ears> ears_ = AudioKit::MusicPlayer()->node->Parent()->GetOrAdd<Ears>();
};
