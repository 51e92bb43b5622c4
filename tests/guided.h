#pragma once
// Returns the name of the element that a guide highlights, and the guide's text: "Total: And the whole page pays even
// more!"

#include <string>

#include "shown.h"
#include "ui/widgets/guide_mask.h"

inline std::string ToldBy(const Node& guide) {
  const auto* const light = guide.GetBelow<EventPenetrate>();
  return (light && light->target ? light->target->name : "nothing") + ": " + Shown::Words(guide, "Words");
}
