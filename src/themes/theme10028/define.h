#pragma once
// Two boards, one above the other. Coins leave frames on their cells. In every tenth spin, all framed cells turn wild.

#include "rules/theme10028/feast.h"
#include "slot/machine/tall_symbols.h"
#include "slot/sound/slot_sound.h"

namespace Theme10028 {

using namespace Feast;

constexpr const char* kMachine = "10028";
constexpr int kPlainSymbols[] = {0, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14};
constexpr int kCellWidth = 208, kCellHeight = 140, kBoardDistance = 600;

// - BaseBoards: both boards of the base game
// - FreeBoth, FreeOne: free games on two boards, or on one
// - UpperCells, LowerCells: the two boards of the respin
enum Boards { BaseBoards, FreeBoth, FreeOne, UpperCells, LowerCells };

constexpr TallLook kTurkey{.pictures = "turkey", .parts = kParts, .cell = kCellHeight};
void AddPictures();

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10028_" + sound); }

}  // namespace Theme10028
