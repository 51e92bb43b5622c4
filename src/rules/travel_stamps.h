#pragma once
// Rules for the album of the journey. A stamp's ID is 100 x page + place on the page. Both are counted from 1.

#include <array>
#include <cstdint>

namespace TravelStamps {

constexpr int kPages = 4, kInGroup = 4;
constexpr std::array<int, kPages> kStamps = {10, 11, 12, 10};  // number of stamps on each page
constexpr int kSplinters = 10;  // number of splinters that make a wild stamp, which fits any place

constexpr int PageOf(int stampID) { return stampID / 100 - 1; }
constexpr int PlaceOf(int stampID) { return stampID % 100 - 1; }
constexpr int GroupOf(int stampID) { return PlaceOf(stampID) / kInGroup; }
constexpr int StampAt(int page, int place) { return (page + 1) * 100 + place + 1; }
constexpr int GroupsOf(int page) { return (kStamps[std::size_t(page)] + kInGroup - 1) / kInGroup; }
// Returns the number of album pages that a round uses. The first round uses only one.
constexpr int PagesIn(int round) { return round <= 1 ? 1 : kPages; }
// Returns the coins that a round pays: `gain` percent more with each round.
constexpr std::int64_t WithGain(std::int64_t coins, int round, int gain) { return coins * (100 + round * gain) / 100; }

}  // namespace TravelStamps
