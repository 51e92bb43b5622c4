#pragma once
// Rules for stamps and their albums. An album has 21 books with nine stamps each. The ninth stamp of each book is
// shiny.

#include <algorithm>
#include <cstdint>
#include <vector>

namespace StampRules {

inline constexpr int kInBook = 9, kBooks = 21, kAlbum = kBooks * kInBook;
enum Kind { kCommon = 0, kRoyal = 1, kShiny = 2 };

// In the star house, players exchange duplicate stamps for prizes. Returns how many stars a stamp is worth there.
constexpr int StarsOf(int kind, int stars) { return kind == kShiny ? 3 * stars : stars; }

// Returns how many spins of the shiny slot machine a shiny stamp brings.
// - `copies`: how many copies of the stamp the player has now
// - `first`: spins for the first copy, by the stamp's stars
// - `further`: spins for each other copy
template <class List>
constexpr int SpinsFor(int copies, int stars, const List& first, int further) {
  if (copies > 1) return further;
  return stars >= 1 && std::size_t(stars) <= std::size(first) ? int(first[std::size_t(stars - 1)]) : 0;
}

// The player gets spins[i] for collecting goals[i] shiny stamps. Returns the spins for all goals above `before`, up to
// `now`.
template <class Goals, class Spins>
constexpr int SpinsForGoals(int before, int now, const Goals& goals, const Spins& spins) {
  int all = 0;
  for (std::size_t i = 0; i < std::min(std::size(goals), std::size(spins)); ++i)
    if (goals[i] > before && goals[i] <= now) all += int(spins[i]);
  return all;
}

// Each row is a stamp, of which the player gives away `given` copies. Raises these numbers, from the first row on,
// until the given copies have at least `stars` stars together.
template <class Row>
void Cover(int stars, std::vector<Row>& rows) {
  for (const Row& row : rows) stars -= row.given * row.stars;
  for (Row& row : rows) {
    const int needed = row.stars > 0 && stars > 0 ? (stars + row.stars - 1) / row.stars : 0;
    const int more = std::min(needed, row.copies - row.given);
    row.given += more;
    stars -= more * row.stars;
  }
}

// How far a progress bar is filled, from 0 to 1. The goals are at equal distances on the bar.
template <class Goals>
float PartOf(int count, const Goals& goals) {
  int before = 0;
  for (std::size_t i = 0; i < std::size(goals); ++i) {
    if (count < goals[i])
      return (float(i) + float(count - before) / float(std::max(1, goals[i] - before))) / float(std::size(goals));
    before = goals[i];
  }
  return std::size(goals) > 0 ? 1 : 0;
}

}  // namespace StampRules
