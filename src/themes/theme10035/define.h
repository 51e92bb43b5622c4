#pragma once
// Four baskets contain free games, and each flower that lands adds a game to its basket. In free games, lions on the
// first reels open additional boards. These boards begin with the same lions, and spin their other reels.

#include "rules/theme10035/pride.h"
#include "slot/sound/slot_sound.h"

namespace Theme10035 {

using namespace Pride;

constexpr const char* kMachine = "10035";
constexpr int kPlainSymbols[] = {kCrowned, kLion, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, kGrass};
constexpr int kWilds[] = {1001, 1002, 1003, 1005, 1010};
constexpr int kMaxBoards = 4, kFullDarkness = 100;

// `FirstFurther`: the first of the kMaxBoards additional boards, which lions open in free games
enum Boards { BaseBoard, FreeBoard, FirstFurther };

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10035_" + sound); }

}  // namespace Theme10035
