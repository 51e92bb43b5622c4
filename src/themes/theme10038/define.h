#pragma once
// Five beavers work above the reels, below a mansion with prizes. Their helmets, the hat symbols, bring free games in
// which frames on the reels grow. At the end the frames become houses, and a bear blows these away.

#include "rules/houses.h"

namespace Theme10038 {

constexpr const char* kMachine = "10038";
constexpr int kWild = 1001, kReels = 5;
constexpr float kBear = 280;  // width and height of the bear that blows houses away
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kWild, Mansion::kScatter, Mansion::kHat};

enum Board { BaseBoard, FreeBoard, HighBoard, kBoards };
enum Tier { Mini, Minor, Major, Grand };

// The kinds of free games, as the server numbers them. Hats on the reels win the first kind. The others are prizes in
// the mansion: a door, a brush and a hammer.
enum Kind { HatGames = 1, DoorGames, BrushGames, HammerGames };

}  // namespace Theme10038
