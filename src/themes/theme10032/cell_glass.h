#pragma once
// A magnifying glass over the last empty cell of a column.

#include "api/base_classes.h"
#include "engine/tween.h"

class ZoomRegionEffect;

class CellGlass : public AbstractMonoController {
 public:
  void Show(Vec3 cell);
  void Hide();    // shrinks the magnifying glass, then removes it
  void Remove();  // removes the magnifying glass at once

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void OnDestroy() override;
  void Grow(Vec2 from, Vec2 to);

  Ref<ZoomRegionEffect> effect_;
  Ref<Tween> growing_;
  Vec3 cell_;
};
