#include "themes/theme10028/ui_theme.h"

#include "protocol/Theme1028.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/slot_sort.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10028 {

std::vector<Cell> CellsOf(const std::vector<msg::Sub<Slot2::TPosition>>& list) {
  std::vector<Cell> cells;
  for (const auto& at : list) cells.push_back({at->x, at->y});
  return cells;
}

// Returns this bet's framed cells, and the number of spins since framed cells last turned wild.
BetFrames FramesAt(const ISlotGameModel& slot, std::int64_t bet) {
  const auto own = OwnMessage<Slot2::TThanksGivingThemeInfo>(slot.MainGame);
  BetFrames frames;
  for (const auto& row : own->spinTimes)
    if (row->bet == bet) frames.spins = row->curSpinTimes;
  for (const auto& row : own->wildPos)
    if (row->bet == bet) frames.cells = CellsOf(row->curWildPos);
  return frames;
}

void UITheme_10028::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 4.5F};
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 2,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  frames = node->Add<Frames>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  respin = AddRespin(*this);
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  // After a change of the bet, shows new symbols and the new bet's frames.
  FollowBetChanges(*jackpots, [this](std::int64_t bet, bool isEntering) {
    SlotGame& board = BoardAt(BaseBoards);
    if (!isEntering && !board.InSpin && State() == FeatureNone) {
      frames->RemoveCorners();
      RemoveTurkeys(BaseBoards);
      LoadReels(board, 1001, 1001);
    }
    // After the tenth spin, frames and lamps stay until the next spin with this bet.
    const BetFrames own = FramesAt(*GetModel<ISlotGameModel>(), bet);
    frames->Show(board, own.cells);
    ShowSpinCount(own.spins);
  });
}

static void LayInTwoRows(SlotGame& board) {
  board.MarginSize = kCellWidth - board.SymbolSize;
  auto* const sort = board.node->Add<SlotSort>();
  sort->slotGame = &board;
  sort->SetReelHorizontalType(SlotSort::ReelHorizontalType::ALIGN_CENTER);
  sort->SetReelHorizontalSpace(kCellWidth);
  sort->SetReelVerticalSpace(kBoardDistance);
  sort->SetReelCellCount(kReels);
  sort->SetReelParentOffset(0, kReels * kBoards - 1, {0, float(kRows * kCellHeight + kBoardDistance) / 2});
}

// Makes symbols that appear only in results, not on turning reels.
static Symbol SpecialSymbol(int id) {
  if (IsPart(id)) return SymbolOf(kMachine, id, SymbolType::Normal, id);
  if (IsBasket(id)) return SymbolOf(kMachine, id, SymbolType::Scatter, id);
  const bool isCoin = id >= kCoin;
  return SymbolOf(kMachine, id, SymbolType::Bonus, !isCoin ? id : id > kRedCoin ? kRedCoin : kCoin);
}

std::vector<Ref<SlotGame>> UITheme_10028::MakeBoards() {
  constexpr BoardSetup kCells{.rows = kRows, .strips = 1021, .lines = 1001, .isCells = true};
  constexpr BoardSetup kBoards[] = {{.reels = 2 * kReels, .rows = kRows},
                                    {.reels = 2 * kReels, .rows = kRows, .strips = 1011},
                                    {.rows = kRows, .strips = 1012, .lines = 1011},
                                    kCells,
                                    kCells};
  std::vector<Symbol> symbols;
  for (const int id : kPlainSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    board->WinShowPeriod = 1;
    AddTallSymbols(*board, kMachine, kTurkey, SymbolType::Normal);
    SetSymbolFactory(*board, [](int id) { return SpecialSymbol(id); });
  }
  for (const int board : {BaseBoards, FreeBoth}) LayInTwoRows(*boards[std::size_t(board)]);
  for (const int board : {BaseBoards, FreeBoth, FreeOne}) frames->AddLayerTo(*boards[std::size_t(board)]);
  return boards;
}

MachineState* UITheme_10028::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

// ---- Frames and lamps, saved for each bet ----

void UITheme_10028::ShowFrames(std::int64_t bet, bool pops) {
  const BetFrames own = FramesAt(*GetModel<ISlotGameModel>(), bet);
  frames->Show(BoardAt(BaseBoards), own.spins != kSpinsToWild ? own.cells : std::vector<Cell>(), pops);
}

void UITheme_10028::ShowSpinCount(int spins) {
  for (int i = 0; i < kSpinsToWild; ++i) lamps[i]->SetActive(i < spins);
}

// ---- The turkeys ----

void UITheme_10028::ShowTurkeys() {
  StickyCells& turkeys = turkeys_.try_emplace(Shown(), Board(), UILineAnimType::SymbolBefore).first->second;
  turkeys.Set({});
  for (const TallPart& turkey : TurkeysOn(Board().gameResult.FinalValues))
    turkeys.Put(turkey.at, turkey.part, {1, turkey.rows});
}
void UITheme_10028::RemoveTurkeys(int board) {
  if (const auto turkeys = turkeys_.find(board); turkeys != turkeys_.end()) turkeys->second.Set({});
}

// ---- Effects ----

Task<> UITheme_10028::BigWinEffect() {
  constexpr float kPauseAfterFeature = 1.5F;
  const bool isAfterFreeGames = State() == FeatureNone && GetModel<ISlotGameModel>()->HasFreeGameInSpin;
  if (IsBonusOver() || isAfterFreeGames) co_await DelayManager::WaitTimeAsync(kPauseAfterFeature);
  co_await MachineView::BigWinEffect();
}

}  // namespace Theme10028
