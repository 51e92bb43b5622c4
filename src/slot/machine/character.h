#pragma once
// Who stands beside the reels: he idles, does something now and then, and idles again.

#include <string>

#include "engine/skeleton.h"

class Character {
 public:
  explicit Character(Ref<Skeleton> body, std::string idle = "loop") : body_(std::move(body)), idle_(std::move(idle)) {
    body_->Set(0, idle_, true);
  }
  void Play(const std::string& motion) {  // the last call wins
    if (body_->Set(0, motion, false)) body_->Queue(0, idle_, true);
  }

 private:
  Ref<Skeleton> body_;
  std::string idle_;
};
