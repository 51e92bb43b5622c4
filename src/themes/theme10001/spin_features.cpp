// What a spin leads to: free games, those of the map's buildings on boards of their own, and the wheel.

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/spin_steps.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/theme_parts.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

constexpr const char* kBell = "th10001_fg_bell";

SlotSound& Sound() { return SlotSound::Instance(); }

}  // namespace

// --- A free spin's result ---

bool UITheme_10001::BeginsFreeGame(TURN_SPIN_STATUS turnState) const {
  const auto free = GetModel<ISlotGameModel>()->FreeGame;
  return turnState == TURN_SPIN_STATUS::Start && *free->freeSpins == *free->totalFreeSpins;
}

// Back in the middle of a free game, its board is set up while the last result is put on it. That result must hold the
// board before the bar hears of spins that are left.
void UITheme_10001::LandFreeSpin(bool isReEnter, TURN_SPIN_STATUS turnState) {
  UISlotGame->HandleServerSpinResult(FeatureFreeGame, isReEnter);
  GetSystem<IThemeSystem>()->HandleServerSpinResult(FeatureFreeGame, isReEnter, turnState);
}

Task<> UITheme_10001::FreeResult(bool isReEnter, TURN_SPIN_STATUS turnState) {
  constexpr float kBeforeEach = 0.7F;
  if (!isReEnter) co_await WaitTimeAsync(kBeforeEach);
  if (!BeginsFreeGame(turnState)) {
    if (isReEnter) StartRoutine(SetUpFreeBoard(isReEnter, turnState));
    co_return LandFreeSpin(isReEnter, turnState);
  }
  ShowScatterFreeAnim();
  Sound().PlaySoundNoMusic(kBell);
  co_await WaitTimeAsync(Pause("FG_start_show"));
  Sound().PlaySound("th10001_free_intro");
  co_await ShowFreeDialog(FeatureDialog::Start, GetModel<ISlotGameModel>()->FreeGame->totalFreeSpins);
  co_await SetUpFreeBoard(isReEnter, turnState);
}

Task<> UITheme_10001::SuperFreeResult(bool isReEnter, TURN_SPIN_STATUS turnState) {
  if (!BeginsFreeGame(turnState)) {
    if (isReEnter) StartRoutine(SetUpSuperFreeBoard(isReEnter, turnState));
    co_return LandFreeSpin(isReEnter, turnState);
  }
  co_await UICollect->HandleSpinEnd(FeatureFreeGame);  // the piggy reaches the building
  Sound().PlaySoundNoMusic(kBell);
  co_await WaitTimeAsync(Pause("SFG_start_show"));
  Sound().PlaySound("th10001_map_start");
  co_await ShowSuperFreeDialog(FeatureDialog::Start, GetModel<ISlotGameModel>()->FreeGame->totalFreeSpins);
  co_await SetUpSuperFreeBoard(isReEnter, turnState);
}

// --- The boards of free games. The bar begins to spin when it hears of the spins ---

Task<> UITheme_10001::SetUpFreeBoard(bool isReEnter, TURN_SPIN_STATUS turnState) {
  SetFreeSceneState(SpinBoardType::FreeSpin_normal);
  TextPiggy->SetText(Coins::TransSymbolValue(GetModel<IThemeModel>()->PiggySymbolCoin(), 3));
  co_await WaitTimeAsync(Pause("FG_start_change"));
  BeginFreeSpins(SpinBoardType::FreeSpin_normal, isReEnter, turnState);
}

Task<> UITheme_10001::SetUpSuperFreeBoard(bool isReEnter, TURN_SPIN_STATUS turnState) {
  constexpr float kUntilOpening = 2, kOpening = 1.534F;
  constexpr int kOpenRows = 3, kLockOfFourRows = 3;
  Slot2::TPiggyMapInfo& map = *GetModel<IThemeModel>()->MapInfo;
  const BuildingBoard board = BoardOfBuilding(GetSystem<IThemeSystem>()->Stage(), map.isOneRow, map.isTwoRow);
  map.stage = board.stage;
  const BoardSetup& shape = BoardOf(board.type);
  const int locks = shape.rows - kOpenRows, opened = shape.rows - shape.closedRows - kOpenRows;
  const int first = locks == 1 ? kLockOfFourRows : 0;
  for (int i = first; i < first + locks; ++i) {
    lockList[i]->Stop();  // it may have been opened in an earlier game
    lockList[i]->Show(true);
  }
  SetFreeSceneState(board.type);
  if (opened > 0) {
    co_await WaitTimeAsync(kUntilOpening);
    Sound().PlaySound("th10001_supergame_unlock");
    for (int i = first; i < first + opened; ++i) {
      lockList[i]->Set(0, "play", false);
      FadeTo(*lockList[i], 0, kOpening);
    }
    co_await WaitTimeAsync(kOpening);
  }
  BeginFreeSpins(board.type, isReEnter, turnState);
}

// A player who came back may have ended the game before its board was ready.
void UITheme_10001::BeginFreeSpins(SpinBoardType board, bool isReEnter, TURN_SPIN_STATUS turnState) {
  if (UISlotGame->Shown() != board) return;
  GetSystem<IThemeSystem>()->HandleServerSpinResult(FeatureFreeGame, isReEnter, turnState);
  if (board == SpinBoardType::FreeSpin_normal)
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10001_free_bgm");
  else
    Sound().DealMusic_EnterBonusGame("th10001_map_bgm");
}

