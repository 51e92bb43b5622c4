#pragma once
// Stacks are covers that hide some cells while the reels turn. The covers burst when all reels have landed.

#include "slot/board/slot_game.h"

namespace Slot2 {
struct TPosValInfo;
struct TPosition;
}  // namespace Slot2

namespace Theme10020 {

using Places = std::vector<msg::Sub<Slot2::TPosition>>;
using Specials = std::vector<msg::Sub<Slot2::TPosValInfo>>;

// Returns a copy of `game` in which a stack symbol hides the symbol in each of these cells.
template <class Game>
msg::Sub<Game> Covered(const msg::Sub<Game>& game, const Places& stacks);

// A special symbol that was hidden by a stack symbol. `picture`: a copy that can fly away.
struct Special {
  int symbol = 0;
  Ref<Node> picture;
};
struct Reveal {
  const char* sound = "";  // played when hidden special symbols appear
  // seconds until `sound` is played, and seconds for which the covers burst
  float heard = 0, bursts = 0;
};
Task<std::vector<Special>> OpenStacks(SlotGame& board, Node& above, msg::Sub<Slot2::TWheelInfo> below, Places stacks,
                                      Specials specials, Reveal how);
// Lets a symbol fly in a curve, and removes it. `arrived` is also called if the flight is cut short.
void FlyTo(const Special& special, Vec3 end, float seconds, std::function<void()> arrived);

constexpr const char* kWeb = "candy_web";  // a spider's web, which hides a symbol until the reels stop
void AddWeb();

void Play(const std::string& sound);  // adds the machine's prefix to the name

}  // namespace Theme10020
