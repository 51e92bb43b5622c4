#pragma once
// The wilds are carrots, which fill a mine cart. A full cart wins a turn of the wheel. Gold symbols win respins.

namespace Theme10043 {

constexpr const char* kMachine = "10043";
constexpr int kWild = 1001, kScatter = 2001, kGold = 3000;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kWild, kScatter};
constexpr bool IsSpecial(int symbol) { return symbol > 2000; }  // scatters and gold

// The server's numbers for the parts of a bonus. Any other number means that only the wheel is played.
enum BonusCourse { WheelAndRespins = 1, RespinsOnly = 2 };
enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10043
