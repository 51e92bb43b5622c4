#include "slot/machine/super_meter.h"

#include "api/slot.h"
#include "slot/events/turn.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

void SuperMeter::OnInit() {
  AbstractMonoController::OnInit();
  gate_ = node->Add<BetLock>();
  tip_.lock = lock.Get(), tip_.tip = node->FindDeep("SuperTip"), tip_.button = button.Get();
  gate_->Init(tip_, [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [this](bool) { Show(); });
}

// A base game's reply doesn't update the lights: its reels still turn, and the lights would reveal the result.
void SuperMeter::OnListenEvent() {
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    if (event.State != FeatureMainGame || event.IsReEnter) Show();
  });
}

void SuperMeter::Show() {
  if (!gate_) return;
  const int count = lights.Count(), lit = gate_->IsLocked() ? 0 : std::clamp(lit_(), 0, count);
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  // True during a feature. If all lights are on, they go out when the feature is over.
  const bool isOpen = slot->HasBonusGame || slot->HasFreeGame || slot->HasPickGame;
  const int shown = lit == count && !isOpen ? 0 : lit;
  for (int i = 0; i < count; ++i) lights[i]->SetActive(i < shown);
  if (shown_ == shown) return;
  if (shown_ && shown == *shown_ + 1) {
    const bool isFull = shown == count;  // the last light animates all lights
    const float swells = isFull ? 0.4F : 0.8F;
    for (int i = isFull ? 0 : *shown_; i < shown; ++i) PunchScale(*lights[i], {swells, swells, 0}, 0.8F, 2);
  }
  shown_ = shown;
  Node& last = *lights[count - 1]->Parent();  // pulses while only the last light is missing
  Tweens::Kill(&last);
  last.scale = {1, 1, 1};
  if (shown == count - 1) ScaleTo(last, 1.25F, 0.4F)->SetEase(Ease::InOutQuad)->SetLoops(-1, Loop::Yoyo);
}
