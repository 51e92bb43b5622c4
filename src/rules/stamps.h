#pragma once
// Stamps and their albums: books of nine, of which the ninth is a shiny one.

#include <algorithm>
#include <cstdint>
#include <vector>

namespace StampRules {

inline constexpr int kInBook = 9, kBooks = 21, kAlbum = kBooks * kInBook;
enum Kind { kCommon = 0, kRoyal = 1, kShiny = 2 };

// In what the star house is paid.
constexpr int StarsOf(int kind, int stars) { return kind == kShiny ? 3 * stars : stars; }

// What a shiny stamp brings for the shiny slot: the first copy by its stars, each further one the same.
template <class List>
constexpr int SpinsFor(int copies, int stars, const List& first, int further) {
  if (copies > 1) return further;
  return stars >= 1 && std::size_t(stars) <= std::size(first) ? int(first[std::size_t(stars - 1)]) : 0;
}

// What the goals of the challenge bring that were reached on the way from so many shiny stamps to so many.
template <class Goals, class Spins>
constexpr int SpinsForGoals(int before, int now, const Goals& goals, const Spins& spins) {
  int all = 0;
  for (std::size_t i = 0; i < std::min(std::size(goals), std::size(spins)); ++i)
    if (goals[i] > before && goals[i] <= now) all += int(spins[i]);
  return all;
}

// How many to give of each so that they are worth so many stars, the first ones first. `Row` has `stars` and `copies`.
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

// How full a bar is on which the goals stand at equal distances.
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
