#include "themes/theme10000/ui_theme.h"

#include "framework/ui_kit.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/board/object_pool.h"
#include "slot/commands.h"
#include "slot/machine/ui_pay_table.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/win_line_light.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10000 {

// --- The view ---

void UITheme_10000::RegisterTheme() {
  for (Element<Node>& place : boards) {
    auto* const board = place->GetOrAdd<SlotGame>();
    board->RowCount = SPIN_ROW;
    board->SymbolSize = 140;
    board->MarginSize = 0;
    board->setInstance = false;
    slotGames.push_back(board);
  }
  spinButtonMasks = {spinMask->node->GetOrAdd<Button>()};
  canShowSound = {{"reel_stop", true}};
  mResLoader->Instantiate<UIJPProgress_10000>("UIJPProgress_10000", jpNode.Get());
}

void UITheme_10000::InitSymbolList(SlotGame& slot) {
  slot.node->SetActive(true);
  const auto symbol = [](int id, const std::string& number) {
    return Symbol{.value = id,
                  .mPath = "Symbol_" + number + "_10000",
                  .mPathAnim = "SymbolAnim_" + number + "_10000",
                  .mPathKuang = "SymbolKuang_10000"};
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(symbol(id, std::to_string(id)));
  slot.SymbolAddList(std::move(symbols));
  // All others look the same until they have a look of their own.
  slot._symbolNotFindBack = [&slot, symbol, made = std::map<int, Symbol>()](int id) mutable -> Symbol* {
    const auto [found, isNew] = made.try_emplace(id, symbol(id, "0"));
    if (isNew) {
      found->second.resLoader = slot.mResLoader;
      if (id == SpecialSymbolId::SCATTER) found->second.type = SymbolType::Scatter;
      if (id == SpecialSymbolId::BONUS) found->second.type = SymbolType::Bonus;
    }
    return &found->second;
  };
  slot.SetReelCount(SPIN_COL);
  slot.SetLineAnimParent(*Node::Create("UILineAnim", slot.node));
  WinLineLight::AddTo(slot);
  BEObjectPool::CreateStartupPools();
  slot.node->SetActive(false);
}

void UITheme_10000::UpdateReelList(SlotGame& slot, int wheelId) {
  const ThemeLocalCfg& cfg = *GetModel<IThemeModel>()->LocalThemeCfg;
  slot.ApplyLocalResult(cfg.GetFixReelList(wheelId), cfg.GetRandomReelList(wheelId), false);
  slot.ApplyWinLine(cfg.GetLineWinConfig(wheelId));
  slot.ApplyFirstUpDownWheel(cfg.GetBaseUpDownConfig(wheelId));
  slot.SetReelReplaceWeight(cfg.GetSymbolReplaceList(wheelId));
}

void UITheme_10000::OpenPayTable() { UIKit::OpenPanel<UIPayTable>(UILevel::PopUI, {}, {}, "UIPayTable_10000"); }

void UITheme_10000::QuickFunc() {
  if (GetModel<IThemeModel>()->InFree) fg_.StopShowFreeLine();
}

void UITheme_10000::ShowTingPai(int reel, bool active) {
  if (active) {
    SlotSound::Instance().DealMusic_MuteLoopMusic();
    return tingPai_.Show(*Board().Reels[std::size_t(reel)]->node);
  }
  tingPai_.Hide();
  if (reel == SPIN_COL - 1) SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

Task<> UITheme_10000::ShowEnterSpecialAnimAsync(bool isReEnter, SlotGame& board) {
  UILineAnim& layers = *board.LineAnim();
  if (isReEnter) {
    layers.ClearType(UILineAnimType::SymbolAfter2, false);
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolType == SymbolType::Scatter || at.SymbolType == SymbolType::Bonus)
        layers.CreateAnim(UILineAnimType::SymbolAfter2, at, true);
    });
  }
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool inFree = GetModel<IThemeModel>()->InFree;
  const float pause = (*GetModel<IThemeModel>()->LocalThemeCfg)["MG_scatter_enter"];
  for (const bool has : {slot->HasFreeGame && !inFree, slot->HasBonusGame}) {
    if (!has) continue;
    PlayCommonBell(isReEnter, inFree);
    co_await WaitTimeAsync(pause);
  }
}

// --- What both games do ---

void ReelTheme::HandleSpinStart() {
  UILineAnim& layers = *view_.Board().LineAnim();
  layers.ClearType(UILineAnimType::SymbolAfter1, false);
  layers.ClearType(UILineAnimType::SymbolAfter2, false);
}

void ReelTheme::OnReelFallBottom(int col) {
  view_.ShowTingPai(col, false);
  if (view_.Anticipation().On(col + 1)) view_.ShowTingPai(col + 1, true);
}
void ReelTheme::OnReelFastFallBottom(int col) { view_.ShowTingPai(col, false); }

