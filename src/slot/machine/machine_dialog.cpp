#include "slot/machine/machine_dialog.h"

#include "api/constants.h"
#include "slot/bars/button_auto_click.h"
#include "slot/machine/machine_view.h"
#include "slot/net/slot_game_net.h"
#include "slot/views/slot_collect_score.h"
#include "ui/delay_manager.h"
#include "ui/panels/open_panels.h"

constexpr float kIsRead = 2;  // seconds, amid automatic play; there is nothing to choose

void MachineDialog::BeforeInit() {
  AbstractView::BeforeInit();
  GivePopMotion(*root, firstClosing_);
  for (const char* const name : {"ButtonCollect", "ButtonSpin"})
    if (Node* const button = node->FindDeep(name)) {
      ButtonAutoClick::AmidAutoPlay(*button->Get<Button>(), kIsRead);
      Breathe(*button);
    }
}

void MachineDialog::PassBy(float seconds) {
  After(seconds - kPopOutTime, [this] {
    root->SetInteger("IntState", firstClosing_);
    CloseUIMask();
  });
}

void MachineDialog::PopOut(int kind, UICloseBack then, float seconds) {
  if (!BClosing) root->speed = kPopOutTime / seconds;
  CloseUI(root, firstClosing_ + kind, std::move(then));
}

Task<> OnceHeIsBack() {
  constexpr float kLook = 0.1F;
  co_await SlotGame::Arrived();  // before that, nothing is heard
  while (IsCovered() && !Define::C_Common::IsEnterSocial) co_await DelayManager::WaitTimeAsync(kLook);
}

std::shared_ptr<Promised<bool>> WhileInMachine() { return std::make_shared<Promised<bool>>(*SlotGameNet::Instance); }

void MachineDialog::Promise(UICloseBack call) {
  promised_ = [call = std::move(call)] {
    MachineState::TakeTime();  // a press of STOP before it was no answer to what follows
    call();
  };
}
void MachineDialog::GoOn() {
  if (const UICloseBack call = TakePromise()) call();
}

// It may be closed because the machine is left: then nobody waits any more.
void MachineDialog::BeforeClose() {
  AbstractView::BeforeClose();
  if (!promised_) return;
  DelayManager::WaitNextFrame([machine = ISlotGameNet::instance, call = TakePromise()] {
    if (machine) call();
  });
}

void MachineDialog::LetRead(std::vector<Ref<Button>> choices) {
  for (const Ref<Button>& choice : choices) choice->SetInteractable(false);
  After(kReads, [choices] {
    for (const Ref<Button>& choice : choices) choice->SetInteractable(true);
  });
}

void MachineDialog::CountUp(const Ref<Text>& total, std::int64_t win) {
  score_ = node->GetOrAdd<SlotCollectScore>();
  const SlotCollectScoreData count{.parent = node, .textTotalWin = total, .totalWin = win};
  score_->ShowCoinCollect(count);
  for (ButtonAutoClick* const button : node->GetAllBelow<ButtonAutoClick>())
    button->waitTime = count.totalTime + kIsRead / 2;
}

void MachineDialog::FinishCount(std::function<void()> then) {
  if (score_)
    score_->QuickStop(std::move(then));
  else
    then();
}
