#pragma once
// A bonus of machine 10059. The server sends an index of `kDrumBonuses`.

#include <span>

struct DrumBonus {
  bool coins = false;                                // the coins on the reels are collected
  bool blue = false, green = false;                  // the drum of this colour opens, and pays prizes
  bool jackpots = false;                             // the red drum opens: the player picks tiles to win a jackpot
  bool FillsGold() const { return coins || green; }  // free games with golden drums follow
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
