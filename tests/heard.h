#pragma once
// What a player hears just now.

#include <string_view>

#include "engine/audio.h"
#include "engine/scenes.h"

inline bool IsHeard(std::string_view sound) {
  for (const Scene* const scene : Scene::All())
    for (const Node* const root : scene->Roots())
      for (const AudioSource* const source : root->GetAllBelow<AudioSource>())
        for (const AudioSource::Voice& voice : source->Voices())
          if (voice.clip && voice.clip->name == sound) return true;
  return false;
}
