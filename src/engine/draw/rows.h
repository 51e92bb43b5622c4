#pragma once

#include <functional>

// Calls `draw` for each row from `first` to before `end`. Rows must not depend on each other, because several threads
// may draw them. `width`: pixels per row.
void EachRow(int first, int end, int width, const std::function<void(int y)>& draw);
// The same for parts of a picture, if drawing one part takes long.
void EachPart(int parts, const std::function<void(int part)>& draw);
