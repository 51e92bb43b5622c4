#pragma once
// A figure beside the reels: it plays an animation now and then, and idles in between.

#include <string>

#include "engine/skeleton.h"

class Character {
 public:
  // If `body` has no animations, adds default ones: "loop", "play", "play2" and "play3".
  explicit Character(Ref<Skeleton> body);
  void Play(const std::string& motion);    // plays an animation once, and then idles again; a new call replaces it
  void Repeat(const std::string& motion);  // repeats an animation until the next call
  bool IsIdle() const;

 private:
  Ref<Skeleton> body_;
};
