#pragma once

#include <cstdint>
#include <functional>
#include <optional>

enum class PopScene;

// What decides whether the offer for the first purchase is shown.
struct FirstGiftState {
  int level = 0;
  int popLevel = 0;    // the level that the player's last level-up has reached; 0: none since the login
  int breakIceLv = 0;  // level from which the offer is shown
  int iceAb = 0;
  int pur = 0;  // 1: the player has bought something before
  int dollar = 0;
  bool openStore = false;
  int createDays = 0;  // age of the account, in days
  std::int64_t gold = 0, lastBet = 0;
  std::function<bool()> isFirstLoginToday;  // returns true until the day's first login has been saved
};

struct FirstGiftOffer {
  int variant = 0;  // which of the three packs is offered: 1, 2 or 3
  int zfSceneID = 0;
  bool late = false;            // true: the offer opens a second later, and the loading panel is shown until then
  bool needsOpenStore = false;  // true: the game must report to the server that the store has opened
  bool operator==(const FirstGiftOffer&) const = default;
};

// Returns the offer for this moment, such as the login, or none if nothing is offered.
std::optional<FirstGiftOffer> OfferFirstGift(PopScene popScene, const FirstGiftState& state);
