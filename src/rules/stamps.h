#pragma once
// Stamps and their albums. An album has 21 books of nine stamps; the ninth of each is shiny.

#include <algorithm>
#include <cstdint>
#include <vector>

namespace StampRules {

inline constexpr int kInBook = 9, kBooks = 21, kAlbum = kBooks * kInBook;
enum Kind { kCommon = 0, kRoyal = 1, kShiny = 2 };

// The stars that a stamp is worth in the star house.
constexpr int StarsOf(int kind, int stars) { return kind == kShiny ? 3 * stars : stars; }

// Returns the number of shiny spins for a shiny stamp that was won. `copies`: how many of them the player has now. The
// first copy brings a number by its stars, each other copy `further`.
template <class List>
constexpr int SpinsFor(int copies, int stars, const List& first, int further) {
  if (copies > 1) return further;
  return stars >= 1 && std::size_t(stars) <= std::size(first) ? int(first[std::size_t(stars - 1)]) : 0;
}

// Returns the shiny spins for all goals of the challenge that the player has reached between `before` and `now` shiny
// stamps.
template <class Goals, class Spins>
constexpr int SpinsForGoals(int before, int now, const Goals& goals, const Spins& spins) {
  int all = 0;
  for (std::size_t i = 0; i < std::min(std::size(goals), std::size(spins)); ++i)
    if (goals[i] > before && goals[i] <= now) all += int(spins[i]);
  return all;
}

// The number of copies to give of each stamp, in this order, to reach `stars`. `Row` has `stars` and `copies`.
template <class Row>
std::vector<int> ToCover(int stars, const std::vector<Row>& rows) {
  std::vector<int> given;
  for (const Row& row : rows) {
    const int needed = row.stars > 0 && stars > 0 ? (stars + row.stars - 1) / row.stars : 0;
    given.push_back(std::min(needed, row.copies));
    stars -= given.back() * row.stars;
  }
  return given;
}

// The filled part of a bar, from 0 to 1, on which the goals have equal distances.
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
