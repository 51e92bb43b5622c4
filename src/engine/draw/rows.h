#pragma once

#include <functional>

// Calls `draw` for the rows from `first` to `end` - 1, possibly on several threads. `width`: pixels per row.
void EachRow(int first, int end, int width, const std::function<void(int y)>& draw);
// Calls `draw` for each part of a picture, possibly on several threads. Only useful if each part takes long to draw.
void EachPart(int parts, const std::function<void(int part)>& draw);
