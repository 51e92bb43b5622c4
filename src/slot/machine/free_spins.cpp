#include "slot/machine/free_spins.h"

#include "api/free_games.h"
#include "engine/frame.h"
#include "framework/audio_kit.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

void FreeSpins::ShowSpinsLeft() {
  if (const auto& free = SlotModel().FreeGame)
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
}

FeatureDialog FreeSpins::DialogOf(FeatureDialog::Kind kind) {
  FeatureDialog dialog{.panel = presentation.dialog, .kind = kind, .fill = presentation.fill};
  if (const std::string own = kind == FeatureDialog::More      ? presentation.moreDialog
                              : kind == FeatureDialog::Collect ? presentation.endDialog
                                                               : "";
      !own.empty())
    dialog.panel = own, dialog.fill = nullptr;
  if (!presentation.buttonSound.empty()) dialog.buttonSound = View().SoundOf(presentation.buttonSound);
  if (kind == FeatureDialog::More)
    dialog.hasButton = presentation.pressMore, dialog.autoCloseDelay = presentation.moreDialogTime;
  else
    dialog.inputDelay = presentation.inputDelay;
  if (kind == FeatureDialog::Collect && presentation.paysAtPress)
    dialog.pays = [] { return Collected(FeatureFreeGame); };
  if (kind == FeatureDialog::Start) {
    dialog.spins = SlotModel().FreeGame->totalFreeSpins;
    dialog.isSuper = SlotModel().FreeGame->avgBet;
    dialog.pays = [this]() -> Task<> {
      hasOpened_.Set(true);
      co_return;
    };
  }
  if (kind == FeatureDialog::Collect) dialog.win = SlotModel().GetTotalWin() + TurnTotal::Outstanding();
  if (kind != FeatureDialog::More) dialog.boardTransition = presentation.boardTransition;
  if (kind == FeatureDialog::Collect && presentation.back) dialog.boardTransition = presentation.back;
  return dialog;
}

// Waits until the next dialog can open, and then plays the dialog's sounds.
static Task<> Play(const MachineView& machine, std::vector<std::string> sounds) {
  co_await AfterPreviousDialog();
  co_await WhenUncovered();
  for (const std::string& sound : sounds) SlotSound::Instance().PlaySound(machine.SoundOf(sound));
}

// Plays the free games' music, or unmutes it after a bonus.
void FreeSpins::PlayMusic() const {
  if (Music().empty()) return;
  const std::string music = View().SoundOf(Music());
  SlotSound& sound = SlotSound::Instance();
  AudioKit::MusicName() == music ? sound.DealMusic_OutMuteLoopMusic() : sound.DealMusic_PlayFreeSpinLoopMusic(music);
}

Task<> FreeSpins::Open(StepContext) {
  co_await AfterTransition();  // a transition may still cover the screen
  SlotSound::Instance().StopAllLoopMusic();
  co_await Play(View(), presentation.begin);
  co_await ShowDialog(DialogOf(FeatureDialog::Start));
}

Task<> FreeSpins::More(int spins) {
  if (View().Board().GetResultCount(SymbolType::Scatter) > 0)
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  co_await ShowMoreSpins(spins);
}
Task<> FreeSpins::ShowMoreSpins(int spins) {
  co_await Play(View(), presentation.more.empty() ? presentation.begin : presentation.more);
  FeatureDialog dialog = DialogOf(FeatureDialog::More);
  dialog.spins = spins;
  co_await ShowDialog(std::move(dialog));
  isMoreTold_.Set(true);
}

Task<> FreeSpins::Close(StepContext) {
  SlotSound::Instance().StopAllLoopMusic();
  co_await Play(View(), presentation.end);
  co_await ShowDialog(DialogOf(FeatureDialog::Collect));
}

msg::Sub<Slot2::TWheelInfo> FreeSpins::FirstReels() {
  if (const SlotGame& board = View().BoardAt(BoardNumber()); presentation.ownReels)
    return PlainRows(board, board.RowCount - board.ClosedRows);
  return SlotModel().MainGame ? SlotModel().MainGame->wheel : msg::Sub<Slot2::TWheelInfo>();
}

