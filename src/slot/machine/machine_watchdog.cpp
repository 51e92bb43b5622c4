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
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"

namespace {

// seconds without progress until a machine counts as stuck; kServerPatience: the same while the server's reply is
// missing
constexpr int kPatience = 10, kServerPatience = 60;
// A machine only counts as stuck if the player has tried to go on: on average, with a press every 5 seconds.
constexpr int kSecondsATry = 5;

// True while a dialog is shown. The machine isn't stuck then, because closing the dialog continues the game.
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
  // Marks the present press as one of SPIN. OnFrame doesn't count it as progress, because at a stuck machine, SPIN can
  // be pressed, but no spin begins.
  Listen<OnNotifyBottomSpinClickEvent>([this](const OnNotifyBottomSpinClickEvent&) { wishes_ = true; });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { StartRoutine(Watch()); });
}

void MachineWatchdog::OnFrame() {
  wasWaiting_ =
      // Watch reads this only once a second. While coins fly, there are short pauses between the waits, so any wait
      // during this second counts.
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

// True if the player has pressed this control before, and pressing it again is no progress. This only matters after
// re-entry during a turn. Then `always_`, the controls that have nothing to do with the turn, is still unknown. So each
// control counts as progress once.
bool MachineWatchdog::HasTried(const Ref<Control>& control) const {
  return always_.empty() && std::ranges::count(tried_, control) > 0;
}
// True if there is a control that may continue the turn, such as the tiles of a pick.
bool MachineWatchdog::OffersMore() const {
  return std::ranges::any_of(offered_, [this](const Ref<Control>& control) {
    return std::ranges::count(always_, control) == 0 && !HasTried(control);
  });
}

// True if the player can leave by the menu, which is possible between turns, or if a dialog is shown. The menu is
// created when it is first opened; until then, IsBetweenTurns() decides.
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
        // The machine isn't stuck while a wait is running, or while panels of new levels are shown. A spin with a high
        // bet can bring so many levels that these panels take a long time.
        std::exchange(wasWaiting_, false) || QueuedPopUp::IsOn(PopUpPriority::Level);
    if (GameSDK::Net().IsClosed() || HasWayOut() || goesOn) idleSeconds_ = 0;
    // A spin that takes too long isn't counted here, because the bottom bar opens a message about it.
    if (SlotGame::IsAnyInSpin()) continue;
    const bool isWaiting = GetModel<ISlotGameModel>()->ReqSpining.Value();
    const int patience = isWaiting || always_.empty() ? kServerPatience : kPatience;
    if (++idleSeconds_ > patience && tries_ >= patience / kSecondsATry && !OffersMore()) break;
  }
  LogError("Nothing goes on in the machine, and nothing leads out; state " +
           std::to_string(int(GetSystem<ISlotGameSystem>()->LocalCurStatus())));
  GetSystem<IMachineSystem>()->ReqLeaveTable(true);
}
