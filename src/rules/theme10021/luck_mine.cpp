#include "rules/theme10021/luck_mine.h"

#include <algorithm>

namespace LuckMine {

bool Mine::IsInPlay(int cell, bool isLucky) const {
  const int at = FloorOf(cell);
  return at >= floor && at < End() && !(isLucky && isHit[std::size_t(cell)]);
}

bool Mine::IsWhole(int number) const {
  const Floor& row = kPlan[std::size_t(number)];
  return std::all_of(isHit.begin() + row.first, isHit.begin() + row.first + row.cells, [](bool hit) { return hit; });
}

int Mine::LastMissing() const {
  const Floor& row = kPlan[std::size_t(floor)];
  const auto begin = isHit.begin() + row.first, end = begin + row.cells;
  return std::count(begin, end, false) == 1 ? int(std::find(begin, end, false) - isHit.begin()) : -1;
}

// Marks the cells that are hit. A bomb hits its whole floor.
void Mine::Land(std::span<const int> cells) {
  for (int cell = 0; cell < kCells; ++cell) {
    const int lands = cells[std::size_t(cell)];
    if (lands == kClosed || lands == kBlank) continue;
    isHit[std::size_t(cell)] = true;
    if (lands == kMoreSpin) ++spins;
    const Floor& row = kPlan[std::size_t(FloorOf(cell))];
    if (lands == kBomb) std::fill_n(isHit.begin() + row.first, row.cells, true);
  }
}

int Mine::Reached() const {
  int reached = floor;
  while (reached < kFloors && IsWhole(reached)) ++reached;
  return reached;
}

// Moves the players up to the floor `reached`. Each completed floor below kTopFloor brings a spin and gold.
void Mine::ClimbTo(int reached) {
  for (; floor < std::min(reached, kTopFloor); ++floor) {
    ++spins;
    gold += kHeaps[std::size_t(floor)];
  }
  isOnTop = reached == kFloors;
  if (isOnTop) gold += kTopHeap;
  floor = std::min(reached, kFloors - 1);
}

}  // namespace LuckMine
