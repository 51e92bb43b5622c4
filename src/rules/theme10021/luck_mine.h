#pragma once
// The table-wide game in the hamster's mine. There are 30 spots, numbered places that belong to the players; each
// player has one or more. In each spin, spots land on cells of three floors and pay their players. Higher floors pay
// more. When all cells of the lowest floor have been hit, the players climb.

#include <array>
#include <cstdint>
#include <span>

namespace LuckMine {

constexpr int kSpots = 30, kCells = 46, kFloors = 8;
constexpr int kOpenFloors = 3, kSpins = 3;
// Floors below this one bring gold when they are completed. This floor and those above bring none, except for
// completing the last one: then the players win kTopHeap.
constexpr int kTopFloor = 5;

// What lands on a cell: one of these values, or the number of a spot, 1 to 30.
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

// kHeaps: gold for each completed floor. kTopHeap: gold for completing the last floor. The gold is shared equally by
// all 30 spots.
constexpr std::array kHeaps = {1500, 1800, 2100, 2400, 2700};
constexpr int kTopHeap = 30000;

struct Mine {
  std::array<bool, kCells> isHit{};
  int floor = 0, spins = kSpins;
  std::int64_t gold = 0;
  bool hadLuck = false, isOnTop = false;

  bool IsOver() const { return isOnTop || (spins == 0 && hadLuck); }
  // Cells can be hit on kOpenFloors floors at a time, beginning with `floor`. Returns the number of the floor after
  // them.
  int End() const { return floor + kOpenFloors < kFloors ? floor + kOpenFloors : kFloors; }
  // True if a spin may land on this cell. `isLucky`: a lucky spin, whose whole win goes to one player. It only lands on
  // cells that haven't been hit.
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
