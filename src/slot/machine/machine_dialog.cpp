#include "slot/machine/machine_dialog.h"

#include "api/constants.h"
#include "engine/time.h"
#include "slot/machine/machine_view.h"
#include "slot/net/slot_game_net.h"
#include "slot/views/slot_collect_score.h"
#include "ui/delay_manager.h"
#include "ui/panels/open_panels.h"

static double goneAt = 0;  // real time at which the last dialog has closed

void MachineDialog::BeforeInit() {
  AbstractView::BeforeInit();
  GivePopMotion(*root, firstClosing_);
  for (const char* const name : {"ButtonCollect", "ButtonSpin"})
    if (Node* const button = node->FindDeep(name)) Breathe(*button);
}

void MachineDialog::PassBy(float seconds) {
  After(seconds - kPopOutTime, [this] {
    root->SetInteger("IntState", firstClosing_);
    CloseUIMask();
  });
}

void MachineDialog::PopOut(int kind, UICloseBack then, float seconds) {
  constexpr float kMinTime = 0.01F;
  if (!BClosing) root->speed = kPopOutTime / std::max(seconds, kMinTime), goneAt = Time::RealNow() + seconds;
  // Without time for an animation, the dialog fades out as other panels do.
  CloseUI(seconds > 0 ? Ref<Animator>(root.Get()) : nullptr, firstClosing_ + kind, std::move(then));
}

void MachineDialog::Leave(DialogPace pace, int kind, std::function<Task<>()> before) {
  if (std::exchange(isLeft_, true)) return;
  const auto popOut = [this, pace, kind] { PopOut(kind, [this] { CloseSelf(); }, pace.exitTime); };
  pace.pauseTime > 0 ? void(After(pace.pauseTime, popOut)) : popOut();
  GoOnAfter(pace.continueDelay.value_or(pace.pauseTime + pace.exitTime), std::move(before)).Detach();
}
Task<> MachineDialog::GoOnAfter(float seconds, std::function<Task<>()> before) {
  isTimed_ = true;
  if (seconds > 0) co_await DelayManager::WaitTimeAsync(seconds);
  if (before) co_await before();
  isTimed_ = false;
  GoOn();
}

Task<> AfterPreviousDialog() {
  constexpr float kExitTime = 0.1F;
  if (goneAt > Time::RealNow()) co_await DelayManager::WaitTimeAsync(float(goneAt - Time::RealNow()) + kExitTime);
}

Task<> AfterSameDialog(std::string layout) {
  constexpr float kPause = 0.1F;
  const auto isSame = [&](const UIPanel* panel) { return panel->node->name == layout && !panel->Leaving(); };
  while (std::ranges::any_of(UIKit::Table(), isSame)) {
    co_await DelayManager::WaitTimeAsync(kPause);
    co_await AfterPreviousDialog();
  }
}

Task<> WhenUncovered() {
  constexpr float kPause = 0.1F;
  co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
  while (IsCovered() && !Define::C_Common::IsEnterSocial) co_await DelayManager::WaitTimeAsync(kPause);
}

std::shared_ptr<Promised<bool>> WhileInMachine() { return std::make_shared<Promised<bool>>(*SlotGameNet::Instance); }

void MachineDialog::Promise(UICloseBack call) {
  promised_ = [call = std::move(call)] {
    MachineState::ResetSkip();  // an earlier press of STOP doesn't count for what follows
    call();
  };
}
void MachineDialog::GoOn() {
  if (const UICloseBack call = TakePromise()) call();
}

// Lets the machine go on if something else has closed the dialog.
void MachineDialog::BeforeClose() {
  AbstractView::BeforeClose();
  if (!promised_ || isTimed_) return;
  DelayManager::WaitNextFrame([machine = ISlotGameNet::instance, call = TakePromise()] {
    if (machine) call();
  });
}

void MachineDialog::CountUp(const Ref<Text>& total, std::int64_t win, float seconds) {
  score_ = node->GetOrAdd<SlotCollectScore>();
  const SlotCollectScoreData count{.parent = node, .textTotalWin = total, .totalWin = win, .totalTime = seconds};
  score_->ShowCoinCollect(count);
}

void MachineDialog::FinishCount(std::function<void()> then) {
  if (score_)
    score_->QuickStop(std::move(then));
  else
    then();
}
