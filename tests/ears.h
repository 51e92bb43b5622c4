#pragma once
// What a player hears in a test:
//
//   const Hears all{"razovo_Bgm", "razovo_spin"};   // until its end

#include <gtest/gtest.h>

#include <set>
#include <string>

#include "framework/audio_kit.h"

class Ears : public Component {
 public:
  std::set<std::string> heard;

  void OnFrame() override {
    for (const AudioSource* const source : node->GetAllBelow<AudioSource>())
      for (const AudioSource::Voice& voice : source->Voices())
        if (source->HeardVolume(voice) > 0) heard.insert(voice.clip->name);
  }
};

class Hears {
 public:
  Hears(std::initializer_list<std::string> sounds) : sounds_(sounds) {}
  ~Hears() {
    for (const std::string& sound : sounds_) EXPECT_TRUE(ears_->heard.contains(sound)) << sound << " was never heard";
  }

 private:
  const std::vector<std::string> sounds_;
  const Ref<Ears> ears_ = AudioKit::MusicPlayer()->node->Parent()->GetOrAdd<Ears>();
};
