#pragma once
// Who stands beside the reels: he idles, does something now and then, and idles again.

#include <string>

#include "engine/skeleton.h"

class Character {
 public:
  explicit Character(Ref<Skeleton> body);  // one without motions of its own gets "loop", "play", "play2" and "play3"
  void Play(const std::string& motion);    // then he idles again; the last call wins
  void Repeat(const std::string& motion);  // until he is told something else
  bool IsIdle() const;

 private:
  Ref<Skeleton> body_;
};
