// The player chooses one of the two free games.

#include "engine/tween.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/picks/taps.h"
#include "themes/theme10029/preview.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/widgets/button_feedback.h"

namespace Theme10029 {

namespace {

class UIPickDialog_10029 : public MachineDialog {
  Element<Button> leftButton{*this, "leftButton"}, rightButton{*this, "rightButton"};
  Element<Node> leftRoot{*this, "leftRoot"}, rightRoot{*this, "rightRoot"}, chooseLeftEffect{*this, "chooseLeftEffect"},
      chooseRightEffect{*this, "chooseRightEffect"}, addEffect{*this, "addEffect"}, addEffect1{*this, "addEffect1"};
  Element<Text> leftSpins{*this, "TextLeftSpins"}, rightSpins{*this, "TextRightSpins"};
  std::array<Ref<Preview>, 2> previews_;
  msg::Sub<Slot2::TChristmasPickGame> offer_;
  bool canClick_ = true;

  void OnListenButton() override {
    for (const Button* const button : {leftButton.Get(), rightButton.Get()}) KeepOwnSound(*button->node);
    leftButton->Click([this] { Choose(WaysGame, *chooseLeftEffect); });
    rightButton->Click([this] { Choose(GemsGame, *chooseRightEffect); });
  }
  void OnOpen() override {
    offer_ = OwnMessage<Slot2::TChristmasPickGame>(GetModel<ISlotGameModel>()->PickGame);
    leftSpins->SetText(std::to_string(offer_->norFgSpinTimes));
    rightSpins->SetText(std::to_string(offer_->gemFgSpinTimes));
    previews_ = {leftRoot->Add<Preview>(), rightRoot->Add<Preview>()};
    previews_[0]->Begin(WaysGame, *addEffect);
    previews_[1]->Begin(GemsGame, *addEffect1);
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_select");
    constexpr float kReadTime = 1;
    for (Button* const button : {leftButton.Get(), rightButton.Get()}) button->SetInteractable(false);
    After(kReadTime, [this] {
      for (Button* const button : {leftButton.Get(), rightButton.Get()}) button->SetInteractable(true);
      for (const Ref<Preview>& preview : previews_) preview->Run();
    });
  }
  void Choose(int kind, Node& effect) {
    if (!std::exchange(canClick_, false)) return;
    effect.SetActive(true);
    SlotSound::Instance().StopSound("th10029_freegame_select");
    Play("freegame_click");
    for (const Ref<Preview>& preview : previews_) preview->Stop();
    if (const auto view = UIKit::GetPanel<UITheme_10029>()) view->chosen = kind;
    StartRoutine(Begin(kind));
  }
  // Starts the free games with the number of spins that was offered. The machine shows them while the dialog fades.
  Task<> Begin(int kind) {
    constexpr float kShowTime = 0.5F, kFadeTime = 0.5F;
    co_await SendChoice(E_FEATURE_GAME::FeatureFreeGame, kind);
    Slot2::TFreeGame& free = GetModel<ISlotGameModel>()->FreeGame.ensure();
    free.freeSpins = kind == GemsGame ? *offer_->gemFgSpinTimes : *offer_->norFgSpinTimes;
    free.triggerFreeSpins = free.totalFreeSpins = *free.freeSpins;
    free.bet = *offer_->bet;
    After(kShowTime, [this] {
      GoOn();
      FadeTo(*node, 0, kFadeTime)->OnComplete([this] { CloseSelf(); });
    });
  }
};

// Opens the dialog again if something else has closed it before the player has chosen.
class Choice_10029 : public MachineState {
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext) override {
    while (SlotModel().HasPickGame) co_await RunDialog<UIPickDialog_10029>();
    View().ContinueTurn(false);
  }
};

}  // namespace

MachineState* AddChoice(Node& on) { return on.Add<Choice_10029>(); }

}  // namespace Theme10029
