#pragma once
// The steps of the large win animations ("3D shows", api/effect3d.h).

#include <span>

#include "api/effect3d.h"

inline constexpr const char* kScoreMove = "UIThreeScoreMove";

// Returns all steps that this animation for a large win can have. Empty for an unknown type.
std::span<const Effect3DData> Effect3DEntries(EnumEffect3DType type);

// Returns the steps that are played, as indices in the list of Effect3DEntries. `bet`: 0 for small bets, up to 3 for
// the largest ones.
std::span<const int> Effect3DRow(EnumEffect3DType type, int bet);
