#include "slot/machine/machine_view.h"

#include "api/machine_events.h"
#include "api/social.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/task.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/machine/celebration.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/reel_taps.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/ui_pay_table.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;

MachineView& MachineState::View() const { return *node->GetAbove<MachineView>(); }
ISlotGameModel& MachineState::SlotModel() const { return *GetModel<ISlotGameModel>(); }
float MachineState::Pause(const std::string& key) { return (*AbstractSlotLocalCfg::instance)[key]; }

// --- STOP ---

static bool isQuickStop = false;

Task<> MachineState::SkippableWait(float seconds) {
  constexpr float kListenTime = 0.1F, kMinWait = 0.01F;
  const double end = Time::Now() + seconds;
  for (float left = seconds; left > kMinWait && !isQuickStop; left = float(end - Time::Now()))
    co_await DelayManager::WaitTimeAsync(std::min(left, kListenTime));
}
bool MachineState::IsStepSkipped() { return isQuickStop; }
void MachineState::SkipStep() { isQuickStop = true; }
void MachineState::ResetSkip() { isQuickStop = false; }

void MachineView::Stop() {
  MachineState* const state = Current();
  const auto turns = [](const Ref<SlotGame>& board) { return board->InSpin; };
  if (!state || state->AllowsQuickStop())
    for (const Ref<SlotGame>& board : boards_ | std::views::filter(turns)) board->QuickStop();
  if (state) state->OnStopPressed();
}

E_FEATURE_GAME NextState(E_FEATURE_GAME from, const std::vector<int>& open, bool hasFreeBegun) {
  const bool isFreeFirst =
      from == FeatureMainGame && hasFreeBegun && std::ranges::count(open, int(FeatureFreeGame)) != 0;
  for (const int game : open | std::views::reverse) {
    if (game == int(FeaturePickGame) && (from == FeatureMainGame || from == FeatureBonusGame)) return FeaturePickGame;
    if (game == int(FeatureBonusGame) && from != FeatureBonusGame && !isFreeFirst) return FeatureBonusGame;
    if (game == int(FeatureFreeGame) && from != FeatureFreeGame) return FeatureFreeGame;
  }
  return FeatureNone;
}

void MachineView::OnInit() {
  boards_ = MakeBoards();
  ShowBoard(0);
  if (Node* const reels = node->FindDeep("spinButtonMask")) {
    TapToSpin(*reels);
    reels->Add<ReelTaps>();
  }
}

void MachineView::LightReel(int reel, int rule, bool isOn) {
  if (isOn)
    LightOf(rule).Show(Board(), reel);
  else
    LightOf(rule).Hide();
}

void MachineView::TapToSpin(Node& mask) {
  mask.GetOrAdd<Button>()->Click([this] { SendCommand<OnNotifyBottomSpinClickCommand>(state_ == FeatureNone, false); });
}

// --- Events of the slot ---

void MachineView::OnListenEvent() {
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    MachineState::ResetSkip();
    StartRoutine(RunStep(Follow(event)));
  });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) { Board().CancelSpin(); });
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { OnBoardShown(shown_); });
  Listen<SpinEndEvent>([this](const SpinEndEvent& event) {
    // Ignores a refused spin. Otherwise a free spin's win would be counted again.
    if (event.Slot != &Board() || (!event.IsReEnter && !GetModel<ISlotGameModel>()->SpinResult)) return;
    MachineState* const state = state_ == FeatureNone ? nullptr : StateOf(state_);
    if (!state) return;
    now_.isReEnter = event.IsReEnter;
    areLinesHeld_ = true;
    Board().SplashChangeState(SplashType::LineBefore, true);
    StartRoutine(RunStep(state->SpinEnd(now_)));
  });
  Listen<BottomStopEvent>([this](const BottomStopEvent&) { Stop(); });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    if (!slot->HasFreeGame && !slot->HasBonusGame && !slot->HasPickGame &&
        !GetSystem<ISocialSystem>()->HasSocialPlaying())
      Welcome();
  });
  Listen<OpenTableRuleEvent>([this](const OpenTableRuleEvent&) {
    const std::string number = node->name.substr(node->name.find('_'));  // the machine's number, such as "_10058"
    UIKit::OpenPanel<UIPayTable>(UILevel::PopUI, {}, {}, "UIPayTable" + number);
  });
  ListenToReels();
}

