#pragma once

#include <functional>

// Calls `draw` for each row from `first` to before `end`, also on several threads. `width`: pixels per row.
void EachRow(int first, int end, int width, const std::function<void(int y)>& draw);
// Calls `draw` for each part of a picture, also on several threads. For parts that take long to draw.
void EachPart(int parts, const std::function<void(int part)>& draw);
