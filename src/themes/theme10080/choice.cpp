// The player chooses between free games and the bonus.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"

using enum E_FEATURE_GAME;

namespace Theme10080 {

namespace {

class UIPickDialog_10080 : public MachineDialog {
  Element<Button> freeButton{*this, "freeButton"}, bonusButton{*this, "bonusButton"};
  Element<Node> normalNode{*this, "normalNode"}, superNode{*this, "superNode"};
  Element<Text> freeName{*this, "FreeName"};
  bool canClick_ = true;

  void OnListenButton() override {
    freeButton->Click([this] { Choose(FeatureFreeGame, 2); });
    bonusButton->Click([this] { Choose(FeatureBonusGame, 1); });
  }
  void OnOpen() override {
    const auto view = UIKit::GetPanel<UITheme_10080>();
    const bool isSuper = view && view->Lamps() >= kLamps;
    normalNode->SetActive(!isSuper);
    superNode->SetActive(isSuper);
    if (const auto pick = GetModel<ISlotGameModel>()->PickGame; pick && pick->triggerTime > 0)
      freeName->SetText(std::to_string(pick->triggerTime) + " FREE\nGAMES");
    Play("scatter_select");
    Play(isSuper ? "SuperPick" : "Pick");
  }
  void Choose(E_FEATURE_GAME feature, int kind) {
    if (!std::exchange(canClick_, false)) return;
    SlotSound::Instance().StopSound("th10080_scatter_select");
    (feature == FeatureFreeGame ? bonusButton : freeButton)->SetInteractable(false);
    StartRoutine(Begin(feature, kind));
  }
  Task<> Begin(E_FEATURE_GAME feature, int kind) {
    co_await SendChoice(feature, kind);
    GoOn();
    CloseSelf();
  }
};

// Lets the player choose between free games and the bonus. Opens the dialog again if it closes without a choice.
class Choice_10080 : public MachineState {
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext) override {
    while (SlotModel().HasPickGame) co_await RunDialog<UIPickDialog_10080>();
    View().ContinueTurn(false);
  }
};

}  // namespace

MachineState* AddChoice(Node& on) { return on.Add<Choice_10080>(); }

}  // namespace Theme10080
