#include "slot/machine/boards.h"

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/object_pool.h"
#include "slot/board/reel_cfg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/systems/turn.h"
#include "slot/views/win_line_light.h"
#include "ui/delay_manager.h"

// --- Creating boards ---

static SlotGame& BoardOf(const BoardSetup& setup, Node& place, const std::vector<Symbol>& symbols) {
  constexpr int kUsualCell = 140;
  constexpr float kLineSeen = 3;
  place.SetActive(true);
  auto* const board = place.GetOrAdd<SlotGame>();
  board->setInstance = false;
  board->SymbolSize = place.Size().x > 0 ? int(place.Size().x) / setup.reels : kUsualCell;
  board->MarginSize = 0;
  board->WinShowPeriod = kLineSeen;
  board->SymbolAddList(symbols);
  if (setup.isCells) {
    board->RowCount = 1;
    board->mIsNeedSendCommond = false;
  } else {
    board->RowCount = setup.rows;
    board->ClosedRows = setup.closedRows;
    // A reel's speed while it stops depends on its number of rows, so small boards get more hidden rows.
    board->AddBelowCount = std::max(2, 6 - setup.rows);
    board->bShowFirstStop = true;
    board->SetReelCount(setup.reels);
  }
  board->SetLineAnimParent(*Node::Create("UILineAnim", board->node));
  WinLineLight::AddTo(*board);
  BEObjectPool::CreateStartupPools();
  if (!setup.isCells) LoadReels(*board, setup.strips, setup.lines);
  place.SetActive(false);
  return *board;
}

void SetSymbolFactory(SlotGame& board, std::function<Symbol(int id)> make) {
  board._symbolNotFindBack = [make = std::move(make), made = std::map<int, Symbol>()](int id) mutable {
    const auto known = made.find(id);
    return known != made.end() ? &known->second : &made.emplace(id, make(id)).first->second;
  };
}

std::vector<Ref<SlotGame>> BoardsOf(std::span<const BoardSetup> setups, Elements<Node>& places,
                                    const std::vector<Symbol>& symbols) {
  const Ref<SlotGame> current = SlotGame::instance;
  std::vector<Ref<SlotGame>> boards;
  for (int i = 0; i < int(setups.size()); ++i) boards.push_back(&BoardOf(setups[std::size_t(i)], *places[i], symbols));
  if (current) SlotGame::instance = current;
  return boards;
}

// --- Symbols on the reels ---

void LoadReels(SlotGame& board, int strips, int lines) {
  board.ForgetWins();
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  const auto fixed = cfg.GetFixReelList(strips);
  board.ApplyLocalResult(fixed, cfg.GetRandomReelList(strips), fixed.empty());
  board.ApplyWinLine(cfg.GetLineWinConfig(lines));
  board.ApplyFirstUpDownWheel(cfg.GetBaseUpDownConfig(strips));
  board.SetReelReplaceWeight(cfg.GetSymbolReplaceList(strips));
}

CellBoard& AddCellBoard(SlotGame& board, int columns, int rows, int strips) {
  const auto size = float(board.SymbolSize);
  auto* const cells = board.node->Add<CellBoard>();
  cells->Lay(board, columns, rows, {size, size});
  cells->Dim();
  LoadReels(board, strips, strips);
  return *cells;
}

Slot2::TWheelInfo PlainRows(const SlotGame& board, int rows) {
  std::vector<int> plain;
  for (const Symbol& symbol : board.Symbols)
    if (symbol.type == SymbolType::Normal) plain.push_back(symbol.value);
  Slot2::TWheelInfo wheel;
  for (std::size_t reel = 0; reel < board.Reels.size() && !plain.empty(); ++reel) {
    std::vector<int> own = board.Reels[reel]->localResultCfg.LocalRandomValues;
    std::erase_if(own, [&](int symbol) { return std::ranges::count(plain, symbol) == 0; });
    if (own.empty()) own = plain;
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(own[std::size_t(Random::Int(0, int(own.size())))]);
    wheel.reels.push_back(std::move(column));
  }
  return wheel;
}

static msg::Sub<Slot2::TWheelInfo> AsHighAs(const SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& wheel) {
  const int missing =
      board.RowCount - board.ClosedRows - (wheel->reels.empty() ? 0 : int(wheel->reels.front()->symbols.size()));
  if (missing <= 0 || board.cellRows > 0) return wheel;
  const Slot2::TWheelInfo above = PlainRows(board, missing);
  auto high = msg::Clone(*wheel);
  for (std::size_t i = 0; i < std::min(high->reels.size(), above.reels.size()); ++i)
    high->reels[i]->symbols.insert(high->reels[i]->symbols.begin(), above.reels[i]->symbols.begin(),
                                   above.reels[i]->symbols.end());
  return high;
}

void ShowReels(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& told) {
  if (!told) return;
  const msg::Sub<Slot2::TWheelInfo> wheel = AsHighAs(board, told);
  board.gameResult.FinalValues = board.GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(wheel, 0, 0);
  board.FastResetResult({.Wheel = wheel,
                         .UpWheel = PlainRows(board, board.AddTopCount),
                         .DownWheel = PlainRows(board, board.AddBelowCount)});
}

Task<> SpinSideBoard(SlotGame& board, CommonSpinResult result, std::vector<SlotStartSpinCfg> starts,
                     std::vector<SlotStopSpinCfg> stops, float turns, std::function<bool()> mayLand) {
  if (!result.Wheel || result.Wheel->reels.empty()) throw std::runtime_error("a spin without a result");
  board.mIsNeedSendCommond = false;
  if (board.StartSpin(starts.empty() ? nullptr : &starts) != SlotReturnCode::Success) co_return;
  const Ref<SlotGame> turning = &board;
  if (turns > 0) co_await DelayManager::WaitTimeAsync(turns);
  while (turning && turning->InSpin && mayLand && !mayLand()) co_await NextFrame();
  if (!turning || !turning->InSpin) co_return;  // the spin was cancelled, or the player has left
  const auto stopped = std::make_shared<Promised<bool>>(board);
  board.gameResult.FinalValues = board.GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(result.Wheel, 0, 0);
  board.StopSpin(result, false, std::move(stops), [stopped] { stopped->Set(true); });
  co_await *stopped;
  co_await NextFrame();  // the spin ends one frame after the callback
}
