#pragma once
// The pipes of the challenge: three on each level, which ends as soon as one pipe is complete.

#include <algorithm>
#include <iterator>

namespace PipeBoard {

inline constexpr int kLevels = 8, kPipes = 3, kMultis = 3;
inline constexpr int kJoints[kLevels][kPipes] = {{6, 8, 10},   {8, 8, 12},   {10, 10, 14}, {10, 14, 14},
                                                 {10, 12, 16}, {12, 16, 18}, {12, 14, 16}, {12, 16, 20}};

// The number of joints of a pipe. Levels and pipes are counted from 1, as on the server.
inline int JointsOf(int level, int pipe) {
  return kJoints[std::clamp(level, 1, kLevels) - 1][std::clamp(pipe, 1, kPipes) - 1];
}
inline int Laid(int level, int pipe, int before, int more) { return std::min(before + more, JointsOf(level, pipe)); }
// The joint with a key, from 0: half-way on the longest pipe of the level. -1: none.
inline int KeyJoint(int level, int pipe) { return pipe == kPipes ? JointsOf(level, pipe) / 2 : -1; }

// The results of a spin, and, in the same order, the server's numbers of their symbols.
enum Outcome { kNothing, kPipe1, kPipe2, kPipe3, kCoins, kManyCoins, kGift, kChest, kWild };
inline constexpr int kSymbols[] = {0, 101, 102, 103, 201, 202, 301, 401, 100};

// Treats an unknown symbol as a joint of the first pipe.
inline int OutcomeOf(int symbol) {
  const int* const found = std::ranges::find(kSymbols, symbol);
  return found == std::end(kSymbols) ? int(kPipe1) : int(found - kSymbols);
}

}  // namespace PipeBoard
