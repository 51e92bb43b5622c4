// The wheel, which wins the jackpot or free games. A jeep symbol after two mangos starts the wheel.

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "protocol/Theme1035.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10035/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10035 {

namespace {

class JeepWheel : public MachineState {
  Element<Node> panel{*this, "Wheel"}, root{*this, "WheelRoot"}, face{*this, "Face"}, shine{*this, "Shine"};
  Element<Button> buttonSpin{*this, "ButtonWheel"};
  Elements<Text> amounts{*this, "WheelJackpot{}", 2};
  Element<Text> jackpot{*this, "textJp0"};

  UITheme_10035& Theme() const { return static_cast<UITheme_10035&>(View()); }
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  Task<> Turn(int sector, bool isReEnter);
  Task<> TellJackpot(msg::Sub<Slot2::TJpWin> won);
  void OnFrame() override {  // copies the jackpot's amount from the jackpot bar to the wheel
    if (!panel->ActiveSelf()) return;
    for (Element<Text>& amount : amounts) amount->SetText(jackpot->GetText());
  }
};

Task<> JeepWheel::Enter(StepContext now) {
  constexpr float kExitTime = 0.583F;
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::TheLionBonusGame>(game);
  constexpr int kPlainSector = 2;  // a sector without a jackpot, if the server names none
  const int sector = own->wheel.empty() || own->wheel.front() == 0 ? kPlainSector : int(own->wheel.front());
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  const auto won = IsJackpot(sector) ? JackpotWins(game->jpWin).Next(0) : msg::Sub<Slot2::TJpWin>();
  if (!won || !IsCollected(won->jpId)) {  // skips a jackpot that the player has collected before a re-entry
    co_await Turn(sector, now.isReEnter);
    if (won) {
      co_await TellJackpot(won);
      TurnTotal::AddPart(won->jpWin);
    }
    ScaleTo(*root, 0.01F, kExitTime);
    co_await WaitTimeAsync(kExitTime);
    FadeOut(*panel);
  }
  TurnTotal::AddRemaining();
  co_await Collected(FeatureBonusGame);
  View().ContinueTurn(now.isReEnter);
}

Task<> JeepWheel::Turn(int sector, bool isReEnter) {
  constexpr float kEntryTime = 1.1F, kTurnTime = 8.7F, kShowTime = 2;
  constexpr int kMinOvershoot = 6, kMaxOvershoot = 20;
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  if (isReEnter) SlotSound::Instance().PlayCommonBell();
  Play("wheel_pop");
  SlotSound::Instance().DealMusic_EnterBonusGame("th10035_wheel_bgm");
  face->rotation = {};
  shine->SetActive(false);
  buttonSpin->Show(false);
  FadeIn(*panel);
  root->scale = {0.01F, 0.01F, 1};
  ScaleTo(*root, 1, kEntryTime / 2)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kEntryTime);
  buttonSpin->Show(true);
  co_await AwaitTap({buttonSpin.Get()}, "th10035_wheel_click");
  buttonSpin->Show(false);
  Play("wheel_spin");
  const auto beyond = float(Random::Int(kMinOvershoot, kMaxOvershoot + 1));
  co_await SpinWheelTo(*face, AngleOf(kSectors, sector) + beyond, {.seconds = kTurnTime, .turns = 10});
  co_await SettleWheel(*face, beyond);
  SlotSound::Instance().StopAllLoopMusic();
  SlotSound::Instance().StopSound("th10035_wheel_spin");
  Play("wheel_stop");
  shine->SetActive(true);
  co_await WaitTimeAsync(kShowTime);
}

// The jackpot's sound starts a moment after its dialog.
Task<> JeepWheel::TellJackpot(msg::Sub<Slot2::TJpWin> won) {
  constexpr float kSoundTime = 0.3F;
  co_await WhenUncovered();
  ::After(*this, kSoundTime, [] { Play("jackpot_win"); });
  co_await ShowJackpot(std::move(won), {.sound = kSilent});
  SlotSound::Instance().StopSound("th10035_jackpot_win");
}

}  // namespace

MachineState* AddWheel(Node& on) { return on.Add<JeepWheel>(); }

}  // namespace Theme10035
