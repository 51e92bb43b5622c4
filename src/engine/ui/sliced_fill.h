#pragma once

#include "engine/ui/graphic.h"

// A filled image that keeps the borders of its sprite, as a sliced one does: the bar of a progress display, whose ends
// have their shape however far it is filled. It grows from the left or from below.
class SlicedFillImage : public Image {
 public:
  bool keepBorders = true;
  bool FillsSliced() const;  // as it stands now
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

inline bool FillsSliced(const Image& image) {
  if (image.type != Image::Type::Filled) return false;
  const auto* const bar = dynamic_cast<const SlicedFillImage*>(&image);
  return bar && bar->FillsSliced();
}
