#pragma once

#include "engine/ui/graphic.h"

// An image for progress bars, whose ends always have the same shape.
class SlicedFillImage : public Image {
 public:
  bool keepBorders = true;
  bool FillsSliced() const;  // true if the bar's ends can keep their shape with the image's current settings
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

inline bool FillsSliced(const Image& image) {
  if (image.type != Image::Type::Filled) return false;
  const auto* const bar = dynamic_cast<const SlicedFillImage*>(&image);
  return bar && bar->FillsSliced();
}
