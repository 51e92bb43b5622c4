#include "slot/machine/feature_dialog.h"

#include "api/slot.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "engine/ui/screen.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

namespace {

double coveredUntil = 0;
Ref<AbstractView> covering;  // the transition that has covered the screen, until it has left

struct UIFeatureDialogData : UIPanelData {
  FeatureDialog dialog;
};

class UIFeatureDialog : public MachineDialog {
  Element<Button> ButtonCollect{*this, "ButtonCollect"};
  FeatureDialog dialog_;
  DialogPace pace_;
  bool isOver_ = false;

  void OnListenButton() override {
    ButtonCollect->Click([this] {
      FinishCount([this] {
        if (isOver_) return;
        if (!dialog_.buttonSound.empty()) SlotSound::Instance().PlaySound(dialog_.buttonSound);
        Leave();
      });
    });
  }
  void OnOpen() override {
    dialog_ = Data<UIFeatureDialogData>()->dialog;
    const DialogTimes& times = AbstractSlotLocalCfg::instance->dialogTimes;
    pace_ = dialog_.kind == FeatureDialog::Collect ? times.collect : times.start;
    pace_.inputDelay = dialog_.inputDelay.value_or(pace_.inputDelay),
    pace_.exitTime = dialog_.exitTime.value_or(pace_.exitTime);
    if (dialog_.continueDelay) pace_.continueDelay = dialog_.continueDelay;
    if (dialog_.buttonSound.empty()) dialog_.buttonSound = SlotSound::Instance().Own("click");
    if (!dialog_.buttonSound.empty()) KeepOwnSound(*ButtonCollect->node);
    const auto kind = dialog_.kind;
    if (dialog_.look == 0) dialog_.look = kind;
    root->SetInteger("IntState", dialog_.look);
    ShowPart("Start", kind == FeatureDialog::Start);
    ShowPart("More", kind == FeatureDialog::More);
    ShowPart("Collect", kind == FeatureDialog::Collect);
    ShowPart("Awarded", kind != FeatureDialog::Collect);
    ButtonCollect->Show(dialog_.hasButton && pace_.inputDelay <= 0);
    if (dialog_.hasButton && pace_.inputDelay > 0) After(pace_.inputDelay, [this] { ButtonCollect->Show(true); });
    ButtonCollect->SetCaption(kind == FeatureDialog::Collect ? "COLLECT"
                              : kind == FeatureDialog::Start ? "START"
                                                             : "OK");
    TellGame();
    WriteSpins();
    // Adds the new spins to the number in the bottom bar.
    if (kind == FeatureDialog::More) SendCommand<UpdateBottomFreeGameTimeCommand>();
    if (kind == FeatureDialog::Collect) TellWin();
    if (dialog_.fill) dialog_.fill(*node);
    if (!dialog_.hasButton) MoveDown();
    if (dialog_.autoCloseDelay > 0) After(dialog_.autoCloseDelay, [this] { Leave(); });
  }

  // Moves the texts down, to where the button would be.
  void MoveDown() {
    constexpr float kOffset = 80;
    for (const char* const part : {"Awarded", "Prize", "Caption", "Meter", "TextTotalWin"})
      if (Node* const told = node->FindDeep(part)) told->anchoredPosition.y -= kOffset;
  }
  Text* TextOf(std::string_view name) const {
    const Node* const part = node->FindDeep(name);
    return part ? part->Get<Text>() : nullptr;
  }
  void ShowPart(std::string_view name, bool shown) {
    if (Node* const part = node->FindDeep(name)) part->SetActive(shown);
  }
  void TellGame() {
    for (const char* const name : {"Game", "FreeGames"})
      if (Text* const game = TextOf(name); game && !dialog_.game.empty()) game->SetText(dialog_.game);
    for (const char* const name : {"Picture", "Prize"})
      if (Node* const picture = node->FindDeep(name); picture && !dialog_.picture.empty())
        picture->Get<Image>()->sprite = Resources::Load<Sprite>(dialog_.picture);
  }
  void TellWin() {
    Text *const caption = TextOf("Caption"), *const total = TextOf("TextTotalWin");
    const bool isAll = dialog_.win == GetModel<ISlotGameModel>()->GetTotalWin() + TurnTotal::Outstanding();
    const Text* const game = TextOf("Game");
    const std::string name = game ? game->GetText() : dialog_.game;
    if (caption && !isAll) caption->SetText((name.empty() ? "BONUS" : name) + " WIN");
    if (Text* const title = TextOf("CollectTitle"); title && dialog_.win == 0) title->SetText("NEXT TIME!");
    if (total) CountUp(total, dialog_.win);
  }
  void WriteSpins() {
    if (Text* const count = TextOf("TextFreeTimes")) count->SetText(std::to_string(dialog_.spins));
    Text* const games = TextOf("FreeGames");
    if (!games || dialog_.spins < 1) return;
    std::string name = games->GetText();  // the layout has the plural, such as "FREE GAMES"
    if (dialog_.spins == 1 && name.ends_with('S')) name.pop_back();
    if (dialog_.isSuper && !name.starts_with("SUPER")) name = "SUPER " + name;
    games->SetText(name);
  }

