#include "slot/machine/free_spins.h"

#include "api/free_games.h"
#include "engine/frame.h"
#include "framework/audio_kit.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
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

void FreeSpins::TellSpins() {
  if (const auto& free = Slot().FreeGame)
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
}

FeatureDialog FreeSpins::DialogOf(FeatureDialog::Kind kind) {
  FeatureDialog dialog{.panel = usual.dialog, .kind = kind, .fill = usual.fill};
  if (const std::string own = kind == FeatureDialog::More      ? usual.moreDialog
                              : kind == FeatureDialog::Collect ? usual.endDialog
                                                               : "";
      !own.empty())
    dialog.panel = own, dialog.fill = nullptr;
  if (!usual.press.empty()) dialog.press = View().SoundOf(usual.press);
  if (kind == FeatureDialog::More)
    dialog.hasButton = usual.pressMore, dialog.passes = usual.moreStands;
  else
    dialog.deaf = usual.deaf;
  if (kind == FeatureDialog::Collect && usual.paysAtPress) dialog.pays = [] { return Collected(FeatureFreeGame); };
  if (kind == FeatureDialog::Start) {
    dialog.spins = Slot().FreeGame->totalFreeSpins;
    dialog.isSuper = Slot().FreeGame->avgBet;
  }
  if (kind == FeatureDialog::Collect) dialog.win = Slot().GetTotalWin() + TurnTotal::Outstanding();
  if (kind != FeatureDialog::More) dialog.behind = usual.behind;
  if (kind == FeatureDialog::Collect && usual.back) dialog.behind = usual.back;
  return dialog;
}

// Plays sounds together with the next dialog, which waits until the last one has closed and no panel covers the game.
static Task<> Play(const MachineView& machine, std::vector<std::string> sounds) {
  co_await LastHasGone();
  co_await OnceHeIsBack();
  for (const std::string& sound : sounds) SlotSound::Instance().PlaySound(machine.SoundOf(sound));
}

// Plays the free games' music, or unmutes it if a bonus has left it on.
void FreeSpins::PlayMusic() const {
  if (Music().empty()) return;
  const std::string music = View().SoundOf(Music());
  SlotSound& sound = SlotSound::Instance();
  AudioKit::MusicName() == music ? sound.DealMusic_OutMuteLoopMusic() : sound.DealMusic_PlayFreeSpinLoopMusic(music);
}

Task<> FreeSpins::Open(Moment) {
  co_await ScreenIsFree();  // a bonus may just have ended
  SlotSound::Instance().StopAllLoopMusic();
  co_await Play(View(), usual.begin);
  co_await ShowDialog(DialogOf(FeatureDialog::Start));
}

Task<> FreeSpins::More(int spins) {
  if (View().Board().GetResultCount(SymbolType::Scatter) > 0)
    co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  co_await TellMore(spins);
}
Task<> FreeSpins::TellMore(int spins) {
  co_await Play(View(), usual.more.empty() ? usual.begin : usual.more);
  FeatureDialog dialog = DialogOf(FeatureDialog::More);
  dialog.spins = spins;
  co_await ShowDialog(std::move(dialog));
  isMoreTold_.Set(true);
}

Task<> FreeSpins::Close(Moment) {
  SlotSound::Instance().StopAllLoopMusic();
  co_await Play(View(), usual.end);
  co_await ShowDialog(DialogOf(FeatureDialog::Collect));
}

msg::Sub<Slot2::TWheelInfo> FreeSpins::FirstReels() {
  return Slot().MainGame ? Slot().MainGame->wheel : msg::Sub<Slot2::TWheelInfo>();
}

