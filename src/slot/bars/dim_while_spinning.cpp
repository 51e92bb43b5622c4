#include "slot/bars/dim_while_spinning.h"

#include "engine/ui/canvas.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"

void DimWhileSpinning::OnListenEvent() {
  Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
    if (event.Slot == SlotGame::instance) Show(E_FEATURE_GAME::FeatureMainGame);
  });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) { Show(state_ = event.State); });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) { Show(state_); });
}

void DimWhileSpinning::Show(E_FEATURE_GAME state) {
  constexpr float kDimmedAlpha = 0.5F, kPause = 0.8F;
  auto* const group = node->GetOrAdd<CanvasGroup>();
  const bool isAway = state > E_FEATURE_GAME::FeatureFreeGame;
  if (comesBack_) comesBack_->Kill();
  group->interactable = group->blocksRays = !isAway;
  if (state == E_FEATURE_GAME::FeatureNone)
    comesBack_ = Delayed(kPause, [group] { group->alpha = 1; })->SetTarget(*group);
  else
    group->alpha = isAway ? 0 : kDimmedAlpha;
}