  void Leave() {
    if (!std::exchange(isOver_, true)) StartRoutine(PayAndLeave());
  }
  Task<> PayAndLeave() {
    if (dialog_.pays) co_await dialog_.pays();
    std::function<Task<>()> before;
    if (dialog_.boardTransition) before = [behind = *dialog_.boardTransition] { return Cover(behind); };
    MachineDialog::Leave(pace_, dialog_.look, std::move(before));
  }
};

struct UICurtainData : UIPanelData {
  Transition transition;
  std::shared_ptr<Promised<bool>> covered;
};

class UICurtain : public AbstractView {
  void OnOpen() override {
    const auto data = Data<UICurtainData>();
    const Transition& transition = data->transition;
    coveredUntil = Time::RealNow() + transition.coverTime + transition.exitTime;
    const auto sound = [name = transition.sound.value_or("common_quest_transition")] {
      if (!name.empty()) SlotSound::Instance().PlaySound(name);
    };
    transition.heard > 0 ? void(After(transition.heard, sound)) : sound();
    if (transition.fill) transition.fill(*node);
    if (Node* const wave = node->Find("Wave")) {
      wave->scale.x *= Wider(), wave->scale.y *= Wider();
      wave->anchoredPosition = {-Way(), 0};
      AnchorMoveTo(*wave, {0, 0}, transition.coverTime)->SetEase(Ease::OutQuad);
    }
    After(transition.coverTime, [this, data] {
      covering = this;
      data->covered->Set(true);
      if (covering) Leave(data->transition.exitTime);
    });
  }

  // Frees the screen. While the server pays, the old board would show again, so this waits for the payment, but not
  // forever: the server may refuse it.
  void Leave(float seconds) {
    constexpr float kPause = 0.1F;
    coveredUntil = Time::RealNow() + seconds;
    if (IsServerPaying() && --pauses_ > 0) {
      coveredUntil += kPause;
      return void(After(kPause, [this, seconds] { Leave(seconds); }));
    }
    // Without time to leave, the effect fades out.
    Node* const wave = seconds > 0 ? node->Find("Wave") : nullptr;
    if (wave) AnchorMoveTo(*wave, {Way(), 0}, seconds)->SetEase(Ease::InQuad);
    After(seconds, EndTransition);
  }

  int pauses_ = 150;                          // 15 seconds
  static constexpr float kDrawnWidth = 1200;  // the width for which the moving picture "Wave" is drawn
  static float Wider() { return std::max(1.F, ScreenSize().x / PixelsPerUnit() / kDrawnWidth); }
  static float Way() { return kDrawnWidth * Wider(); }
};

}  // namespace

// Plays a transition, and ends when the screen is covered. Waits for a running transition first.
Task<> Cover(Transition transition) {
  constexpr float kExitTime = 0.1F;
  if (!IsScreenFree()) co_await AfterTransition(), co_await DelayManager::WaitTimeAsync(kExitTime);
  UICurtainData data;
  data.transition = transition;
  // The promise also ends when the player leaves the machine.
  data.covered = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  const auto covered = data.covered;
  UIKit::OpenPanel<UICurtain>(transition.level, std::move(data), {}, transition.effect);
  co_await *covered;
  MachineState::ResetSkip();  // an earlier press of STOP doesn't count for what follows
}

Task<> ShowDialog(FeatureDialog dialog) {
  const std::string panel = dialog.panel;
  return RunDialog<UIFeatureDialog>(UIFeatureDialogData{.dialog = std::move(dialog)}, panel);
}

bool IsScreenFree() { return coveredUntil <= Time::RealNow(); }
Task<> AfterTransition() {
  constexpr float kMinWait = 0.02F;
  while (!IsScreenFree())
    co_await DelayManager::WaitTimeAsync(std::max(kMinWait, float(coveredUntil - Time::RealNow())));
}
void EndTransition() {
  if (!covering) return;
  coveredUntil = Time::RealNow();
  std::exchange(covering, nullptr)->CloseSelf();
}
