#pragma once
// The cards of the world hunt. Each belongs to a set, its "book". A card's ID is 10 x its book + its place in the book.

#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OpenHuntTreasure;
}

namespace WorldCards {

inline constexpr int kBooks = 4, kInBook = 8, kMaxStars = 5;
inline constexpr const char* kNames[kBooks] = {"CHINA", "EGYPT", "GREECE", "MAYA"};

inline int BookOf(int cardID) { return cardID / 10; }
int StarsOf(int cardID);  // 1 for unknown cards

// A card that was won: a duplicate (`Double`), a new card, or an additional card for diamonds (`Extra`).
struct Won {
  enum State { Double, New, Extra };
  int cardID = 0, stars = 1;
  State state = Double;
  friend bool operator==(const Won&, const Won&) = default;
};
// Sorts won cards:
// - most stars first; with equal stars, new cards before duplicates
// - extra cards at the end, whatever their stars
std::vector<Won> Ordered(const PlatEvent::Rsp_OpenHuntTreasure& answer, const std::function<int(int cardID)>& starsOf);

void Show(const Node& card, int cardID, int stars, bool isHeld);

}  // namespace WorldCards
