#pragma once
// Cells that are covered while the reels turn. When all have landed the covers burst: below them is what the server
// says, and some of it flies away.

#include "slot/board/slot_game.h"

namespace Slot2 {
struct TPosValInfo;
struct TPosition;
}  // namespace Slot2

namespace Theme10020 {

using Places = std::vector<msg::Sub<Slot2::TPosition>>;
using Specials = std::vector<msg::Sub<Slot2::TPosValInfo>>;

// A copy of the result, as the reels show it before that.
template <class Game>
msg::Sub<Game> Covered(const msg::Sub<Game>& game, const Places& stacks);

// What flies: a symbol above the reels.
struct Special {
  int symbol = 0;
  Ref<Node> picture;
};
struct Reveal {
  const char* sound = "";       // of the specials
  float heard = 0, bursts = 0;  // seconds from the moment in which they show
};
Task<std::vector<Special>> OpenStacks(SlotGame& board, Node& above, msg::Sub<Slot2::TWheelInfo> below, Places stacks,
                                      Specials specials, Reveal how);
// In a curve; `arrived` also when it is cut short. It goes soon after.
void FlyTo(const Special& special, Vec3 end, float seconds, std::function<void()> arrived);

constexpr const char* kWeb = "candy_web";  // the cover's picture
void AddWeb();

void Play(const std::string& sound);  // of this machine

}  // namespace Theme10020
