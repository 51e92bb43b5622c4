#pragma once
// What the drums of machine 10059 have brought, by the number that the server sends.

#include <span>

struct DrumBonus {
  bool coins = false;                                // those on the reels are collected
  bool blue = false, green = false;                  // drums with prizes
  bool jackpots = false;                             // the red one: a pick of them
  bool FillsGold() const { return coins || green; }  // and free games beat the golden drum
  bool operator==(const DrumBonus&) const = default;
};
constexpr DrumBonus kDrumBonuses[] = {
    {.coins = true},
    {.blue = true},
    {.green = true},
    {.jackpots = true},
    {.blue = true, .green = true},
    {.coins = true, .blue = true},
    {.coins = true, .green = true},
    {.coins = true, .blue = true, .green = true},
};
inline DrumBonus DrumBonusOf(int number) {
  return number >= 0 && number < int(std::size(kDrumBonuses)) ? kDrumBonuses[number] : DrumBonus{};
}
