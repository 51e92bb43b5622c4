#pragma once

#include "api/base_classes.h"
#include "api/slot_kinds.h"
#include "engine/tween.h"

// Dims the things beside the reels while the reels turn and during free games, and hides them in all other features.
class DimWhileSpinning : public AbstractMonoController {
 protected:
  void OnListenEvent() override;

 private:
  void Show(E_FEATURE_GAME state);
  E_FEATURE_GAME state_{};  // the feature in the last reply; shown again after a refused spin
  Ref<Tween> comesBack_;
};