// The phase before the lines is over, and so is theirs when this one is released.
void ReelTheme::HoldAfterLines(SlotGame& board) {
  board.SplashChangeState(SplashType::LineBefore, true);
  board.SplashChangeState(SplashType::LineBefore, false);
  board.SplashChangeState(SplashType::LineAfter, true);
}

// Each slowed reel waits longer than the one before it.
std::vector<SlotStopSpinCfg> ReelTheme::GetStopSpinConfig(const SlotGame& slot) const {
  constexpr float kPreview = 3, kFrames = 12;
  const bool isPreview = view_.GetModel<ISlotGameModel>()->AwardPreview();
  const float slower = (*view_.GetModel<IThemeModel>()->LocalThemeCfg)["MG_ting_scatter"];
  float delay = 0;
  return slot.GetStopSpinConfig([&](int col) {
    if (isPreview)
      delay = kPreview;
    else if (view_.Anticipation().On(col))
      delay += slower;
    return view_.GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(col, slot.SymbolSize, delay, kFrames);
  });
}

// --- The base game ---

Task<> NgTheme_10000::HandleServerSpinResult(bool isReEnter) {
  const Ref<ISlotGameSystem> system = view_.GetSystem<ISlotGameSystem>();
  const msg::Sub<Slot2::TThemeInfo> game = view_.GetModel<ISlotGameModel>()->MainGame;
  view_.GetArchitecture().SendEvent(BottomSpinResultEvent{.State = int(BettingDisplayStatus::Normal),
                                                          .SlotBetCfg = system->FeatureSlotBetCfg(FeatureMainGame)});
  view_.ChangeSpinBoard(BoardType::NORMAL, isReEnter);
  if (!game) co_return;
  SlotGame& board = view_.Board();
  board.gameResult.FinalValues = system->HandleCommonSpinResultMsg(game->wheel, 0, 0);
  board.StopSpin(*game, isReEnter, GetStopSpinConfig(board));
}

// The player collects each of them before all coins of the turn are counted.
Task<> NgTheme_10000::ShowJackpots() {
  const msg::Sub<Slot2::TThemeInfo> game = view_.GetModel<ISlotGameModel>()->MainGame;
  if (!game) co_return;
  for (const msg::Sub<Slot2::TJpWin>& win : game->jpWin)
    co_await view_.GetSystem<IThemeSystem>()->JpDialog(win->jpId, win->jpWin, {});
}

