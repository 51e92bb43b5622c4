#pragma once
// Checks which sounds are played:
//
//   IsHeard("quest_star")                          // true while this sound is playing
//   const ExpectSounds all{"game_bgm", "spin"};    // at its end, fails unless both were played since this line
//   ExpectSounds sounds;                           // records all sounds from now on
//   sounds.Expect({"rank_number", "rank_lock"});   // fails unless both were played since the line above

#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "engine/audio.h"
#include "engine/frame.h"
#include "framework/audio_kit.h"

// Returns the names of all sounds that are playing now, including the music.
inline std::set<std::string> HeardNow() {
  std::set<std::string> names;
  for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source->HeardVolume(voice) > 0) names.insert(voice.clip->name);
  return names;
}
inline bool IsHeard(const std::string& sound) { return HeardNow().contains(sound); }

class ExpectSounds {
 public:
  ExpectSounds(std::initializer_list<std::string> untilItsEnd = {}) : awaited_(untilItsEnd) {
    Engine::Current().At(FrameStep::Picture, [heard = heard_] { heard->merge(HeardNow()); });
  }
  ~ExpectSounds() { Expect(awaited_); }
  void Expect(const std::vector<std::string>& sounds) const { Expect("", sounds); }
  // `prefix` is the beginning of all names in `sounds`, such as "th10007_".
  void Expect(const std::string& prefix, const std::vector<std::string>& sounds) const {
    for (const std::string& sound : sounds)
      EXPECT_TRUE(heard_->contains(prefix + sound)) << prefix << sound << " was never heard";
  }

 private:
  const std::vector<std::string> awaited_;
  const std::shared_ptr<std::set<std::string>> heard_ = std::make_shared<std::set<std::string>>();
};
