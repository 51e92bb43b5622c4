#include "themes/theme10029/ui_theme.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10029 {

void UITheme_10029::OnInit() {
  santa_ = scene->Add<UICollect_10029>();
  lights_ = node->Add<FreeLights>();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::ByCall;
  MachineView::OnInit();
  base_ = AddBaseSpins(*node);
  choice_ = AddChoice(*node);
  free_ = AddFreeSpins(*node);
  gifts_ = AddGifts(*node);
}

std::vector<Ref<SlotGame>> UITheme_10029::MakeBoards() {
  constexpr BoardSetup kBoards[] = {
      {}, {.rows = 4, .strips = 1011, .lines = 1011}, {.rows = 8, .strips = 1021, .lines = 1021}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) {
    const SymbolType type = id == kScatter ? SymbolType::Scatter : id == kWild ? SymbolType::Wild : SymbolType::Normal;
    symbols.push_back(SymbolOf(kMachine, id, type, id));
  }
  auto boards = BoardsOf(kBoards, places, symbols);
  // The board with gems has smaller symbols, as its eight rows leave less room.
  SlotGame& gems = *boards[GemsBoard];
  const float scale = float(gems.SymbolSize) / float(boards[BaseBoard]->SymbolSize);
  gems.SymbolScale = {scale, scale, 1};
  for (const Ref<UISGReel>& reel : gems.Reels) reel->SymbolScaleReset();
  return boards;
}

MachineState* UITheme_10029::StateOf(E_FEATURE_GAME feature) {
  switch (feature) {
    case FeatureMainGame:
      return base_.Get();
    case FeaturePickGame:
      return choice_.Get();
    case FeatureFreeGame:
      return free_.Get();
    case FeatureBonusGame:
      return gifts_.Get();
    default:
      return nullptr;
  }
}

// In free games, lamps take the place of the jackpots above the reels.
void UITheme_10029::OnBoardShown(int board) {
  jpNode->SetActive(board == BaseBoard);
  if (board != BaseBoard) return lights_->Begin(board == GemsBoard);
  if (GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    ShowMoving(Board(), [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Scatter; });
  for (const char* const lamps : {"FreeProgress", "Free1Progress"})
    if (Node* const row = node->FindDeep(lamps)) row->SetActive(false);
}

// --- Effects ---

void UITheme_10029::PreviewEffect() {
  constexpr float kShowTime = 3;
  Play("reward_tips");
  StartRoutine(ShowEffectFor(*prepare, kShowTime));
}

// Shakes the machine. The big-win celebration begins while the machine still shakes.
Task<> UITheme_10029::BigWinEffect() {
  constexpr float kShakeTime = 3, kPauseAfterFreeGames = 1.5F;
  if (State() == FeatureNone && GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    co_await DelayManager::WaitTimeAsync(kPauseAfterFreeGames);
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("reward_transition");
  if (Shown() == BaseBoard) santa_->Greet();
  ScreenShaker::On(*places[Shown()], kShakeTime).run();
  StartRoutine(ShowEffectFor(*bigWinEffect, kShakeTime));
  co_await MachineState::SkippableWait((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

static Text& AddAmount(Node& layer, const std::string& words) {
  Text& amount = *AddText(&layer, "Amount", {500, 70}, words, 46);
  amount.style.bold = true;
  amount.color = {1, 0.89F, 0.48F, 1};
  amount.outline = {0.14F, 0.06F, 0.29F, 1};
  return amount;
}

// Lets coins fly to the displayed win. The win grows when they arrive.
Task<> UITheme_10029::FlyToWin(Vec3 from, std::int64_t coins, std::string sound, float seconds) {
  constexpr float kSize = 90;
  constexpr int kDigits = 3;  // longer amounts are shortened, e.g. "1.23K"
  const Ref<Node> flying = AddImage(flights.Get(), "Coins", {kSize, kSize}, Resources::Load<Sprite>("coin"))->node;
  const bool isGift = Shown() == BaseBoard;
  if (isGift) {
    Text& amount = AddAmount(*flying, "+" + Coins::TransSymbolValue(coins, kDigits));
    amount.node->anchoredPosition = {0, -kSize * 0.7F};
  }
  flying->SetPosition(from);
  co_await MoveTo(*flying, winTarget->Position(), seconds)->SetEase(Ease::InQuad)->Finished();
  flying->DestroyLater();
  Play(sound);
  if (const Node* const total = TotalOfBar()) LightUp(*total);
  TurnTotal::AddPart(coins);
  if (!isGift) co_await ShowAdded(coins);
}

// Shows for a moment how much the sweets of a group have added to the win.
Task<> UITheme_10029::ShowAdded(std::int64_t coins) {
  constexpr float kGrowTime = 0.2F, kShowTime = 0.2F, kAboveTotal = 80;
  constexpr int kDigits = 12;
  const Ref<Node> amount = AddAmount(*flights, "+" + Coins::TransGoldValue(coins, kDigits)).node;
  amount->SetPosition(winTarget->Position());
  amount->anchoredPosition.y += kAboveTotal;
  amount->scale = {0, 0, 1};
  co_await ScaleTo(*amount, 1, kGrowTime)->Finished();
  co_await DelayManager::WaitTimeAsync(kShowTime);
  amount->DestroyLater();
}

}  // namespace Theme10029
