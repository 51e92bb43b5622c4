#pragma once

#include "engine/node.h"

// Places a badge on a picture. The badge stays at the same part of the picture, whatever the picture's size is.
class DynamicAdjuster : public Component {
 public:
  Ref<Node> targetImage;
  Vec2 positionRatio;  // the badge's position on the picture, as fractions of the picture's width and height
  float ratio = 1;
  Vec3 baseRatio{1, 1, 1};
  Ref<Node> _rect;  // the badge that is placed on `targetImage`; if null, this component's own node

  // Moves and scales the badge to fit the picture. Call it one frame after the picture has got its size.
  void CalcRatio();
  void CopyFrom(const Component& other) override;
};
