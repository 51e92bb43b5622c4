#pragma once
// The game that a whole table plays at the snakes' salon: thirty balls fall one after the other, one for each place.
// Each ends in a slot, which pays; each second time that a ball hits a mirror, all slots pay double for it.

#include <array>
#include <vector>

namespace BallDrop {

constexpr int kBalls = 30, kInRound = 5;  // those of a round begin side by side
constexpr std::array kSlots = {50, 75, 125, 200, 125, 75, 50};

constexpr int TimesOf(int hitsLeft, int hitsRight) { return 1 << (hitsLeft / 2 + hitsRight / 2); }

// What a ball touches on its way, as the recorded ways say it.
enum Touches { Nothing, LeftMirror, RightMirror, Doubles, FirstSlot, LastSlot = FirstSlot + 6, Pin };

// Where things are on the board, from its middle. The recorded ways keep to that.
struct Round {
  float x, y, radius;
};
constexpr float kBall = 13;                                    // the balls' radius
constexpr float kStartY = 300, kStartsApart = 110;             // the five starts; the third is in the middle
constexpr float kSlotY = -276, kSlotsApart = 86;               // the slots; the fourth is in the middle
constexpr Round kMirrors[] = {{-150, 36, 38}, {150, 36, 38}};  // left and right
std::vector<Round> Pins();

}  // namespace BallDrop
