#pragma once
// The parts of the 3D shows.

#include <span>

#include "api/effect3d.h"

inline constexpr const char* kScoreMove = "UIThreeScoreMove";

// Returns all entries of a show. Effect3DRow names them by their position; the first one is the count of the win. Empty
// for an unknown show.
std::span<const Effect3DData> Effect3DEntries(EnumEffect3DType type);

// Returns the positions of the entries that play at a bet level, from 0 to 3.
std::span<const int> Effect3DRow(EnumEffect3DType type, int bet);
