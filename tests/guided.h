#pragma once
// Returns what a guide shows: the name of the highlighted element, and the guide's text. For example, "Total: And the
// whole page pays even more!"

#include <string>

#include "shown.h"
#include "ui/widgets/guide_mask.h"

inline std::string ToldBy(const Node& guide) {
  const auto* const light = guide.GetBelow<EventPenetrate>();
  return (light && light->target ? light->target->name : "nothing") + ": " + Shown::Words(guide, "Words");
}
