#pragma once
// A diner. In the respins, coins, jackpots and guests stay on the board. In the end, each guest brings free games.

#include "rules/theme10017/diner.h"
#include "slot/machine/tall_symbols.h"
#include "slot/sound/slot_sound.h"

namespace Theme10017 {

using namespace Diner;

constexpr const char* kMachine = "10017";
constexpr int kCell = 190;
constexpr int kPlainSymbols[] = {0, 1, 2, 3, 4, 5};
constexpr int kBonusSymbols[] = {3001, 3002, 3003, 3004, 3005, 3006, 3007};

enum Board { BaseBoard, PersonsBoard, RespinBoard };

constexpr TallLook kShakeLook{.pictures = "diner_shake", .first = kShake, .parts = kParts, .cell = kCell};
void AddPictures();

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10017_" + sound); }

}  // namespace Theme10017
