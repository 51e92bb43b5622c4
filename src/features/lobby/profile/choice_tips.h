#pragma once
// What is said of a picture, a frame or a lobby theme that the player looks at: how to get it, or how long he has it.

#include "api/goods.h"

struct ChoiceTip {
  std::string text;        // at once, or when the time has run out
  std::string before;      // stands in front of the time that is left
  std::int64_t until = 0;  // in seconds since 1970; 0: no time is shown

  friend bool operator==(const ChoiceTip&, const ChoiceTip&) = default;
};

// `prop` is the player's own one, if he has it; `now` the server's time in seconds.
using ChoiceTipRule = ChoiceTip (*)(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip PictureTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip FrameTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip ThemeTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
