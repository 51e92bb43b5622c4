#pragma once

#include "engine/ui/graphic.h"

// A filled image that keeps the borders of its sprite, for progress bars: the bar's ends have the same shape at any
// fill. It is filled from the left or from below.
class SlicedFillImage : public Image {
 public:
  bool keepBorders = true;
  bool FillsSliced() const;  // true if its current settings allow it
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

inline bool FillsSliced(const Image& image) {
  if (image.type != Image::Type::Filled) return false;
  const auto* const bar = dynamic_cast<const SlicedFillImage*>(&image);
  return bar && bar->FillsSliced();
}
