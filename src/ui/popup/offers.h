#pragma once
// What the player is offered without having asked for it: news, sales, invitations. Whatever he has closed stays away
// until it is about something else, and then he is left alone for some days. Rewards and results are none.

#include <cstdint>
#include <string_view>

enum class PopScene;

struct Offer {
  std::string_view what = {};         // the same word for the same thing, whatever panel tells of it; none: no offer
  std::int64_t (*event)() = nullptr;  // the season, end, or price that it is about; without: always the same
  bool isResult = false;              // his own: it always comes, and is all that comes on that visit
  bool isSeason = false;              // one begins or ends: it only waits for his next visit
  bool IsOne() const { return !what.empty() && !isResult; }
  bool operator==(const Offer&) const = default;
};

namespace Offers {

void HoldBack();  // he has just come to play, and may do so first
bool AreHeldBack();
void LetCome();

bool MayCome(const Offer& offer, PopScene at);
bool WasSeen(const Offer& offer);            // he was offered the same, or another one in the last days
void Came(const Offer& offer, PopScene at);  // it has opened: the game may be killed before it is closed

}  // namespace Offers
