#pragma once
// The progress that the player sees while the game starts.

#include <functional>
#include <string>

#include "engine/notice.h"

struct StartProgress {
  std::string text;
  bool failed = false;               // true: the start has failed and doesn't continue
  bool over = false;                 // true: the game has started, so the progress is hidden
  std::function<void()> again = {};  // tries the failed step again; empty if that isn't possible

  static void Tell(std::string text) { Set({std::move(text), false}); }
  static void Fail(std::string text) { Set({std::move(text), true}); }
  static void OfferAgain(std::function<void()> again) { Set({now.text, true, false, std::move(again)}); }
  static void End() { Set({.over = true}); }
  static const StartProgress& Now() { return now; }
  static inline Notice<const StartProgress&> changed;

 private:
  static void Set(StartProgress next) {
    now = std::move(next);
    changed(now);
  }
  static StartProgress now;
};
inline StartProgress StartProgress::now;
