#pragma once
// Two wheels win jackpots and free games. In free games, frames around cells turn into houses with prizes.

#include "rules/houses.h"

namespace Theme10019 {

constexpr const char* kMachine = "10019";
constexpr int kWild = 1001, kHat = 40, kHats = 3, kTicket = 2001;
constexpr int kSymbols[] = {1,  2,  3,  4,      5, 6, 7, 8, 9, 10, 11, kWild, 30, 31, WolfHouses::kScatter,
                            40, 41, 42, kTicket};

enum Board { BaseBoard, FreeBoard, SuperBoard, kBoards };
enum Tier { Mini, Minor, Major, Grand, Super };

// The kinds of free games, by the server's numbers. In the super games, the board has six rows.
enum Kind { Plain = 1, Saws, Hats, Mansions, SuperSaws, SuperHats, SuperMansions };

}  // namespace Theme10019