Task<> FreeSpins::Enter(Moment now) {
  const bool begins = now.turn == TURN_SPIN_STATUS::Start;
  const bool isLeft = now.isReEnter && now.from != FeatureBonusGame;  // re-entry, not the end of a bonus
  if (begins) {
    // The last spin has won a bonus and free games. After the bonus, the base game is shown again.
    if (now.from == FeatureBonusGame && View().Shown() != 0) View().ShowBoard(0);
    co_await SlotGame::Arrived();  // earlier sounds wouldn't be heard
    if (isLeft && usual.opensAgain && usual.bell != Bell::Never) SlotSound::Instance().PlayCommonBell();
    if (!isLeft || usual.opensAgain) co_await Open(now);
    View().ShowBoard(BoardNumber());
    ShowReels(View().Board(), FirstReels());
  }
  View().ShowBoard(BoardNumber());
  if (begins && usual.plays > 0)
    ::After(*this, usual.plays, [this] { PlayMusic(); });
  else
    PlayMusic();
  TellSpins();
  View().Announce(BettingDisplayStatus::FreeSpin, FeatureFreeGame);
  if (begins) {
    if (usual.begins > 0) co_await WaitTimeAsync(usual.begins);
  } else if (now.from == FeatureBonusGame) {
    if (now.turn == TURN_SPIN_STATUS::Finish)
      co_await End(now);
    else
      co_await CelebrateBonus();
  } else if (now.isReEnter) {
    if (usual.bell == Bell::Always) StartRoutine(Ring());
    if (const auto& free = Slot().FreeGame)  // the bar may have read the numbers before TellSpins
      GetArchitecture().SendEvent(
          PreUpDateFreeEvent{.remain = free->totalFreeSpins - free->freeSpins, .total = free->totalFreeSpins});
    LandAll(now);
  }
}

Task<> FreeSpins::Ring() {
  co_await SlotGame::Arrived();  // earlier sounds wouldn't be heard
  SlotSound::Instance().PlayCommonBell(false);
}

std::int64_t FreeSpins::WinWithBonus() {
  return Slot().FeatureBaseWin(FeatureFreeGame) + Slot().FeatureBaseWin(FeatureBonusGame);
}
Task<> FreeSpins::CelebrateBonus() {
  constexpr float kBefore = 1;
  co_await WaitTimeAsync(kBefore);
  co_await Celebrate(View(), SpinWin::Of(WinWithBonus()));
}
void FreeSpins::LandAll(Moment now) { Land(Slot().FreeGame, now); }

Task<> FreeSpins::Result(Moment now) {
  LandAll(now);
  co_return;
}

std::vector<msg::Sub<Slot2::TJpWin>> FreeSpins::MissedJackpots() {
  return Slot().FreeGame ? NotCollected(Slot().FreeGame->jpWin) : std::vector<msg::Sub<Slot2::TJpWin>>();
}

// Takes missed jackpots out of the shown total, and adds each of them again with its dialog.
Task<> FreeSpins::TellMissedJackpots() {
  const auto missed = MissedJackpots();
  for (const auto& jackpot : missed) TurnTotal::Withhold(jackpot->jpWin);
  for (const auto& jackpot : missed) co_await TellMissed(jackpot);
}
Task<> FreeSpins::TellMissed(msg::Sub<Slot2::TJpWin> jackpot) {
  co_await ShowJackpot(jackpot);
  TurnTotal::Join(jackpot->jpWin);
}

Task<> FreeSpins::SpinEnd(Moment now) {
  if (now.isReEnter) co_await TellMissedJackpots();
  co_await BeforeWin(now);
  View().ShowLines();
  TellSpins();
  const auto free = Slot().FreeGame;
  const int added = free && !isMoreTold_.Get() ? int(*free->triggerFreeSpins) : 0;
  GetArchitecture().SendEvent(
      BottomSpinEndEvent{.State = int(BettingDisplayStatus::FreeSpin), .CanUpdateFreeGameTime = added < 1});
  co_await ShowWin(now);
  co_await Lines(now);
  if (now.isReEnter) co_await SlotGame::Arrived();
  co_await AfterLines(now);
  TakeTime();  // an earlier press of STOP doesn't count for what follows
  if (added > 0) {
    View().Board().HideShowServerLine();
    co_await More(added);
    isMoreTold_.Set(true);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    if (AudioKit::MusicName().empty()) PlayMusic();  // a bell may have ended it
  }
  if (Slot().HasBonusGame) {
    View().Board().HideShowServerLine();
    co_await ShowFeature(now);
    View().GoOn(now.isReEnter);
  } else if (!free || free->freeSpins < 1) {
    co_await End(now);
  }
}

Task<> FreeSpins::End(Moment now) {
  View().Board().HideShowServerLine();
  co_await Close(now);
  if (!usual.paysAtPress) co_await Collected(FeatureFreeGame);
  TellSpins();
  View().GoOn(now.isReEnter);
}
