#pragma once

#include "engine/ui/graphic.h"

// Gives a box the height that its text needs, within limits; beyond them the text shrinks. The text's rectangle must
// be stretched with the box.
inline void GrowWithText(Node& box, const Text& text, std::pair<float, float> limits) {
  const float lacks = text.PreferredHeight() - text.node->Size().y;
  box.SetHeight(std::clamp(box.Size().y + lacks, limits.first, limits.second));
}
