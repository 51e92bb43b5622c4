#include "themes/theme10025/ui_theme.h"

#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/events/wins.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "themes/theme10025/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10025 {

void UITheme_10025::OnInit() {
  award = {.sounds = {"reward_prepare"}, .seconds = 2};
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 2,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  respin = AddRespin(*node);
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  wheel = wheelNode->Add<LanternWheel>();
  wheel->Rest();
  jackpots->onBet = [this](const BetChangeEvent& event) { wheel->ShowMultiplier(MultiplierAt(event.CurBet)); };
  CycleTips(*tips);
}

std::vector<Ref<SlotGame>> UITheme_10025::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{},
                                    {.strips = 1011, .lines = 1011},
                                    {.strips = 1021, .lines = 1021, .isCells = true},
                                    {.strips = 1022, .lines = 1022, .isCells = true},
                                    {.strips = 1022, .lines = 1022, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (int id = 21; id <= 24; ++id) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  for (int id = kFirstWild; id <= kTallWild; ++id)
    symbols.push_back(SymbolOf(kMachine, id, SymbolType::Wild, kTallWild));
  for (const int id : {kScatter, kMoreSpins}) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Scatter, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  const int tall = MergedSymbol(kTallWild, {1, kRows});
  boards[BaseBoard]->Merged.push_back(SymbolOf(kMachine, tall, SymbolType::Wild, tall));
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, kCoin); });
  return boards;
}

MachineState* UITheme_10025::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

// The super respin hides the top and bottom bars, as two boards need more space.
void UITheme_10025::OnBoardShown(int board) {
  constexpr float kMoveTime = 0.3F, kPlaceBelowBar = -118, kTopPlace = -8, kPlaceAboveReels = 428,
                  kPlaceAboveBoth = 540;
  const bool isSuper = board == UpperBoard;
  columnsNode->SetActive(board == RespinBoard || isSuper);
  columnsNode->anchoredPosition.y = isSuper ? kPlaceAboveBoth : kPlaceAboveReels;
  if (isSuper == places[LowerBoard]->ActiveSelf()) return;
  if (isSuper)
    BoardAt(LowerBoard).ControlShow(true);
  else
    BoardAt(LowerBoard).ControlHide(true);
  AnchorMoveTo(*jpNode, {0, isSuper ? kTopPlace : kPlaceBelowBar}, kMoveTime);
  SendCommand<TopBottomMoveDisappearCommand>(BothBars(isSuper, kMoveTime));
}

int UITheme_10025::MultiplierAt(std::int64_t bet) const {
  int times = 1;
  const auto own = OwnMessage<Slot2::TChineseThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  for (const auto& row : own->multiInfo)
    if (row->bet == bet) times = std::max(*row->multi, 1);
  return times;
}

// --- The tall wild ---

// Lets the tall wild slide until the wild covers the middle reel.
Task<> UITheme_10025::PutTallWild(bool slides) {
  constexpr float kShowTime = 0.5F;
  const int lowest = LowestPart(Board().gameResult.FinalValues.at(kMiddle), kTallWild);
  if (lowest < 0) co_return;
  if (!wild_) wild_.emplace(Board(), *wildStrip, kTallWild);
  if (!slides || lowest == kRows - 1) co_return wild_->Put(kMiddle);
  Play("cash_slide");
  co_await wild_->Put(kMiddle, lowest);
  co_await WaitTimeAsync(kShowTime);
}

void UITheme_10025::TakeTallWild() {
  if (wild_) wild_->Clear();
}

// --- Around a turn ---

static Task<> HighlightWhile(Ref<JackpotBar> jackpots, int jackpot, std::shared_ptr<bool> isOpen) {
  while (*isOpen && jackpots) co_await jackpots->HighlightJackpot(jackpot);
}

// Shows the jackpot's dialog. `rests`: pause after the dialog, in seconds.
Task<> UITheme_10025::TellJackpot(msg::Sub<Slot2::TJpWin> won, float rests) {
  constexpr float kInputDelay = 4.517F, kFlightSoundDelay = 1.833F, kHitSoundDelay = 2.417F;
  const bool hasTimes = won->jpMulti > 1;
  co_await WhenUncovered();
  const auto isOpen = std::make_shared<bool>(true);
  HighlightWhile(jackpots, won->jpId, isOpen).Detach();
  if (hasTimes) {
    After(kFlightSoundDelay, [] { Play("reward_fly"); });
    After(kHitSoundDelay, [] { Play("reward_hit"); });
  }
  DialogPace pace = AbstractSlotLocalCfg::instance->dialogTimes.jackpot;
  if (hasTimes) pace.inputDelay = kInputDelay;
  co_await ShowJackpot(won, {.pace = pace});
  *isOpen = false;
  co_await WaitTimeAsync(rests);
}

void UITheme_10025::PreviewEffect() {
  if (State() == FeatureMainGame) MachineView::PreviewEffect();
}

Task<> UITheme_10025::EndTurn(bool isReEnter) {
  if (isReEnter) co_await TakeUpWheel(*this);
  co_await MachineView::EndTurn(isReEnter);
}

Task<> UITheme_10025::BigWinEffect() {
  constexpr float kPauseAfterWheel = 1.5F;
  const auto own = OwnMessage<Slot2::TChineseThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  if (State() == FeatureNone && own->trWheelBonus) co_await WaitTimeAsync(kPauseAfterWheel);
  wheel->Shake();
  co_await MachineView::BigWinEffect();
}

}  // namespace Theme10025
