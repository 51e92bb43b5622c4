#include "slot/machine/machine_watchdog.h"

#include "api/machine.h"
#include "api/machine_events.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "sdk/net/net_work.h"
#include "slot/bars/top_menu.h"
#include "slot/board/slot_game.h"
#include "slot/events/bars.h"
#include "slot/events/turn.h"
#include "slot/machine/spin_steps.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"

namespace {

// Seconds without progress until a machine counts as stuck. While the server's reply is missing, kServerPatience
// counts.
constexpr int kPatience = 10, kServerPatience = 60;
// The machine counts as stuck only if the player has kept pressing, on average once every 5 seconds.
constexpr int kSecondsATry = 5;

// True while a dialog is shown. The player can close it, so the machine isn't stuck.
bool ShowsDialog() {
  return std::ranges::any_of(UIKit::Table(), [](const UIPanel* panel) {
    return panel->node->Active() && panel->Info() && panel->Info()->Level >= UILevel::PopUI &&
           !IsPermanentPanel(*panel);
  });
}

std::vector<Ref<Control>> Offered() {
  std::vector<Ref<Control>> offered;
  for (const UIPanel* const panel : UIKit::Table()) {
    if (IsPermanentPanel(*panel)) continue;
    for (Control* const control : panel->node->GetAllBelow<Control>())
      if (control->Usable()) offered.emplace_back(control);
  }
  return offered;
}

}  // namespace

void MachineWatchdog::OnListenEvent() {
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) { idleSeconds_ = 0; });
  // A press on SPIN is no progress: at a stuck machine, no spin begins.
  Listen<OnNotifyBottomSpinClickEvent>([this](const OnNotifyBottomSpinClickEvent&) { wishes_ = true; });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { StartRoutine(Watch()); });
}

void MachineWatchdog::OnFrame() {
  wasWaiting_ =
      // Stays true until Watch reads it, once a second. So no wait is missed.
      wasWaiting_ || DelayManager::Pending() > 0;
  if (Input::PointerPressed()) {
    const Node* const pressed = Input::At(Input::PointerPosition());
    const Ref<Control> control = pressed ? pressed->GetAbove<Control>() : nullptr;
    leadsOn_ = std::ranges::count(offered_, control) > std::ranges::count(always_, control) && !HasTried(control);
    if (leadsOn_) tried_.push_back(control);
  }
  if (!Input::PointerReleased()) return;
  if (leadsOn_ && !std::exchange(wishes_, false))
    idleSeconds_ = tries_ = 0;
  else
    ++tries_;
}

// True if the player has already pressed this control without effect. Always false after the first turn, when `always_`
// is known.
bool MachineWatchdog::HasTried(const Ref<Control>& control) const {
  return always_.empty() && std::ranges::count(tried_, control) > 0;
}
// True if a control may continue the turn, such as the tiles of a pick.
bool MachineWatchdog::OffersMore() const {
  return std::ranges::any_of(offered_, [this](const Ref<Control>& control) {
    return std::ranges::count(always_, control) == 0 && !HasTried(control);
  });
}

// True if the player can leave by the menu, or can close a dialog.
bool MachineWatchdog::HasWayOut() const {
  const Node& panels = *UIKit::Root().GetTransform(UILevel::PopUI);
  const auto* const menu = panels.GetBelow<UITop_Menu>(Inactive::Include);
  if (menu ? menu->CanLeave() : UITop_Menu::IsBetweenTurns()) return true;
  return ShowsDialog();
}

Task<> MachineWatchdog::Watch() {
  for (idleSeconds_ = 0;;) {
    co_await RealSeconds(1);
    if (std::vector<Ref<Control>> now = Offered(); now != offered_) {
      offered_ = std::move(now);
      tried_.clear();
      idleSeconds_ = 0;
    }
    if (idleSeconds_ == 0) tries_ = 0;
    if (UITop_Menu::IsBetweenTurns()) always_ = offered_;
    const bool goesOn =
        // The machine isn't stuck during a timed pause (`wasWaiting_`), or while a new level is celebrated.
        std::exchange(wasWaiting_, false) || QueuedPopUp::IsOn(PopUpPriority::Level);
    if (GameSDK::Net().IsClosed() || HasWayOut() || goesOn) idleSeconds_ = 0;
    // Turning reels aren't checked here: if a spin takes too long, the bottom bar shows a message.
    if (SlotGame::IsAnyInSpin()) continue;
    const bool isWaiting = GetModel<ISlotGameModel>()->ReqSpining.Value() || IsServerPaying();
    const int patience = isWaiting || always_.empty() ? kServerPatience : kPatience;
    if (++idleSeconds_ > patience && tries_ >= patience / kSecondsATry && !OffersMore()) break;
  }
  LogError("Nothing goes on in the machine, and nothing leads out; state " +
           std::to_string(int(GetSystem<ISlotGameSystem>()->LocalCurStatus())));
  GetSystem<IMachineSystem>()->ReqLeaveTable(true);
}