Task<> FreeSpins::Enter(StepContext now) {
  const bool begins = now.turn == TURN_SPIN_STATUS::Start;
  // True after re-entry, but not if the free games continue after a bonus.
  const bool isResumed = now.isReEnter && now.from != FeatureBonusGame;
  if (begins) {
    // Shows the base game again if a bonus was played before the free games.
    if (now.from == FeatureBonusGame && View().Shown() != 0) View().ShowBoard(0);
    co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
    const bool reopens = presentation.reopensOnReturn && !(presentation.opensOnce && hasOpened_.Get());
    if (isResumed && (reopens ? presentation.bell != Bell::Never : presentation.bell == Bell::Always))
      SlotSound::Instance().PlayCommonBell();
    if (!isResumed || reopens) co_await Open(now);
    View().ShowBoard(BoardNumber());
    ShowReels(View().Board(), FirstReels());
  }
  View().ShowBoard(BoardNumber());
  const float musicDelay = begins                         ? presentation.musicDelay
                           : now.from == FeatureBonusGame ? presentation.musicDelayAfterBonus
                                                          : 0;
  if (musicDelay > 0)
    ::After(*this, musicDelay, [this] { PlayMusic(); });
  else
    PlayMusic();
  ShowSpinsLeft();
  View().UpdateBottomBar(presentation.barStatus, FeatureFreeGame);
  if (begins) {
    if (presentation.startDelay > 0) co_await WaitTimeAsync(presentation.startDelay);
  } else if (now.from == FeatureBonusGame) {
    if (now.turn == TURN_SPIN_STATUS::Finish)
      co_await End(now);
    else
      co_await CelebrateBonus();
  } else if (now.isReEnter) {
    if (presentation.bell == Bell::Always) StartRoutine(Ring());
    // shows the number of the current free spin in the bottom bar
    if (const auto& free = SlotModel().FreeGame)
      GetArchitecture().SendEvent(
          PreUpDateFreeEvent{.remain = free->totalFreeSpins - free->freeSpins, .total = free->totalFreeSpins});
    LandAll(now);
  }
}

Task<> FreeSpins::Ring() {
  co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
  SlotSound::Instance().PlayCommonBell(false);
}

std::int64_t FreeSpins::WinWithBonus() {
  return SlotModel().FeatureBaseWin(FeatureFreeGame) + SlotModel().FeatureBaseWin(FeatureBonusGame);
}
Task<> FreeSpins::CelebrateBonus() {
  constexpr float kPause = 1;
  co_await WaitTimeAsync(kPause);
  co_await Celebrate(View(), SpinWin::Of(WinWithBonus()));
}
void FreeSpins::LandAll(StepContext now) { Land(SlotModel().FreeGame, now); }

Task<> FreeSpins::Result(StepContext now) {
  LandAll(now);
  co_return;
}

std::vector<msg::Sub<Slot2::TJpWin>> FreeSpins::MissedJackpots() {
  return SlotModel().FreeGame ? NotCollected(SlotModel().FreeGame->jpWin) : std::vector<msg::Sub<Slot2::TJpWin>>();
}

// Jackpots that the player hasn't seen are first subtracted from the turn's total. Then each one is shown, and added
// again.
Task<> FreeSpins::ShowUnseenJackpots() {
  const auto missed = MissedJackpots();
  for (const auto& jackpot : missed) TurnTotal::Withhold(jackpot->jpWin);
  for (const auto& jackpot : missed) co_await ShowUnseenJackpot(jackpot);
}
Task<> FreeSpins::ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> jackpot) {
  co_await ShowJackpot(jackpot);
  TurnTotal::AddPart(jackpot->jpWin);
}

Task<> FreeSpins::SpinEnd(StepContext now) {
  if (now.isReEnter) co_await ShowUnseenJackpots();
  co_await BeforeWin(now);
  View().ShowLines();
  ShowSpinsLeft();
  const auto free = SlotModel().FreeGame;
  const int added = free && !isMoreTold_.Get() ? int(*free->triggerFreeSpins) : 0;
  GetArchitecture().SendEvent(
      BottomSpinEndEvent{.State = int(presentation.barStatus), .CanUpdateFreeGameTime = added < 1});
  co_await ShowWin(now);
  co_await Lines(now);
  // A bonus that a free spin has won comes next. But if `featureList` ends with the free games, they go on first.
  const auto& spin = SlotModel().SpinResult;
  const bool isFreeNext = spin && !spin->featureList.empty() && spin->featureList.back() == int(FeatureFreeGame);
  const bool isBonusNext = SlotModel().HasBonusGame && !isFreeNext;
  // After re-entry, a bonus shows its boards at once, and then waits for the pop-ups itself.
  if (now.isReEnter && (added > 0 || !isBonusNext)) co_await SlotGame::AfterEntryPopUps();
  co_await AfterLines(now);
  ResetSkip();  // an earlier press of STOP doesn't count for what follows
  if (added > 0) {
    View().Board().HideShowServerLine();
    co_await More(added);
    isMoreTold_.Set(true);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    if (AudioKit::MusicName().empty()) PlayMusic();  // the bell may have ended the music
  }
  if (isBonusNext) {
    View().Board().HideShowServerLine();
    co_await ShowFeature(now);
    View().ContinueTurn(now.isReEnter);
  } else if (!free || free->freeSpins < 1) {
    co_await End(now);
  }
}

Task<> FreeSpins::End(StepContext now) {
  View().Board().HideShowServerLine();
  co_await Close(now);
  if (!presentation.paysAtPress) co_await Collected(FeatureFreeGame);
  ShowSpinsLeft();
  View().ContinueTurn(now.isReEnter);
}
