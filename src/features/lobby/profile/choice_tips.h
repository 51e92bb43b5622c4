#pragma once
// The text about a picture, frame or lobby theme: how to get it, or how long it lasts.

#include "api/goods.h"

struct ChoiceTip {
  std::string text;        // shown if the item never expires, or has expired
  std::string before;      // text that is shown in front of the remaining time
  std::int64_t until = 0;  // when the item expires, in seconds since 1970; 0: no time is shown

  friend bool operator==(const ChoiceTip&, const ChoiceTip&) = default;
};

// Writes the text about an item. `prop`: the player's own item; null: not owned. `now`: the server's time in seconds.
using ChoiceTipRule = ChoiceTip (*)(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip PictureTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip FrameTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
ChoiceTip ThemeTip(const LocalItemsCfg& item, const PlatEvent::ExpireProp* prop, std::int64_t now);
