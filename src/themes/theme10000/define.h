#pragma once
// The template machine: five reels, thirty paylines, free games, five jackpots.

namespace Theme10000 {

namespace SpecialSymbolId {
constexpr int SCATTER = 20, BONUS = 21, WILD = 1001;
}
// The symbols that pay, and the wild.
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, SpecialSymbolId::WILD};

}  // namespace Theme10000
