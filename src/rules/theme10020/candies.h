#pragma once
// Candies of three colours fill pumpkins. The candies improve the free games of their colour.

#include <algorithm>
#include <array>
#include <cstdint>

namespace Candies {

// Green candies add free spins, blue ones remove low symbols, red ones raise the jackpots.
enum Colour { Green, Blue, Red, kColours };
using Played = std::array<bool, kColours>;  // for each colour: true if the free games have its feature

// kStack: a covered cell, whose symbol is revealed when the reels have stopped
constexpr int kFirstCandy = 2001, kStack = 2011;
constexpr int kFirstPot = 21, kPots = 6, kFixedPots = 4;
constexpr std::array kFull = {2, 2, 3, 4, 5, 6};  // number of symbols that win each jackpot
constexpr int kSpins = 9, kMaxCuts = 3, kMaxAddedBets = 100'000;
constexpr int CutsAt(int level) { return std::clamp(level, 0, kMaxCuts); }

// The pumpkins that start each kind of free games, by colour. The index is the server's number of the kind.
constexpr Played kKinds[] = {{}, {0, 0, 1}, {0, 1, 0}, {1, 0, 0}, {0, 1, 1}, {1, 0, 1}, {1, 1, 0}, {1, 1, 1}};
constexpr Played PlayedIn(int kind) { return kind > 0 && kind < int(std::size(kKinds)) ? kKinds[kind] : Played{}; }
constexpr int KindOf(Played played) { return int(std::ranges::find(kKinds, played) - std::begin(kKinds)); }

struct Pumpkins {
  std::array<int, kColours> levels{};  // 0: empty, 1: some candy, 2: full
  int spins = kSpins;
  // number of low symbols that blue candies have removed from the free games
  int cuts = 0;
  std::array<int, kFixedPots> more{};  // what red candies have added to each jackpot, as a multiple of the bet

  void Empty(Played played) {
    const Pumpkins fresh;
    for (int i = 0; i < kColours; ++i)
      if (played[std::size_t(i)]) levels[std::size_t(i)] = 0;
    if (played[Green]) spins = fresh.spins;
    if (played[Blue]) cuts = fresh.cuts;
    if (played[Red]) more = fresh.more;
  }
  bool operator==(const Pumpkins&) const = default;
};

// Each bet has its own three pumpkins, which collect candies. Returns those of this bet.
template <class Info>
Pumpkins PumpkinsAt(const Info& info, std::int64_t bet) {
  Pumpkins found;
  const auto read = [bet](const auto& rows, const auto& take) {
    for (const auto& row : rows)
      if (row->bet == bet) take(*row);
  };
  read(info.blueLv, [&](const auto& row) { found.levels[Green] = std::clamp<int>(row.lv, 0, 2); });
  read(info.redLv, [&](const auto& row) { found.levels[Blue] = std::clamp<int>(row.lv, 0, 2); });
  read(info.goldLv, [&](const auto& row) { found.levels[Red] = std::clamp<int>(row.lv, 0, 2); });
  read(info.blueFGInfo, [&](const auto& row) { found.spins = row.fgAccTimes; });
  read(info.redFGInfo, [&](const auto& row) { found.cuts = CutsAt(row.symbolRemoveLv); });
  read(info.goldFGInfo, [&](const auto& row) {
    for (std::size_t i = 0; i < std::min(row.jpAddMulti.size(), found.more.size()); ++i)
      found.more[i] = std::clamp<int>(row.jpAddMulti[i], 0, kMaxAddedBets);
  });
  return found;
}

}  // namespace Candies
