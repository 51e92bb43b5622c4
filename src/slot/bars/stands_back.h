#pragma once

#include "api/bases.h"
#include "api/slot_kinds.h"
#include "engine/tween.h"

// What lies beside the reels pales while they turn and during free games, and is away in all other features.
class StandsBack : public AbstractMonoController {
 protected:
  void OnListenEvent() override;

 private:
  void Show(E_FEATURE_GAME state);
  E_FEATURE_GAME state_{};  // as the last answer said
  Ref<Tween> comesBack_;
};
