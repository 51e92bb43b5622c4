#pragma once
// The signs of the machines, until somebody paints them: each has a name, its colours and what it shows.

#include "engine/draw/bitmap.h"

struct MachineArt {
  std::string first, second;  // "ROYAL", "GEMS"
  std::uint32_t number;
  explicit MachineArt(std::uint32_t number);

  void DrawBig(Bitmap& into, float scale) const;    // a banner
  void DrawSmall(Bitmap& into, float scale) const;  // a card
};

// The number of the machine whose icon lies in that folder: "abthemeicon_1001" gives 1001; 0 for the one that stands
// for all others. None when it holds no such icon.
std::optional<std::uint32_t> MachineOfFolder(std::string_view folder);