Task<> MachineView::ShowEffectFor(Node& effect, float seconds) {
  const Ref<Node> shown = &effect;
  FadeIn(*shown);
  // Animates the figures in the effect.
  for (Skeleton* const figure : shown->GetAllBelow<Skeleton>())
    if (figure->resting.empty() && figure->Set(0, "appear", false)) figure->Queue(0, "win", true);
  co_await MachineState::SkippableWait(seconds);
  FadeOut(*shown);
}

std::string MachineView::SoundOf(const std::string& name) const {
  return "th" + node->name.substr(node->name.find('_') + 1) + "_" + name;
}

void MachineView::PreviewEffect() { StartRoutine(Show(award, "preview")); }
Task<> MachineView::BigWinEffect() { return Show(bigWin, "bigPrize"); }

Task<> MachineView::Show(const WinEffect& winEffect, const char* effect) {
  const Ref<Node> shown = node->FindDeep(effect);
  if (winEffect.seconds == 0 || !shown) co_return;
  if (winEffect.mutesMusic) SlotSound::Instance().DealMusic_MuteLoopMusic();
  const double start = Time::RealNow();
  // A dialog that is still closing would cover the effect. So the effect begins later, but doesn't end later.
  if (!winEffect.displayDelay) co_await AfterPreviousDialog();
  if (!shown) co_return;
  for (const std::string& sound : winEffect.sounds) SlotSound::Instance().PlaySound(SoundOf(sound));
  if (winEffect.shakeTime > 0) ShakePosition(*node, winEffect.shakeTime, {10, 10, 0});
  const auto passed = float(Time::RealNow() - start);
  Task<> seen = ShowEffectFor(*shown, std::max(winEffect.seconds - passed, 0.F));
  if (!winEffect.displayDelay) co_return co_await seen;
  std::move(seen).Detach();
  co_await DelayManager::WaitTimeAsync(*winEffect.displayDelay);
}

void MachineView::ListenToReels() {
  Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
    MachineState::ResetSkip();
    if (MachineState* const state = Current(); state && event.Slot == &Board()) state->SpinStart();
  });
  Listen<ReelsRestEvent>([](const ReelsRestEvent&) { MachineState::ResetSkip(); });
  const auto onReel = [this]<class Event>(bool isQuickStop) {
    Listen<Event>([this, isQuickStop](const Event& event) {
      if (event.Slot != &Board()) return;
      wasQuickStopped_ = isQuickStop;
      if (MachineState* const state = Current()) state->ReelLands(event.ActiveReel, isQuickStop);
    });
  };
  onReel.operator()<ReelFallBottomEvent>(false);
  onReel.operator()<ReelFastFallBottomEvent>(true);
}

Task<> MachineView::Follow(RspNotifyCommonSpinEvent event) {
  now_ = {.isReEnter = event.IsReEnter, .turn = event.TurnState, .from = std::exchange(state_, event.State)};
  if (state_ == FeatureNone) {
    if (Board().InSpin && !event.isChangeNext) Board().CancelSpin();  // the reply has no result for the reels
    // True if a feature was played. Its win is celebrated now, even after re-entry.
    const bool hasPlayed = now_.from > FeatureMainGame;
    // Shows the base game and its bottom bar at once, while a transition still covers the screen.
    if (!isLeftAfterFeature) {
      if (shown_ != 0) ShowBoard(0);
      if (hasPlayed || SpinWin::OfTurn().HasDisplay()) UpdateBottomBar(BettingDisplayStatus::Normal, FeatureMainGame);
    }
    co_return co_await EndTurn(event.IsReEnter && !hasPlayed);
  }
  MachineState* const state = StateOf(state_);
  const bool isFaulty =
      needsBonusJackpots && GetSystem<ISlotGameSystem>()->CheckExistErrorFeature(state_, false, nullptr);
  if (!state || isFaulty) co_return co_await Skip(state_, event.IsReEnter);
  if (!event.isChangeNext && !event.IsReEnter && state->HasPreview()) PreviewEffect();
  co_await (event.isChangeNext ? state->Enter(now_) : state->Result(now_));
}

// --- Steps ---

