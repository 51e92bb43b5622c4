#pragma once
// Two boards, one above the other. Coins leave frames, all of which turn wild with every tenth spin.

#include "rules/theme10028/feast.h"
#include "slot/machine/tall_symbols.h"
#include "slot/sound/slot_sound.h"

namespace Theme10028 {

using namespace Feast;

constexpr const char* kMachine = "10028";
constexpr int kPlainSymbols[] = {0, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14};
constexpr int kWide = 208, kHigh = 140, kApart = 600;  // cells of two boards; from one board to the other

enum Boards { BothBoards, FreeBoth, FreeOne, UpperCells, LowerCells };  // the last two turn together

constexpr TallLook kTurkey{.pictures = "turkey", .parts = kParts, .cell = kHigh};
void AddPictures();

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10028_" + sound); }

}  // namespace Theme10028
