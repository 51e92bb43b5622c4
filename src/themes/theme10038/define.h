#pragma once
// Hat symbols win free games, in which frames on the reels grow into houses with prizes.

#include "rules/houses.h"

namespace Theme10038 {

constexpr const char* kMachine = "10038";
constexpr int kWild = 1001, kReels = 5;
constexpr float kBear = 280;  // width and height of the bear that blows houses away
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kWild, Mansion::kScatter, Mansion::kHat};

enum Board { BaseBoard, FreeBoard, HighBoard, kBoards };
enum Tier { Mini, Minor, Major, Grand };

// The server's numbers for the kinds of free games. HatGames are won on the reels, all others in the mansion.
enum Kind { HatGames = 1, DoorGames, BrushGames, HammerGames };

}  // namespace Theme10038
