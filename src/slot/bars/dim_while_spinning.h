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
  // The machine's state in the last reply. If a spin is refused, the machine is in this state again.
  E_FEATURE_GAME state_{};
  Ref<Tween> comesBack_;
};
