#pragma once
// A magnifying glass over the one cell that a column still lacks.

#include "api/bases.h"
#include "engine/tween.h"

class ZoomRegionEffect;

class CellGlass : public AbstractMonoController {
 public:
  void Show(Vec3 cell);
  void Hide();  // it shrinks
  void Take();  // at once

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void OnDestroy() override;
  void Grow(Vec2 from, Vec2 to);

  Ref<ZoomRegionEffect> effect_;
  Ref<Tween> growing_;
  Vec3 cell_;
};
