#pragma once

#include "api/util.h"
#include "engine/effects.h"
#include "engine/node.h"

// Plays the video on its node, as soon as enough of the video is loaded.
class VideoHelper : public Component, public IVideoHelper {
 public:
  void Prepare(std::function<void()> prepared) override;  // `prepared` is called once, when the video begins to play
  void Play();

  void OnDestroy() override;

 private:
  VideoPlayer& Player() { return *node->GetOrAdd<VideoPlayer>(); }
  void PlaySoon();
  std::vector<std::function<void()>> waiting_;
};
