#include "slot/machine/machine_watch.h"

#include "api/machine.h"
#include "api/sdk_system.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "sdk/net/net_work.h"
#include "slot/bars/top_menu.h"
#include "slot/board/slot_game.h"
#include "slot/events.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"

namespace {

constexpr int kPatience = 10, kWhileWaiting = 60;  // seconds
constexpr int kSecondsATry = 5;                    // who is stuck presses more often

// Something of the machine's own that takes a press, such as the tiles of a pick.
bool LeadsOn(const Node* pressed) {
  const auto* const control = pressed ? pressed->GetAbove<Control>() : nullptr;
  const auto* const panel = pressed ? pressed->GetAbove<UIPanel>() : nullptr;
  return control && control->Usable() && panel && panel->node->name != "UITop_Normal" &&
         panel->node->name != "UIBottomNormalNode";
}

}  // namespace

void MachineWatch::OnListenEvent() {
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) { still_ = 0; });
  // A press on the reels wishes for a spin, and that is what he can't have.
  Listen<OnNotifyBottomSpinClickEvent>([this](const OnNotifyBottomSpinClickEvent&) { wishes_ = true; });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { StartRoutine(Watch()); });
}

void MachineWatch::OnFrame() {
  if (Input::PointerPressed()) leadsOn_ = LeadsOn(Input::At(Input::PointerPosition()));
  if (!Input::PointerReleased()) return;
  if (leadsOn_ && !std::exchange(wishes_, false))
    still_ = tries_ = 0;
  else
    ++tries_;
}

// Between turns the menu, which is made when it is first opened, leads out, and during a turn each dialog leads on.
bool MachineWatch::HasWayOut() const {
  const Node& panels = *UIKit::Root().GetTransform(UILevel::PopUI);
  const auto* const menu = panels.GetBelow<UITop_Menu>(Inactive::Include);
  if (menu ? menu->CanLeave() : UITop_Menu::IsBetweenTurns()) return true;
  return std::ranges::any_of(UIKit::Table(), [](const UIPanel* panel) {
    const std::string& name = panel->node->name;
    return panel->node->Active() && panel->Info() && panel->Info()->Level >= UILevel::PopUI && name != "UITop_Normal" &&
           name != "UIBottomNormalNode";
  });
}

Task<> MachineWatch::Watch() {
  for (still_ = 0;;) {
    co_await RealSeconds(1);
    if (still_ == 0) tries_ = 0;
    const Ref<SlotGame> board = SlotGame::instance;
    if (GameSDK::Net().IsClosed() || HasWayOut()) still_ = 0;
    if (board && board->InSpin) continue;  // one that takes too long has a message of its own
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    // In a bonus the machine may wait for the player, who looks into its menu meanwhile.
    const bool isHisTurn = GetSystem<ISlotGameSystem>()->LocalCurStatus() >= E_FEATURE_GAME::FeatureBonusGame;
    const bool isWaiting = slot->ReqSpining.Value() || slot->IsSocialGame || DelayManager::Pending() > 0 || isHisTurn;
    const int patience = isWaiting ? kWhileWaiting : kPatience;
    if (++still_ > patience && tries_ >= patience / kSecondsATry) break;
  }
  LogError("Nothing goes on in the machine, and nothing leads out; state " +
           std::to_string(int(GetSystem<ISlotGameSystem>()->LocalCurStatus())));
  GetSystem<IMachineSystem>()->ReqLeaveTable(true);
}
