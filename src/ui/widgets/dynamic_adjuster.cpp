#include "ui/widgets/dynamic_adjuster.h"

#include "engine/twin.h"

void DynamicAdjuster::CalcRatio() {
  if (!targetImage) return;
  Node& placed = _rect ? *_rect : *node;
  placed.anchoredPosition = targetImage->Size() * positionRatio;
  node->scale = baseRatio * ratio;
}

void DynamicAdjuster::CopyFrom(const Component& other) {
  const auto& from = static_cast<const DynamicAdjuster&>(other);
  targetImage = TwinOf(from.targetImage, from, *this), _rect = TwinOf(from._rect, from, *this);
  positionRatio = from.positionRatio, ratio = from.ratio, baseRatio = from.baseRatio;
}
