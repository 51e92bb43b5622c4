#pragma once

#include <cstdint>
#include <functional>
#include <optional>

enum class PopScene;

// What the offer of the first purchase depends on.
struct FirstGiftState {
  int level = 0;
  int popLevel = 0;    // the one that pop-ups after a level-up go by
  int breakIceLv = 0;  // offered from this level on
  int iceAb = 0;
  int pur = 0;  // 1: something was bought
  int dollar = 0;
  bool openStore = false;
  int createDays = 0;  // the account's age
  std::int64_t gold = 0, lastBet = 0;
  std::function<bool()> isFirstLoginToday;  // asking uses it up
};

struct FirstGiftOffer {
  int variant = 0;  // 1, 2 or 3
  int zfSceneID = 0;
  bool late = false;            // after a moment behind the loading panel
  bool needsOpenStore = false;  // the server is told that the shop was opened
  bool operator==(const FirstGiftOffer&) const = default;
};

// None: it isn't offered at that moment.
std::optional<FirstGiftOffer> OfferFirstGift(PopScene popScene, const FirstGiftState& state);