Task<> NgTheme_10000::HandleSpinEnd(SlotGame& board, bool isReEnter) {
  const Ref<ISlotGameSystem> system = view_.GetSystem<ISlotGameSystem>();
  const Ref<ISlotGameModel> slot = view_.GetModel<ISlotGameModel>();
  HoldAfterLines(board);
  if (!isReEnter) {
    co_await ShowJackpots();
    const SpinWin win = SpinWin::Of(FeatureMainGame);  // the jackpots are part of it
    AddToTurn(win, AddTotalWinType::NORMAL_BASE_WIN);
    if (!system->CheckIsSpinFinish()) {
      if (win.IsBig()) co_await view_.ShowBigWinEffectAnim();
      co_await ShowDisplay(win, Display::AtOnce);
    }
  }
  view_.GetArchitecture().SendEvent(
      BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
  if (slot->HasFreeGame || slot->HasBonusGame) {
    co_await view_.ShowLine(isReEnter, board);
    board.HideShowServerLine();
    co_await view_.ShowEnterSpecialAnimAsync(isReEnter, board);
  }
  board.SplashChangeState(SplashType::LineAfter, false);
  system->ChangeNextSpinStatus(isReEnter);
}

// --- The free game ---

void FgTheme_10000::TellFreeTimes() {
  if (const auto free = view_.GetModel<ISlotGameModel>()->FreeGame)
    view_.GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
}

void FgTheme_10000::ChangeThemeBoard(bool) {
  TellFreeTimes();
  view_.GetArchitecture().SendEvent(
      BottomSpinResultEvent{.State = int(BettingDisplayStatus::FreeSpin),
                            .SlotBetCfg = view_.GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(FeatureFreeGame)});
}

void FgTheme_10000::SetServerResult(SlotGame& board, bool isReEnter) {
  const msg::Sub<Slot2::TFreeGame> game = view_.GetModel<ISlotGameModel>()->FreeGame;
  if (!game || !game->wheel) return;
  board.gameResult.FinalValues = view_.GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(game->wheel, 0, 0);
  board.StopSpin(*game, isReEnter, GetStopSpinConfig(board));
}

Task<> FgTheme_10000::HandleServerSpinResult(bool isReEnter) {
  SetServerResult(view_.GetSlotGame(BoardType::FREE_GAME), isReEnter);
  co_return;
}

Task<> FgTheme_10000::HandleChangeState(E_FEATURE_GAME lastState, TURN_SPIN_STATUS turnState, bool isReEnter) {
  const Ref<ISlotGameModel> slot = view_.GetModel<ISlotGameModel>();
  if (lastState == FeatureMainGame) {
    SlotSound::Instance().StopAllLoopMusic();
    view_.ChangeSpinBoard(BoardType::FREE_GAME, true);
    if (isReEnter) SetServerResult(view_.Board(), true);
    view_.GetModel<IThemeModel>()->InFree = true;
    co_return;
  }
  if (lastState != FeatureBonusGame) co_return;
  view_.ChangeSpinBoard(BoardType::FREE_GAME, false);
  SlotGame& board = view_.Board();
  board.SplashChangeState(SplashType::LineBefore, true);
  co_await WaitTimeAsync(1);
  const SpinWin win = SpinWin::Of(slot->FeatureBaseWin(FeatureFreeGame) + slot->FeatureBaseWin(FeatureBonusGame));
  if (win.IsBig()) {
    if (slot->HasBonusGameInSpin)
      co_await WaitTimeAsync(1);
    else
      co_await view_.ShowBigWinEffectAnim();
  }
  co_await ShowDisplay(win, Display::AtOnce);
  board.SplashChangeState(SplashType::LineBefore, false);
  if (turnState == TURN_SPIN_STATUS::Finish) FreeEnd(board, true);
}

Task<> FgTheme_10000::HandleSpinEnd(SlotGame& board, bool isReEnter) {
  const Ref<ISlotGameModel> slot = view_.GetModel<ISlotGameModel>();
  TellFreeTimes();
  view_.GetArchitecture().SendEvent(
      BottomSpinEndEvent{.State = int(BettingDisplayStatus::FreeSpin),
                         .CanUpdateFreeGameTime = slot->FreeGame && slot->FreeGame->triggerFreeSpins < 1});
  HoldAfterLines(board);
  if (!isReEnter) {
    const SpinWin win = SpinWin::Of(FeatureFreeGame);
    AddToTurn(win, AddTotalWinType::FREE_BASE_WIN);
    if (win.IsBig()) co_await view_.ShowBigWinEffectAnim();
    co_await ShowDisplay(win, Display::AtOnce);
  }
  co_await ShowFreeLine(isReEnter, board);
  board.HideShowServerLine();
  if (slot->HasBonusGame) {
    view_.GetSystem<IReSpinGameSystem>()->SetEpicSpin(true);
    co_await view_.ShowEnterSpecialAnimAsync(isReEnter, board);
    board.SplashChangeState(SplashType::LineAfter, false);
    view_.GetSystem<IThemeSystem>()->ChangeNextSpinStatus(FeatureFreeGame, isReEnter);
  } else if (view_.turnState == TURN_SPIN_STATUS::Finish) {
    FreeEnd(board, isReEnter);
  } else {
    board.SplashChangeState(SplashType::LineAfter, false);
  }
}

// The player can cut it short, but sees them for a second.
Task<> FgTheme_10000::ShowFreeLine(bool isReEnter, const SlotGame& board) {
  if (isReEnter) co_return;
  const auto lines = std::make_shared<Promised<bool>>(view_);
  freeLines_ = lines;
  linesShownAt_ = Time::RealNow();
  DelayManager::WaitTime(board.GetWinLineCount() > 0 ? 3 : 0.5F, [lines] { lines->Set(true); });
  co_await *lines;
  freeLines_ = nullptr;
}

void FgTheme_10000::StopShowFreeLine() {
  if (freeLines_ && Time::RealNow() - linesShownAt_ >= 1) std::shared_ptr(freeLines_)->Set(true);
}

void FgTheme_10000::FreeEnd(SlotGame& slot, bool isReEnter) {
  constexpr int kFreeGame = 0;
  if (!SlotGameNet::Instance) return;
  SlotGameNet::Instance->ReqCollectCoin(
      kFreeGame, [this, board = Ref(&slot), view = Ref(&view_), isReEnter](const Slot2::Rsp_CollectCoin&) {
        if (!board || !view) return;
        board->LineAnim()->ClearType(UILineAnimType::SymbolAfter2, false);
        view->GetModel<IThemeModel>()->InFree = false;
        TellFreeTimes();
        board->SplashChangeState(SplashType::LineAfter, false);
        view->GetSystem<IThemeSystem>()->ChangeNextSpinStatus(FeatureFreeGame, isReEnter);
      });
}

}  // namespace Theme10000
