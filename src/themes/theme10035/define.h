#pragma once
// Flowers add free games to four baskets. In free games, lions open more boards.

#include "rules/theme10035/pride.h"
#include "slot/sound/slot_sound.h"

namespace Theme10035 {

using namespace Pride;

constexpr const char* kMachine = "10035";
constexpr int kPlainSymbols[] = {kCrowned, kLion, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, kGrass};
constexpr int kWilds[] = {1001, 1002, 1003, 1005, 1010};
constexpr int kMaxBoards = 4, kFullDarkness = 100;

// `FirstFurther`: the first of up to four additional boards in free games
enum Boards { BaseBoard, FreeBoard, FirstFurther };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10035_" + sound); }

}  // namespace Theme10035
