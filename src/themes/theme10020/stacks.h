#pragma once
// Cells that are covered while the reels turn. When all reels have landed, the covers burst and show the server's
// symbols. Special ones fly away.

#include "slot/board/slot_game.h"

namespace Slot2 {
struct TPosValInfo;
struct TPosition;
}  // namespace Slot2

namespace Theme10020 {

using Places = std::vector<msg::Sub<Slot2::TPosition>>;
using Specials = std::vector<msg::Sub<Slot2::TPosValInfo>>;

// Returns a copy of the server's result that shows a stack, kStack, on each of the given cells.
template <class Game>
msg::Sub<Game> Covered(const msg::Sub<Game>& game, const Places& stacks);

// A special symbol above the reels, which will fly away.
struct Special {
  int symbol = 0;
  Ref<Node> picture;
};
struct Reveal {
  const char* sound = "";  // the special symbols' sound
  // `heard`: seconds from the opening of the stacks until the sound. `bursts`: seconds for which the stacks burst.
  float heard = 0, bursts = 0;
};
Task<std::vector<Special>> OpenStacks(SlotGame& board, Node& above, msg::Sub<Slot2::TWheelInfo> below, Places stacks,
                                      Specials specials, Reveal how);
// Lets a symbol fly in a curve, and removes it. `arrived` is also called if the flight is cut short.
void FlyTo(const Special& special, Vec3 end, float seconds, std::function<void()> arrived);

constexpr const char* kWeb = "candy_web";  // picture of a stack
void AddWeb();

void Play(const std::string& sound);  // adds the machine's prefix to the name

}  // namespace Theme10020
