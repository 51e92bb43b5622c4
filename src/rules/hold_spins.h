#pragma once
// Respins in which symbols stay where they land. `boards` has the board at the start, then the board after each respin.

#include <span>

#include "rules/cells.h"

struct HoldRules {
  int spins = 3;
  // The effect of symbols that land: all spins are back, there is one more spin for the respin, or one for each symbol,
  // or no effect.
  enum { Refills, AddsOne, AddsOneEach, OnlyStays } landed = Refills;
};
// The respins left while board number `shown` is on the screen. 0 on a full board, where no cell is left to spin.
int SpinsLeft(std::span<const Grid> boards, int shown, HoldRules rules = {});

int EmptyCells(const Grid& grid);
// Remove the boards that aren't played: those after a full board, or those after the last respin.
std::vector<Grid> UntilFull(std::vector<Grid> boards);
std::vector<Grid> UntilOver(std::vector<Grid> boards, HoldRules rules = {});
