#pragma once
// Rules of respins with sticky symbols. The list `boards` begins with the board before the respins. The board after
// each respin follows.

#include <span>

#include "rules/cells.h"

struct HoldRules {
  int spins = 3;
  // What happens when symbols land:
  // - Refills: the player has all respins again
  // - AddsOne: one more respin
  // - AddsOneEach: one more respin for each symbol
  // - OnlyStays: nothing
  enum { Refills, AddsOne, AddsOneEach, OnlyStays } landed = Refills;
};
// The number of respins left when `boards[shown]` is on the screen; 0 if this board is full.
int SpinsLeft(std::span<const Grid> boards, int shown, HoldRules rules = {});

int EmptyCells(const Grid& grid);
// UntilFull removes all boards after the first full one. UntilOver removes all boards after the last respin.
std::vector<Grid> UntilFull(std::vector<Grid> boards);
std::vector<Grid> UntilOver(std::vector<Grid> boards, HoldRules rules = {});
