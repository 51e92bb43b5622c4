#include "themes/theme10035/ui_theme.h"

#include "api/bets.h"
#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10035 {

void UITheme_10035::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 3.5F};
  baskets = node->Add<Baskets>();
  further = node->Add<FurtherBoards>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  wheel = AddWheel(*node);
  MachineView::OnInit();
  constexpr float kTipShowTime = 5, kTipFadeTime = 0.5F;
  CycleTips(*tips, kTipShowTime, kTipFadeTime);
  CycleTips(*freeTips, kTipShowTime, kTipFadeTime);
  for (int i = 0; i < lions.Count(); ++i) characters_.emplace_back(lions[i].Get());
  lions[0]->node->GetOrAdd<Button>()->Click([this] {
    if (!characters_.front().IsIdle()) return;
    Play("lions_click");
    characters_.front().Play("play");
  });
  jpNode->Add<JackpotBar>()->FillFromLayout();
  FollowBetChanges(*baskets, [this](std::int64_t bet, bool) { baskets->Show(bet); });
  lock_ = superLockButton->node->Add<BetLock>();
  lock_->Init(
      {.lock = superLock.Get(),
       .button = superLockButton.Get(),
       .sounds = {"th10035_", "jp_lock", "jp_unlock"},
       .startsSilent = true},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [](bool) {});
}

// Shows scatters on only two of the turning reels, as no scatter can land on the others.
static void RollDeciders(SlotGame& board) {
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  board.SetReelReplaceWeights({{0, cfg.GetSymbolReplaceList(1001)}, {kFlowerReel, cfg.GetSymbolReplaceList(1002)}});
}

std::vector<Ref<SlotGame>> UITheme_10035::MakeBoards() {
  constexpr int kCellWidth = 192;
  constexpr BoardSetup kFurtherBoard{.rows = kRows, .strips = 1021, .lines = 1001};
  constexpr BoardSetup kBoards[] = {
      {.rows = kRows}, {.rows = kRows, .strips = 1011}, kFurtherBoard, kFurtherBoard, kFurtherBoard, kFurtherBoard};
  std::vector<Symbol> symbols;
  for (const int id : kPlainSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (const int id : kWilds) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Wild, id));
  symbols.push_back(SymbolOf(kMachine, kMango, SymbolType::Scatter, kMango));
  for (int i = 0; i < kBaskets; ++i)
    symbols.push_back(SymbolOf(kMachine, kFirstFlower + i, SymbolType::Scatter, kFirstFlower + i));
  symbols.push_back(SymbolOf(kMachine, kJeep, SymbolType::Scatter, kJeep));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (std::size_t i = 0; i < boards.size(); ++i) {
    SlotGame& board = *boards[i];
    board.MarginSize = kCellWidth - board.SymbolSize;  // space beside the symbol in its cell
    board.SetReelCount(kReels);
    LoadReels(board, kBoards[i].strips, kBoards[i].lines);
    if (i == BaseBoard) RollDeciders(board);
    // In free games, special symbols aren't animated when they land.
    if (i > BaseBoard) board.bShowFirstStop = false;
    if (i < FirstFurther) continue;
    board.setInstance = board.mIsNeedSendCommond = false;
    // `true` prevents a time-out: a board may turn for long, until all earlier boards have landed.
    board.bHasNotify = true;
  }
  return boards;
}

MachineState* UITheme_10035::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? wheel.Get() : nullptr;
}

void UITheme_10035::OnBoardShown(int board) {
  if (board == BaseBoard) baskets->Show(GetSystem<IBetSystem>()->GetCurBet());
}

// ---- Lions ----

void UITheme_10035::Roar(const std::string& motion) {
  for (Character& lion : characters_) lion.Play(motion);
}

void UITheme_10035::Dim(bool isDark, float seconds) {
  static const std::string kDarkness = "darkness";
  Tweens::Kill(*places[FreeBoard], kDarkness);
  if (seconds <= 0) return Shade(isDark ? kFullDarkness : 0);
  TweenTo([this] { return darkness_; }, [this](float now) { Shade(int(now)); }, isDark ? kFullDarkness : 0, seconds)
      ->SetTarget(*places[FreeBoard])
      ->SetId(kDarkness);
}
void UITheme_10035::Shade(int darkness) {
  darkness_ = float(darkness);
  SlotGame& board = BoardAt(FreeBoard);
  board.SetSymbolMask(darkness);
  for (const Ref<UISGReel>& reel : board.Reels)
    for (int i = 0; i < reel->CellCount(); ++i)
      if (Node* const cell = reel->CellAt(i))
        if (auto* const symbol = cell->Get<AbstractSlotSymbol>()) symbol->TagMask(darkness);
}

// Lions fall down the first reel, as fast as the reel turns.
Task<> UITheme_10035::DropLions() {
  constexpr float kPause = 0.2F, kEntryTime = 0.6F, kTopY = 420, kBottomY = -640, kSpeed = 2100;
  Play("freegame_icon");
  co_await WaitTimeAsync(kPause);
  lionWindow->SetActive(true);
  lionColumn->anchoredPosition = {0, kTopY + 200};
  AnchorMoveTo(*lionColumn, {0, kTopY}, kEntryTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kEntryTime);
  co_await AnchorMoveTo(*lionColumn, {0, kBottomY}, (kTopY - kBottomY) / kSpeed)->SetEase(Ease::Linear)->Finished();
  lionWindow->SetActive(false);
}

// ---- Effects ----

// Free games have no preview of large wins.
void UITheme_10035::PreviewEffect() {
  if (State() != FeatureFreeGame) MachineView::PreviewEffect();
}

// Shows the machine's own effect before the big-win celebration.
Task<> UITheme_10035::BigWinEffect() {
  constexpr float kShowTime = 2;
  Roar("play2");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  ShowPrize(kShowTime);
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}
void UITheme_10035::ShowPrize(float seconds) {
  Play("freegame_transition");
  ShowEffectFor(*bigPrize, seconds).Detach();
}

}  // namespace Theme10035
