#pragma once

#include <functional>

// Calls `draw` for each row from `first` to `end`, which is not counted. They must not depend on each other: for a
// picture that a frame waits for, several threads draw them. `width`: how many pixels each has.
void EachRow(int first, int end, int width, const std::function<void(int y)>& draw);
// The same for parts of a picture that each take long.
void EachPart(int parts, const std::function<void(int part)>& draw);
