#pragma once

#include <cstdint>
#include <functional>
#include <optional>

enum class PopScene;

// The conditions for the offer of the first purchase.
struct FirstGiftState {
  int level = 0;
  int popLevel = 0;    // the player's level, as used for pop-ups after a level-up
  int breakIceLv = 0;  // level from which the offer is shown
  int iceAb = 0;
  int pur = 0;  // 1: the player has bought something
  int dollar = 0;
  bool openStore = false;
  int createDays = 0;  // age of the account, in days
  std::int64_t gold = 0, lastBet = 0;
  std::function<bool()> isFirstLoginToday;  // true until the day's first login is saved
};

struct FirstGiftOffer {
  int variant = 0;  // 1, 2 or 3
  int zfSceneID = 0;
  bool late = false;            // the offer opens after a second, behind the loading panel
  bool needsOpenStore = false;  // tells the server that the shop was opened
  bool operator==(const FirstGiftOffer&) const = default;
};

// Returns the offer for this occasion; none: nothing is offered.
std::optional<FirstGiftOffer> OfferFirstGift(PopScene popScene, const FirstGiftState& state);
