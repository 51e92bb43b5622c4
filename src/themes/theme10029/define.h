#pragma once
// Wilds bring stars, and the third star wins a bonus game. Trees, the scatter symbols, win free games.

namespace Theme10029 {

constexpr const char* kMachine = "10029";
constexpr int kWild = 1001, kScatter = 2001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 16, 17, 18, 19, kWild, kScatter};

enum Board { BaseBoard, WaysBoard, GemsBoard };
enum FreeKind { WaysGame = 1, GemsGame };  // the numbers that the server uses for the two free games

}  // namespace Theme10029
