#pragma once

#include "engine/node.h"

// Keeps a badge at the same place of a picture whatever size that has, and gives it its scale.
class DynamicAdjuster : public Component {
 public:
  Ref<Node> targetImage;
  Vec2 positionRatio;  // in widths and heights of the picture
  float ratio = 1;
  Vec3 baseRatio{1, 1, 1};
  Ref<Node> _rect;  // what is placed; none: its own node

  void CalcRatio();  // a frame after the picture got its size
  void CopyFrom(const Component& other) override;
};