// --- The end of a free spin ---

Task<> UITheme_10001::FreeSpinEnd(bool isReEnter) {
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const msg::Sub<Slot2::TFreeGame> free = GetModel<ISlotGameModel>()->FreeGame;
  SlotGame& board = UISlotGame->Slot();
  board.SplashChangeState(SplashType::LineBefore, true);
  if (!isReEnter && model->HasJpKey && model->JpSymbolLandSound) {
    RestoreAnim(true);
    co_await WaitTimeAsync(Pause("MG_jp_award"));
    Sound().PlaySound("th10001_jp_dialog");
    co_await ShowJackpot(free->jpWin.front(), true);
  }
  RestoreAnim(false);
  co_await ShowPiggyValues(model->PiggySymbolCoin(), isReEnter);
  co_await ShowFreeWin("FG_winbig_show", isReEnter);
  if (TurnState == TURN_SPIN_STATUS::Do && free->triggerFreeSpins > 0) {
    Sound().PlaySoundNoMusic(kBell);
    co_await ShowFreeDialog(FeatureDialog::More, free->triggerFreeSpins);
    SendCommand<NotiffyUpdateFreeCommand>();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10001_free_bgm");
    board.SplashChangeState(SplashType::LineAfter, false);
  } else if (TurnState == TURN_SPIN_STATUS::Finish && free->freeSpins == 0) {
    co_await WaitTimeAsync(Pause(board.GetWinLineCount() < 1 ? "FG_endlin0_show" : "FG_endlin1_show"));
    Sound().PlaySoundNoMusic("th10001_free_dialog_collect_show");
    co_await ShowFreeDialog(FeatureDialog::Collect);
    co_await LeaveFreeGame("FG_win_endtowin");
  } else {
    co_await ShowFreeLines();
  }
}

Task<> UITheme_10001::SuperFreeSpinEnd(bool isReEnter) {
  SlotGame& board = UISlotGame->Slot();
  board.SplashChangeState(SplashType::LineBefore, true);
  co_await ShowPiggyValues(GetModel<IThemeModel>()->PiggySymbolCoin(), false);
  co_await ShowFreeWin("SFG_winbig_show", isReEnter);
  if (TurnState != TURN_SPIN_STATUS::Finish) co_return co_await ShowFreeLines();
  co_await WaitTimeAsync(Pause(board.GetWinLineCount() < 1 ? "SFG_endlin0_show" : "SFG_endlin1_show"));
  Sound().PlaySoundNoMusic("th10001_map_collect");
  co_await ShowSuperFreeDialog(FeatureDialog::Collect);
  co_await LeaveFreeGame("SFG_win_endtowin");
}

Task<> UITheme_10001::ShowFreeWin(std::string pause, bool isReEnter) {
  UISlotGame->Slot().SplashChangeState(SplashType::LineBefore, false);
  UISlotGame->Slot().SplashChangeState(SplashType::LineAfter, true);
  co_await WaitTimeAsync(Pause(pause));
  GetSystem<IThemeSystem>()->HandleSpinEnd(FeatureFreeGame, isReEnter);
  if (!isReEnter) co_await ShowBigWin(FeatureFreeGame);
}

// Then the bar goes on with the next spin.
Task<> UITheme_10001::ShowFreeLines() {
  SlotGame& board = UISlotGame->Slot();
  const bool wasShown = SpinWin::Of(FeatureFreeGame).HasDisplay();
  co_await WaitTimeAsync(
      Pause(wasShown ? "FG_winbig_show" : "FG_win_lin" + std::to_string(std::min(board.GetWinLineCount(), 2))));
  board.SplashChangeState(SplashType::LineAfter, false);
}

Task<> UITheme_10001::LeaveFreeGame(std::string pause) {
  co_await Collected(FeatureFreeGame);
  SlotGame& board = UISlotGame->Slot();
  board.SplashChangeState(SplashType::LineAfter, false);
  board.LineAnim()->ClearType(UILineAnimType::SymbolAfter1, false);
  SetFreeSceneState(SpinBoardType::Normal);
  co_await WaitTimeAsync(Pause(pause));
  GetSystem<ISlotGameSystem>()->ChangeNextSpinStatus(false);
}

// --- The wheel ---

Task<> UITheme_10001::WheelResult(TURN_SPIN_STATUS turnState) {
  SetFreeSceneState(SpinBoardType::Normal);
  if (turnState != TURN_SPIN_STATUS::Start) co_return;
  const msg::Sub<Slot2::TPiggyBonusGame> wheel = GetModel<IThemeModel>()->BonusGame;
  co_await WaitTimeAsync(Pause("SBG_start_show"));
  Sound().PlaySoundNoMusic("th10001_wheel_popup_trigger");
  co_await ShowWheel(wheel);
  co_await UICollect->HandleSpinEnd(FeatureBonusGame);  // the piggy moves on
  Sound().PlaySoundNoMusic("th10001_wheel_popup_collect");
  co_await ShowWheelWin(wheel);
  co_await Collected(FeatureBonusGame);
  GetSystem<IThemeSystem>()->HandleSpinEnd(FeatureBonusGame, false);
  GetSystem<ISlotGameSystem>()->ChangeNextSpinStatus(false);
}

}  // namespace Theme10001
