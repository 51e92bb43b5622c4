#pragma once
// The piggy machine: five reels, twenty paylines. Coins fill a meter that moves a piggy along a map.

#include "protocol/Theme1001.msg.h"
#include "rules/theme10001/piggy_coins.h"

namespace Theme10001 {

constexpr int SPIN_COL = 5, JP_NUM = 4, kMapSteps = 18, kBoosters = 5;

constexpr float kAnticipationVolume = 0.1F;  // the music's volume while a reel turns longer

// --- Symbols ---
// The first jackpot symbol is a key. A jackpot symbol on the last reel wins only if a key is on the first reel.
constexpr int kJackpotKey = 10;
constexpr int kLastCoin = 2017;
constexpr bool IsCoin(int symbol) { return symbol >= PiggyCoins::kFirst && symbol <= kLastCoin; }
constexpr bool IsPiggy(int symbol) { return symbol == 2021 || symbol == 2022; }
constexpr bool IsJackpotSymbol(int symbol) { return symbol >= kJackpotKey && symbol <= 14; }

// --- Boards ---
namespace WheelIDType {
constexpr int NORMAL = 1001, NORMAL_MAX = 1003;  // the base game uses one of the strips from NORMAL to NORMAL_MAX - 1
constexpr int FREE = 1011, SUPER_FREE35 = 1021, SUPER_FREE45 = 1022, SUPER_FREE55 = 1023, SUPER_FREE65 = 1024;
}  // namespace WheelIDType

// In FreeSpin_map_45_35, 45 stands for 4 rows and 5 reels, and 35 for the 3 rows that are open.
enum class SpinBoardType {
  None = -1,
  Normal,
  FreeSpin_normal,
  FreeSpin_map_35,
  FreeSpin_map_45_35,
  FreeSpin_map_45_45,
  FreeSpin_map_65_35,
  FreeSpin_map_65_45,
  FreeSpin_map_65_55,
  FreeSpin_map_65_65
};
constexpr int kBoardCount = 9;

}  // namespace Theme10001