// Waits for a step of the turn. The next spin can only begin when all steps have ended.
Task<> MachineView::RunStep(Task<> step) {
  if (runningSteps_++ == 0) Board().SplashChangeState(SplashType::LineAfter, true);
  const int wentOn = goOnCalls_;
  const StepContext told = now_;
  const E_FEATURE_GAME state = state_;
  std::string failure;
  try {
    co_await step;
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) {
    LogError("A step of the machine failed: " + failure);
    if (Board().InSpin)
      Board().CancelSpin();  // the turn goes on when the cancelled spin has ended
    else if (wentOn == goOnCalls_ && state != FeatureNone)
      co_await Skip(state, told.isReEnter);
  }
  EndStep();
}

void MachineView::EndStep() {
  if (--runningSteps_ > 0) return;
  MachineState::ResetSkip();
  ShowLines();
  Board().SplashChangeState(SplashType::LineAfter, false);
}

// Skips a feature that the machine can't show. The server still pays its win.
Task<> MachineView::Skip(E_FEATURE_GAME feature, bool isReEnter) {
  const auto& free = GetModel<ISlotGameModel>()->FreeGame;
  // While free spins are left, only this spin is skipped. The bottom bar starts the next one.
  if (feature == FeatureFreeGame && free && free->freeSpins > 0 && StateOf(feature)) co_return;
  if (feature != FeatureMainGame) {
    LogError("The machine passes over feature " + std::to_string(int(feature)));
    co_await Collected(feature);
  }
  TurnTotal::AddRemaining();
  ContinueTurn(isReEnter);
}

void MachineView::ShowLines() {
  if (std::exchange(areLinesHeld_, false)) Board().SplashChangeState(SplashType::LineBefore, false);
}

void MachineView::ShowBoard(int board) {
  if (shown_ >= 0 && shown_ != board) {
    Board().ReleaseSplash();
    Board().ControlHide(true);
    areLinesHeld_ = false;
  }
  const bool isOther = std::exchange(shown_, board) != board;
  SlotGame::instance = &Board();
  Board().ControlShow(isOther);
  if (runningSteps_ > 0) Board().SplashChangeState(SplashType::LineAfter, true);
  OnBoardShown(board);
  GetArchitecture().SendEvent(BoardShownEvent{.Board = board});
}

void MachineView::ShowBaseGame() {
  ShowBoard(0);
  UpdateBottomBar(BettingDisplayStatus::Normal, FeatureMainGame);
}

void MachineView::ContinueTurn(bool isReEnter) {
  ++goOnCalls_;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult) return;
  const auto& free = slot->FreeGame;
  const bool hasBegun = free && *free->freeSpins != *free->totalFreeSpins;
  const E_FEATURE_GAME next = NextState(state_, slot->SpinResult->featureList, hasBegun);
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  slot->SpinResult->curFeature = int(next);
  system->LocalCurStatus(next);
  const TURN_SPIN_STATUS turn = next == FeatureNone ? TURN_SPIN_STATUS::Start
                                                    : system->GetCurTurnStatus(int(next), slot->SpinResult->featureList,
                                                                               slot->SpinResult->finishedFeatures);
  GetArchitecture().SendEvent(
      RspNotifyCommonSpinEvent{.State = next, .IsReEnter = isReEnter, .TurnState = turn, .isChangeNext = true});
}

void MachineView::UpdateBottomBar(BettingDisplayStatus status, E_FEATURE_GAME state) {
  GetArchitecture().SendEvent(BottomSpinResultEvent{
      .State = int(status), .SlotBetCfg = GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(state)});
}

Task<> MachineView::EndTurn(bool isReEnter) {
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  if (!isReEnter && GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    co_await DelayManager::WaitTimeAsync(pauseAfterFreeGames);
  const SpinWin win = SpinWin::OfTurn();
  co_await Celebrate(*this, win, Display::AtTurnsEnd);
  UpdateBottomBar(BettingDisplayStatus::Empty, FeatureNone);
  SlotSound::Instance().EndMusic();
  if (!win.HasDisplay()) system->HandleUserCoin(true);
  system->HandleClearCoinModel(isReEnter);
  SendCommand<SpinGuideCommand>(isReEnter);
}

// --- The light of a reel ---

void ReelLight::Show(SlotGame& board, int reel) {
  constexpr float kRimWidth = 12;
  if (light_) return;
  light_ = look_.Make(board.node);
  const Rect seen = board.VisibleArea(reel);
  light_->SetLocalPosition(seen.Center());
  light_->SetSize(Vec2{seen.width, seen.height} + Vec2{kRimWidth, kRimWidth});
}
bool ReelLight::Hide() {
  if (!light_) return false;
  light_->DestroyLater();
  light_ = nullptr;
  return true;
}
