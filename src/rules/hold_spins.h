#pragma once
// Respins in which symbols stay where they land. Their boards come as a list: that on which they begin, and then one
// for each respin.

#include <span>

#include "rules/cells.h"

struct HoldRules {
  int spins = 3;
  // What a landed symbol does: it brings back all spins, or adds one, for the respin or for each symbol, or nothing.
  enum { Refills, AddsOne, AddsOneEach, OnlyStays } landed = Refills;
};
// How many are left with board number `shown` on the screen. None on a full board: nothing can turn any more.
int SpinsLeft(std::span<const Grid> boards, int shown, HoldRules rules = {});

int EmptyCells(const Grid& grid);
// Those that are played, whatever the list goes on with: a full board ends the respins, or already the last spin.
std::vector<Grid> UntilFull(std::vector<Grid> boards);
std::vector<Grid> UntilOver(std::vector<Grid> boards, HoldRules rules = {});
