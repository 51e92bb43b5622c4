#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/events/progress.h"
#include "app/interfaces/level.h"
#include "app/interfaces/slot.h"
#include "framework/architecture.h"

class NullSpinFinishSystem : public AbstractSystem, public ISpinFinishSystem {
  // The player can spin again once all pop-ups after a spin are over.
  void OnInit() override {
    Listen<PopUIFinishEvent>([this](const PopUIFinishEvent& event) {
      if (event.popScene != PopScene::SpinFinish) return;
      GetSystem<ILevelSystem>()->CurLv = -1;
      GetModel<ISlotGameModel>()->WaitingPopUI = false;
    });
  }
  void Reset() override {}
  void HandleSpinFinishPopUI() override {}
  void ShowAddBetCfg() override {}
};
