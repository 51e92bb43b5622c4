// The end of a spin of the base game, and of the turn with all that it led to.

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10001 {

// --- The base game ---

Task<> UITheme_10001::BaseSpinEnd(bool isReEnter) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  SlotGame& board = *SlotGame::instance;
  const bool hasKey = GetModel<IThemeModel>()->HasJpKey;
  InitScatterZindex();
  const msg::Sub<Slot2::TJpWin> jackpot =
      slot->MainGame && !slot->MainGame->jpWin.empty() ? slot->MainGame->jpWin.front() : msg::Sub<Slot2::TJpWin>();
  if (!isReEnter) co_await ShowBigWin(FeatureMainGame);
  board.SplashChangeState(SplashType::LineBefore, true);
  const bool opensJackpot = !isReEnter && hasKey && TurnState != TURN_SPIN_STATUS::Do && jackpot && jackpot->jpWin > 0;
  RestoreAnim(opensJackpot);
  if (opensJackpot) {
    board.SplashChangeState(SplashType::LineAfter, true);
    co_await WaitTimeAsync(Pause("MG_jp_award"));
    SlotSound::Instance().PlaySoundNoMusic("th10001_jp_dialog");
    co_await ShowJackpot(jackpot);
  }
  board.SplashChangeState(SplashType::LineBefore, false);
  if (!isReEnter) co_await UICollect->HandleSpinEnd(FeatureMainGame);
  GetSystem<IThemeSystem>()->HandleSpinEnd(FeatureMainGame, isReEnter);
  GetSystem<ISlotGameSystem>()->ChangeNextSpinStatus(isReEnter);
}

// --- The end of the turn ---

Task<> UITheme_10001::CycleEnd(bool isReEnter, TURN_SPIN_STATUS turnState) {
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  SetFreeSceneState(SpinBoardType::Normal);
  SlotGame& board = *SlotGame::instance;
  board.SplashChangeState(SplashType::LineAfter, true);
  GetSystem<IThemeSystem>()->HandleServerSpinResult(FeatureNone, isReEnter, turnState);

  const SpinWin win = SpinWin::OfTurn();
  if (win.IsBig()) co_await WaitTimeAsync(Pause("MG_win_linetobigwin"));
  co_await ShowDisplay(win, Display::AtTurnsEnd);
  SlotSound::Instance().DealMusic_StopNormalLoopMusic();
  if (!win.HasDisplay()) system->HandleUserCoin(true);
  system->HandleClearCoinModel(isReEnter);
  co_await UICollect->HandleSpinEnd(FeatureNone);
  board.SplashChangeState(SplashType::LineAfter, false);
  SendCommand<SpinGuideCommand>(isReEnter);
  canClickSpin = true;
}

// In the base game a win that ends the turn is shown at the turn's end, together with all that came before it.
Task<> UITheme_10001::ShowBigWin(E_FEATURE_GAME state) {
  const SpinWin win = SpinWin::Of(state);
  if (!win.HasDisplay()) co_return;
  const bool isBase = state == FeatureMainGame;
  AddToTurn(win, isBase ? AddTotalWinType::NORMAL_BASE_WIN : AddTotalWinType::FREE_BASE_WIN);
  if (isBase && GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) co_return;
  if (isBase) co_await WaitTimeAsync(Pause("MG_win_linetobigwin"));
  co_await ShowDisplay(win, Display::AtOnce);
}

// --- Symbols that move above the reels ---

// Those that stand still below them must not cover their neighbours either.
void UITheme_10001::InitScatterZindex() {
  constexpr int kAboveOthers = 10;
  SlotGame& board = *SlotGame::instance;
  board.IterResultSymbol([&board](const ResultSymbol& at, bool) {
    if (at.SymbolType != SymbolType::Scatter || !board.LineAnim()->GetSymbolAnim(at.x, at.y)) return;
    if (Node* const cell = board.GetCell(at.x, at.y)) cell->SetSiblingIndex(at.y + kAboveOthers);
  });
}

Task<> UITheme_10001::ShowPiggyValues(std::int64_t perPiggyWin, bool isReEnter) {
  const Ref<SlotGame> board = SlotGame::instance;
  for (int cell = 0; cell < SPIN_COL * board->RowCount; ++cell) {
    const ResultSymbol at = board->GetResultSymbol(cell / board->RowCount, cell % board->RowCount);
    if (!IsPiggy(at.SymbolId)) continue;
    Node* moving = board->LineAnim()->GetSymbolAnim(at.x, at.y);
    if (!moving && isReEnter) moving = board->LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, at, false);
    if (!moving) continue;
    board->ContorlStaticSymbolDisplay(at.x, at.y, false);
    if (auto* const piggy = moving->Get<UISymbolAnim_2021_10001>())
      co_await piggy->ShowOnePiggyValues(at.SymbolId, perPiggyWin, 1);
  }
}

void UITheme_10001::ShowScatterFreeAnim() {
  SlotGame& board = *SlotGame::instance;
  board.IterResultSymbol([&board](const ResultSymbol& at, bool) {
    AbstractSlotSymbolAnim* const moving = board.LineAnim()->GetAnimComp(UILineAnimType::Symbol, at.x, at.y);
    if (at.SymbolType != SymbolType::Scatter || !moving) return;
    moving->node->SetActive(true);
    moving->ShowScatterFreeAnim();
  });
}

// While a jackpot is won its symbols play, else they come to rest.
void UITheme_10001::RestoreAnim(bool isPlaying) {
  constexpr float kUntilRest = 0.667F;
  const Ref<SlotGame> board = SlotGame::instance;
  board->LineAnim()->IterAnimSymbol(UILineAnimType::Symbol, [this, board, isPlaying](Node& moving) {
    const Ref<UIJPSymbolAnim_10001> jackpot = moving.Get<UIJPSymbolAnim_10001>();
    if (!jackpot) return;
    if (isPlaying) return jackpot->ShowAlive(true, *board);
    After(kUntilRest, [jackpot, board] {
      if (jackpot && board && jackpot->node->Active()) jackpot->ShowAlive(false, *board);
    });
  });
}

}  // namespace Theme10001
