// The wheel that the player spins at a box on the map.

#include "engine/resources.h"
#include "engine/skeleton.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

// Returns the number of the booster that can be won at the piggy's current step; 0: none.
int BoosterHere() {
  const MapNodeInfo* const box = ThemeLocalCfg::Instance().NodeAt(Stage());
  return box ? box->Booster() : 0;
}

}  // namespace

// --- The wheel, which stops at the server's result ---

struct UIWheel_10001Data : UIPanelData {
  int times = 0;  // the prize, as a multiple of the player's average bet
};

class UIWheel_10001 : public MachineDialog {
  static constexpr int kMultiples[] = {1, 2, 4, 8}, kOnFace[] = {1, 8, 4, 2};
  static constexpr int kPrizes = int(std::size(kMultiples));

  Elements<Text> coinList{*this, "coin{}", kPrizes};
  Elements<Node> boosterList{*this, "booster{}", kBoosters, 1};
  Element<Node> wheel_bg{*this, "wheel_bg"};
  Element<Skeleton> sp{*this, "sp"};
  Element<Button> ButtonSpin{*this, "ButtonSpin"};

  void OnListenButton() override {
    KeepOwnSound(*ButtonSpin->node);
    ButtonSpin->Click([this] {
      ButtonSpin->SetInteractable(false);
      PlaySound("th10001_wheel_click_spinbtn");
      StartRoutine(Spin());
    });
  }
  void OnOpen() override {
    PlaySound("th10001_wheel_in");
    for (int i = 0; i < kPrizes; ++i) coinList[i]->SetText(Coins::TransSymbolValue(Map()->avgBet * kMultiples[i], 3));
    for (int i = 0; i < kBoosters; ++i) boosterList[i]->SetActive(BoosterHere() == i + 1);
    sp->node->SetActive(false);
    PlaySound("th10001_Wheel bonus");
  }

  Task<> Spin() {
    constexpr float kCelebrationTime = 2.5F;
    PlaySound("th10001_wheel_spin");
    co_await SpinWheelTo(*wheel_bg, AngleOf(kOnFace, Data<UIWheel_10001Data>()->times));
    SlotSound::Instance().StopSound("th10001_wheel_spin");
    PlaySound("th10001_wheel_end");
    sp->node->SetActive(true);
    sp->Set(0, "play", true);
    PlaySound("th10001_wheel_celebration");
    co_await WaitTimeAsync(kCelebrationTime);
    sp->node->SetActive(false);
    PlaySound("th10001_wheel_out");
    PopOut(0, [this] {
      GoOn();
      CloseSelf();
    });
  }
};

// --- The wheel with the dialogs before and after it ---

Task<> ShowWheel(int times) {
  co_await ShowDialog({.panel = "UIWheelDialog_10001"});
  co_await RunDialog<UIWheel_10001>(UIWheel_10001Data{.times = times});
}

// Shows the wheel's prize. The smallest prize comes with a booster for the next building's free games.
Task<> ShowWheelWin(int times) {
  const int booster = times < 2 ? BoosterHere() : 0;
  return ShowDialog({.panel = "UIWheelDialog_10001",
                     .kind = FeatureDialog::Collect,
                     .win = Map()->avgBet * times,
                     .buttonSound = "th10001_click_btn",
                     .fill = [booster](const Node& dialog) {
                       auto* const picture = dialog.FindDeep("ImageBooster")->Get<Image>();
                       picture->node->SetActive(booster > 0);
                       picture->SetSprite(Resources::Load<Sprite>("booster_" + std::to_string(std::max(booster, 1))));
                     }});
}

class Wheel_10001 : public MachineState {
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const int times = OwnMessage<Slot2::TPiggyBonusGame>(SlotModel().BonusGame)->wheelRes;
    if (View().Shown() != 0) View().ShowBoard(0);
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    co_await SkippableWait(Pause("SBG_start_show"));
    SlotSound::Instance().PlaySoundNoMusic("th10001_wheel_popup_trigger");
    co_await ShowWheel(times);
    MapMeter& meter = *static_cast<UITheme_10001&>(View()).meter;
    co_await meter.Advance(0.5F);
    co_await meter.LeaveMap();
    SlotSound::Instance().PlaySoundNoMusic("th10001_wheel_popup_collect");
    co_await ShowWheelWin(times);
    TurnTotal::AddRemaining();
    co_await Collected(E_FEATURE_GAME::FeatureBonusGame);
    View().ContinueTurn(now.isReEnter);
  }
};

MachineState* AddWheel(Node& view) { return view.Add<Wheel_10001>(); }

}  // namespace Theme10001
