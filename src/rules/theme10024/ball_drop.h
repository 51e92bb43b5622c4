#pragma once
// A game that all players at machine 10024 play together. Balls fall past pins into slots, and each slot has a prize.

#include <array>
#include <vector>

namespace BallDrop {

constexpr int kBalls = 30, kBallsPerRound = 5;  // kBallsPerRound: balls that start side by side
constexpr std::array kSlots = {50, 75, 125, 200, 125, 75, 50};

constexpr int TimesOf(int hitsLeft, int hitsRight) { return 1 << (hitsLeft / 2 + hitsRight / 2); }

// What a ball touches on its way. Don't change these numbers, because the recorded paths contain them.
enum Touches { Nothing, LeftMirror, RightMirror, Doubles, FirstSlot, LastSlot = FirstSlot + 6, Pin };

// Positions, measured from the middle of the board. If they change, all paths of the balls must be recorded again.
struct Round {
  float x, y, radius;
};
constexpr float kBallRadius = 13;
// where the balls start; the third of five places is in the middle
constexpr float kStartY = 300, kStartDistance = 110;
constexpr float kSlotY = -276, kSlotDistance = 86;             // the slots; the fourth is in the middle
constexpr Round kMirrors[] = {{-150, 36, 38}, {150, 36, 38}};  // the left and the right mirror
std::vector<Round> Pins();

}  // namespace BallDrop
