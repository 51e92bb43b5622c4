#pragma once
// The table-wide game in a mine with eight floors. Each spin hits cells on three floors, and pays the players whose
// numbers land there. When all cells of the lowest floor have been hit, the players climb to the next one.

#include <array>
#include <cstdint>
#include <span>

namespace LuckMine {

constexpr int kSpots = 30, kCells = 46, kFloors = 8;
constexpr int kOpenFloors = 3, kSpins = 3;
// Each completed floor below this one brings gold and another spin.
constexpr int kTopFloor = 5;

// What lands on a cell: one of these values, or a player's number, 1 to 30.
enum Lands { kClosed = -1, kBlank = 0, kMoreSpin = 1001, kBomb = 1002 };
constexpr bool IsSpot(int lands) { return lands >= 1 && lands <= kSpots; }

struct Floor {
  int first, cells, times;
};
constexpr std::array<Floor, kFloors> kPlan = {
    {{0, 8, 25}, {8, 8, 50}, {16, 8, 75}, {24, 6, 100}, {30, 6, 150}, {36, 4, 200}, {40, 4, 300}, {44, 2, 500}}};
constexpr int FloorOf(int cell) {
  int floor = 0;
  while (floor + 1 < kFloors && kPlan[std::size_t(floor) + 1].first <= cell) ++floor;
  return floor;
}

// Gold for completing the first floor, the second one, and so on.
constexpr std::array kHeaps = {1500, 1800, 2100, 2400, 2700};
constexpr int kTopHeap = 30000;  // additional gold for completing all floors

struct Mine {
  std::array<bool, kCells> isHit{};
  int floor = 0, spins = kSpins;
  std::int64_t gold = 0;
  bool hadLuck = false, isOnTop = false;

  bool IsOver() const { return isOnTop || (spins == 0 && hadLuck); }
  // Spins land on kOpenFloors floors at a time. Returns the floor above them, or kFloors if there is none.
  int End() const { return floor + kOpenFloors < kFloors ? floor + kOpenFloors : kFloors; }
  // True if a spin may land on this cell. `isLucky`: the spin only lands on cells that haven't been hit.
  bool IsInPlay(int cell, bool isLucky) const;
  bool IsWhole(int floor) const;  // true if the floor is complete: all its cells have been hit
  int LastMissing() const;        // the only cell of the lowest floor that hasn't been hit; -1: none, or several
  void Land(std::span<const int> cells);
  int Reached() const;  // the lowest floor with cells that haven't been hit; kFloors: there are none
  bool HasRoom() const { return Reached() < End(); }  // true if another lucky spin has a cell to land on
  void ClimbTo(int reached);
  std::int64_t ShareOfGold() const { return gold / kSpots; }
};

}  // namespace LuckMine
