#pragma once
// What the player is offered without having asked for it: news, sales, invitations. One comes when he is back from a
// machine, and the next one hours later; news of seasons are all that may come between. Whatever he has closed stays
// away until it is about something else, and for two weeks. Rewards and results are none.

#include <cstdint>
#include <string_view>

enum class PopScene;

struct Offer {
  std::string_view what = {};         // the same word for the same thing, whatever panel tells of it; none: no offer
  std::int64_t (*event)() = nullptr;  // the season, end, or price that it is about; without: always the same
  bool isSeason = false;              // one begins or ends: its next news come after some days
  bool IsOne() const { return !what.empty(); }
  bool operator==(const Offer&) const = default;
};

namespace Offers {

void HoldBack();  // he has just come to play, or has seen one, and may play first
bool AreHeldBack();
void HePlays();  // a spin: the next time that he is back in the lobby they may come
bool HasPlayed();
void LetCome();

bool MayCome(const Offer& offer, PopScene at);
bool WasSeen(const Offer& offer);            // he was offered the same, or another one of its kind of late
std::int64_t LastTime(const Offer& offer);   // that its kind came, in seconds; 0: it never did
void Came(const Offer& offer, PopScene at);  // it has opened: the game may be killed before it is closed

}  // namespace Offers
