#pragma once
// Rules of respins in which symbols stay where they land. The parameter `boards` contains the board at the start, and
// then the board after each respin.

#include <span>

#include "rules/cells.h"

struct HoldRules {
  int spins = 3;
  // What happens when symbols land. Refills: the player has all respins again. AddsOne: one more respin. AddsOneEach:
  // one more respin for each symbol. OnlyStays: nothing.
  enum { Refills, AddsOne, AddsOneEach, OnlyStays } landed = Refills;
};
// The number of respins left while the board with the index `shown` is on the screen. 0 if this board is full, because
// there is no cell left to spin.
int SpinsLeft(std::span<const Grid> boards, int shown, HoldRules rules = {});

int EmptyCells(const Grid& grid);
// These functions remove the boards that aren't played. UntilFull ends with the first full board, and UntilOver ends
// when no respin is left.
std::vector<Grid> UntilFull(std::vector<Grid> boards);
std::vector<Grid> UntilOver(std::vector<Grid> boards, HoldRules rules = {});
