#pragma once

#include "engine/node.h"

// Keeps a badge at the same place on a picture of any size, and sets its scale.
class DynamicAdjuster : public Component {
 public:
  Ref<Node> targetImage;
  Vec2 positionRatio;  // position on the picture, in parts of its width and height
  float ratio = 1;
  Vec3 baseRatio{1, 1, 1};
  Ref<Node> _rect;  // the node that is placed; null: this one

  void CalcRatio();  // call it a frame after the picture got its size
  void CopyFrom(const Component& other) override;
};
