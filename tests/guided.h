#pragma once
// What a guide leaves in the light, and what it says about that: "Total: And the whole page pays even more!"

#include <string>

#include "shown.h"
#include "ui/widgets/guide_mask.h"

inline std::string ToldBy(const Node& guide) {
  const auto* const light = guide.GetBelow<EventPenetrate>();
  return (light && light->target ? light->target->name : "nothing") + ": " + Shown::Words(guide, "Words");
}
