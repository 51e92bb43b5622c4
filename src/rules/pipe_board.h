#pragma once
// Rules for one of the challenge games, in which players build pipes. Each level has three pipes, and ends as soon as
// one of them is complete.

#include <algorithm>
#include <iterator>

namespace PipeBoard {

inline constexpr int kLevels = 8, kPipes = 3, kMultis = 3;
inline constexpr int kJoints[kLevels][kPipes] = {{6, 8, 10},   {8, 8, 12},   {10, 10, 14}, {10, 14, 14},
                                                 {10, 12, 16}, {12, 16, 18}, {12, 14, 16}, {12, 16, 20}};

// The number of joints that a complete pipe has. `level` and `pipe` begin at 1, as on the server.
inline int JointsOf(int level, int pipe) {
  return kJoints[std::clamp(level, 1, kLevels) - 1][std::clamp(pipe, 1, kPipes) - 1];
}
inline int Laid(int level, int pipe, int before, int more) { return std::min(before + more, JointsOf(level, pipe)); }
// Index of the joint on which a key lies. Only the last pipe has one; -1: none.
inline int KeyJoint(int level, int pipe) { return pipe == kPipes ? JointsOf(level, pipe) / 2 : -1; }

// Possible results of a spin. kSymbols: the server's numbers for these results, in the same order.
enum Outcome { kNothing, kPipe1, kPipe2, kPipe3, kCoins, kManyCoins, kGift, kChest, kWild };
inline constexpr int kSymbols[] = {0, 101, 102, 103, 201, 202, 301, 401, 100};

// Converts the server's number into a result. An unknown number becomes kPipe1.
inline int OutcomeOf(int symbol) {
  const int* const found = std::ranges::find(kSymbols, symbol);
  return found == std::end(kSymbols) ? int(kPipe1) : int(found - kSymbols);
}

}  // namespace PipeBoard
