#pragma once
// What the shows consist of.

#include <span>

#include "api/effect3d.h"

inline constexpr const char* kScoreMove = "UIThreeScoreMove";

// All entries of a show, in the order by which its rows name them; the first is the count. None for an unknown one.
std::span<const Effect3DData> Effect3DEntries(EnumEffect3DType type);

// Which of them play at a bet level, from 0 to 3.
std::span<const int> Effect3DRow(EnumEffect3DType type, int bet);
