#include "themes/theme10015/ui_theme.h"

#include "api/bets.h"
#include "engine/random.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"

using enum E_FEATURE_GAME;

namespace Theme10015 {

void UITheme_10015::OnInit() {
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  CycleTips(*tips);
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  for (int i = 0; i < kBoards; ++i) {
    SlotGame& board = BoardAt(FirstSmall + i);
    auto* const cells = &AddCellBoard(board, kColumns, kRows, 1021 + i);
    cells->mayLand = [this, isConnected = cells->mayLand] { return hasReply_ && isConnected(); };
    small[std::size_t(i)] = cells;
  }
  frames = node->Add<Frames>();
  respin = AddRespin(*node);
  OnBoardShown(BaseBoard);
  FollowBetChanges(*frames, [this](std::int64_t bet, bool) {
    if (State() == FeatureNone) frames->Show(ShotsAt(bet));
  });
}

std::vector<Ref<SlotGame>> UITheme_10015::MakeBoards() {
  constexpr BoardSetup kBoardSetups[] = {{},
                                         {.strips = 1021, .lines = 1021, .isCells = true},
                                         {.strips = 1022, .lines = 1022, .isCells = true},
                                         {.strips = 1023, .lines = 1023, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kPlainSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (const int id : kWilds) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Wild, id));
  auto boards = BoardsOf(kBoardSetups, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      const bool isAlone = CannonOf(id) >= 0 || CoinOf(id).jackpot >= 0;
      // coins of one kind share a picture, whatever their worth
      const int look = isAlone ? id : std::max(id / 1000, 2) * 1000;
      return SymbolOf(kMachine, id, SymbolType::Bonus, look);
    });
  return boards;
}

MachineState* UITheme_10015::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

void UITheme_10015::OnBoardShown(int board) {
  if (!frames) return;
  respinScene->SetActive(board != BaseBoard);
  spinButtonMask->SetActive(board == BaseBoard);
  // The small boards also spin in the base game, so they stay visible.
  for (int i = 0; i < kBoards; ++i)
    if (FirstSmall + i != board) BoardAt(FirstSmall + i).ControlShow(true);
  if (board != BaseBoard) return;
  frames->Move(false, 0);
  frames->Show(ShotsAt(GetSystem<IBetSystem>()->GetCurBet()));
  // After respins, the boards still show their coins.
  if (!IsBonusOver()) LandSmallBoards(true);
}

// ---- Data of the last reply ----

std::vector<int> UITheme_10015::Open() const {
  const auto own = OwnMessage<Slot2::TPirateBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  std::vector<int> open;
  for (const int board : own->respinType)
    if (board >= 0 && board < kBoards) open.push_back(board);
  return open;
}

// Returns how many cannon shots have hit the frame of each small board. After kShotsToOpen shots, the board plays
// respins. Then counting starts again at 0.
Frames::Shots UITheme_10015::ShotsAt(std::int64_t bet) const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TPirateThemeInfo>(slot->MainGame);
  Frames::Shots shots{};
  for (const auto& status : own->collectStatus)
    for (std::size_t i = 0; status->bet == bet && i < std::min(shots.size(), status->status.size()); ++i)
      shots[i] = std::min(int(status->status[i]), kShotsToOpen - 1);
  const bool isOfSpin = slot->SpinResult && slot->SpinResult->betCoin == bet;
  if (slot->HasBonusGame || isOfSpin)
    for (const int board : Open()) shots[std::size_t(board)] = slot->HasBonusGame ? kShotsToOpen : 0;
  return shots;
}

Grid UITheme_10015::SmallBoard(int board) const {
  const auto own = OwnMessage<Slot2::TPirateThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  const std::vector<Grid> all = own->respinItemList ? GridsOf({own->respinItemList}) : std::vector<Grid>();
  return all.empty() || all.front().size() < std::size_t(kBoards * kColumns) ? Grid(kColumns, std::vector<int>(kRows))
                                                                             : BoardOf(all.front(), board);
}

// Spins the small boards. Their columns land together with the reels.
void UITheme_10015::SpinSmallBoards() {
  constexpr float kColumnInterval = 0.2F;
  hasReply_ = false;
  for (int i = 0; i < kBoards; ++i) {
    CellBoard& cells = *small[std::size_t(i)];
    if (cells.Board().InSpin) continue;
    const std::map<Cell, int> coins = cells.Held().All();
    for (const auto& [at, symbol] : coins) {  // the coins roll away with their reels
      cells.Release(at);
      cells.Board().ReplaceSymbol(cells.Board().OnReel(at).x, 0, symbol);
    }
    cells.SpinTo([this, i] { return SmallBoard(i); }, {.first = 0, .column = kColumnInterval, .late = kColumnInterval})
        .Detach();
  }
}
void UITheme_10015::LandSmallBoards(bool isAtOnce) {
  hasReply_ = true;
  for (int i = 0; isAtOnce && i < kBoards; ++i)
    if (!small[std::size_t(i)]->Board().InSpin) small[std::size_t(i)]->Show(SmallBoard(i));
}

// ---- Effects ----

void UITheme_10015::Welcome() {
  LandSmallBoards(true);
  frames->Show(ShotsAt(GetSystem<IBetSystem>()->GetCurBet()));
  Play("Welcome to Pirate journey");
}

void UITheme_10015::PreviewEffect() {
  constexpr float kShowTime = 2.34F;
  Play("big_transition");
  Play("We found the treasure");
  ShakePosition(*node, kShowTime, {6, 6, 0});
  StartRoutine(ShowEffectFor(*preview, kShowTime));
  StartRoutine(Rain());
}

// Lets shells fall at random places, one after the other, and burst.
Task<> UITheme_10015::Rain() {
  constexpr float kInterval = 0.23F, kFallTime = 0.5F, kFallDistance = 1050, kBurstTime = 0.17F, kFadeTime = 0.2F;
  for (const Element<Node>& shell : shells) shell->SetActive(false);
  for (const Element<Node>& shell : shells) {
    shell->anchoredPosition = {Random::Float(-250, 250), Random::Float(600, 950)};
    Node &ball = *shell->Child(0), &blast = *shell->Child(1);
    ball.SetActive(true), blast.SetActive(false);
    shell->SetActive(true);
    Sequence(*shell)
        ->Append(LocalMoveBy(*shell, {0, -kFallDistance, 0}, kFallTime)->SetEase(Ease::InQuad))
        ->AppendCallback([&blast] { blast.SetActive(true); })
        ->AppendInterval(kBurstTime)
        ->AppendCallback([&ball] { ball.SetActive(false); })
        ->AppendInterval(kFadeTime)
        ->AppendCallback([&blast] { blast.SetActive(false); });
    co_await DelayManager::WaitTimeAsync(kInterval);
  }
}

Task<> UITheme_10015::BigWinEffect() {
  constexpr float kPauseAfterRespin = 1;
  if (State() == FeatureNone && IsBonusOver()) co_await DelayManager::WaitTimeAsync(kPauseAfterRespin);
  Play("reward_transition");
  ShakePosition(*node, 1, {10, 10, 0});
  co_await ShowEffectFor(*bigPrize, (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10015
