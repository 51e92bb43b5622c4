#pragma once
// What the player has heard by now, music and effects, by the names of their clips.

#include <set>
#include <string>

#include "engine/audio.h"
#include "engine/frame.h"
#include "framework/audio_kit.h"

class HeardSounds {
 public:
  explicit HeardSounds(Engine& engine) {
    engine.At(FrameStep::Picture, [this] { Listen(); });
  }
  std::set<std::string> names;

 private:
  void Listen() {
    for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
      for (const AudioSource::Voice& voice : source->Voices())
        if (source->HeardVolume(voice) > 0) names.insert(voice.clip->name);
  }
};
