#pragma once
// What the player is told while the game starts.

#include <functional>
#include <string>

#include "engine/notice.h"

struct StartProgress {
  std::string text;
  bool failed = false;               // the start does not go on from here
  bool over = false;                 // the game itself is to be seen now
  std::function<void()> again = {};  // tries once more what failed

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
