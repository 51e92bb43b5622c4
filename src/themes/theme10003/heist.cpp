// The heist, won by three locks: the player chooses a place, and opens its safes until the second guard comes.

#include "slot/machine/feature_dialog.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10003/safes.h"
#include "themes/theme10003/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10003 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

struct UIPickSelectDialog_10003Data : UIPanelData {
  int chosen = 0;                         // the place that was chosen before re-entry, from 1; 0: none
  std::function<void(int place)> choose;  // called as soon as the player presses a button
};

class UIPickSelectDialog_10003 : public MachineDialog {
  Elements<Button> ButtonSelect{*this, "ButtonSelect{}", kPlaces, 1};

  void OnOpen() override { StartRoutine(Choose()); }
  Task<> Choose() {
    constexpr float kEntryTime = 1.1F, kGrowTime = 0.3F, kShowTime = 0.8F;
    for (Element<Button>& place : ButtonSelect) place->Show(false);
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10003_pick_bgm");
    Sound().PlaySound("th10003_pick_dialog");
    Sound().PlaySound("th10003_pick_dialog_vo");
    co_await WaitTimeAsync(kEntryTime);
    std::vector<Ref<Button>> all;
    for (Element<Button>& place : ButtonSelect) {
      FadeIn(*place->node);
      PunchScale(*place->node, {0.08F, 0.08F, 0}, kGrowTime, 1);
      all.push_back(place.Get());
    }
    int chosen = Data<UIPickSelectDialog_10003Data>()->chosen - 1;
    if (chosen < 0)
      chosen = co_await AwaitTap(std::move(all), "th10003_b_dialog_select1");
    else
      Sound().PlaySound("th10003_b_dialog_select1");
    Data<UIPickSelectDialog_10003Data>()->choose(chosen + 1);
    for (int place = 0; place < kPlaces; ++place)
      if (place == chosen)
        PunchScale(*ButtonSelect[place]->node, {0.12F, 0.12F, 0}, kShowTime, 2);
      else
        FadeTo(*ButtonSelect[place]->node, 0.3F, kShowTime / 2);
    co_await WaitTimeAsync(kShowTime);
    const Transition way{
        .effect = "Effect_Theme10003_CameraShake", .sound = "th10003_pickgame_transition", .heard = 0.4F};
    // The dialog closes once the transition covers it, so the player doesn't see it close.
    Leave({.pauseTime = way.coverTime, .exitTime = 0, .continueDelay = 0}, 0, [way] { return Cover(way); });
  }
};

class Heist : public MachineState {
  SavedProgress<> scene{"pickScence"};

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    co_await SlotGame::AfterEntryPopUps();
    if (now.isReEnter) co_await RingAfterReentry();
    co_await WaitTimeAsync(Pause("PG_start_show"));
    Sound().StopAllLoopMusic();
    UIPickSelectDialog_10003Data data;
    data.chosen = std::clamp(scene.Get(), 0, kPlaces);
    data.choose = [this](int place) { scene.Set(place); };
    co_await RunDialog<UIPickSelectDialog_10003>(std::move(data));
    if (scene.Get() < 1) scene.Set(1);  // the dialog was closed without a choice
    co_await OpenSafes(scene.Get());
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    View().ContinueTurn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddHeist(Node& on) { return on.Add<Heist>(); }

}  // namespace Theme10003
