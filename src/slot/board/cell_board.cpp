#include "slot/board/cell_board.h"

#include "engine/draw/art.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "sdk/net/net_work.h"
#include "slot/board/reel_cfg.h"
#include "slot/board/rolling_copies.h"
#include "slot/board/sticky_cells.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

namespace {

constexpr int kFiller = -1;  // a random symbol that rolls by

// Returns hidden rows of random symbols.
Slot2::TWheelInfo Fillers(std::size_t reels, int rows) {
  Slot2::TWheelInfo wheel;
  for (std::size_t i = 0; i < reels; ++i)
    wheel.reels.push_back(Slot2::TReelInfo{.symbols = std::vector(std::size_t(rows), kFiller)});
  return wheel;
}

bool IsConnected() { return GameSDK::Net().GetCurConnectStatue(); }

}  // namespace

CellBoard::CellBoard() = default;
CellBoard::~CellBoard() = default;

int CellBoard::OpenCells() const { return columns_ * rows_ - int(held_->All().size()); }

void CellBoard::Lay(SlotGame& board, int columns, int rows, Vec2 step) {
  board_ = &board;
  columns_ = columns, rows_ = rows, step_ = step;
  if (!mayLand) mayLand = IsConnected;
  while (!board.Reels.empty()) board.RemoveReel();
  board.setInstance = board.mIsNeedSendCommond = false;
  board.RowCount = 1;
  board.cellRows = rows;
  board.onReelStop = [this](int reel) { Stopped(CellOf(reel)); };

  sort_ = board.node->GetOrAdd<SlotSort>();
  sort_->slotGame = &board;
  sort_->SetArrangeByCol(true);
  sort_->SetReelHorizontalType(SlotSort::ReelHorizontalType::ALIGN_CENTER);
  sort_->SetReelHorizontalSpace(int(step.x));
  sort_->SetReelVerticalSpace(int(step.y));
  sort_->SetReelCount(columns * rows);
  sort_->SetReelCellCount(rows);
  const float top = step.y * float(rows - 1) / 2;
  sort_->SetReelParentOffset(0, columns * rows - 1, {0, float(board.SymbolSize) / 2 + top});
  board.LineAnim()->node->SetAsLastSibling();  // animated symbols are drawn in front of the cells
  held_ = std::make_unique<StickyCells>(board, UILineAnimType::SymbolAfter2);
}

void CellBoard::Dim() {
  constexpr float kMargin = 6;
  Image* const shade =
      AddImage(board_->node, "Dim", {step_.x * float(columns_) - kMargin, step_.y * float(rows_) - kMargin});
  shade->color = {0.03F, 0.02F, 0.1F, 0.6F};
  shade->rayTarget = false;
  Node* const above = Node::Create("Landing", board_->node);
  board_->LineAnim()->node->SetAsLastSibling();
  landing_ = std::make_unique<RollingCopies>(*board_, *above, [this](int reel) {
    const Vec2 middle = board_->node->FromWorld(PlaceOf(CellOf(reel)));
    return Rect{middle.x - step_.x / 2, middle.y - step_.y / 2, step_.x, step_.y};
  });
}

void CellBoard::OnLateFrame() {
  if (!landing_ || !board_) return;
  const auto& landing = board_->gameResult.FinalValues;
  landing_->Follow([&](int reel, int symbol) {
    return symbol > 0 && std::size_t(reel) < landing.size() && landing[std::size_t(reel)].front() == symbol;
  });
}

static void Strike(Node& coin) {
  constexpr float kSwellTime = 0.08F, kSettleTime = 0.2F, kSwellScale = 1.2F, kGlow = 1.7F;
  const Vec3 size = coin.scale;
  Sequence(coin)->Append(ScaleTo(coin, size * kSwellScale, kSwellTime))->Append(ScaleTo(coin, size, kSettleTime));
  Image* const glow = AddImage(&coin, "Struck", coin.Size() * kGlow, StandInSprite("glow"));
  glow->rayTarget = false;
  glow->node->SetAsFirstSibling();
  FadeTo(*glow, 0, kSwellTime + kSettleTime)->SetEase(Ease::InQuad)->OnComplete([glow] { glow->node->DestroyLater(); });
}

void CellBoard::Stopped(Cell at) {
  const int symbol = board_->gameResult.GetSymbolValue(ReelOf(at), 0);
  if (symbol <= 0) {
    if (onEmpty) onEmpty(at);
    return;
  }
  Node* const held = held_->Put(at, symbol);
  ShowWindow(at, false);
  if (held && landing_) Strike(*held);
  if (onLanded && held) onLanded(at, symbol, *held);
}

void CellBoard::Show(const Grid& grid) {
  std::map<Cell, int> all;
  for (int x = 0; x < columns_; ++x)
    for (int y = 0; y < rows_; ++y) {
      const int symbol = grid.at(std::size_t(x)).at(std::size_t(y));
      if (symbol != 0) all[{x, y}] = symbol;
      ShowWindow({x, y}, symbol == 0);
      board_->Reels[std::size_t(ReelOf({x, y}))]->SetSymbolRandom();
    }
  held_->Set(all);
}

void CellBoard::ShowBelow(Cell at) { ShowSoftly(*sort_->reelsParents.at(std::size_t(ReelOf(at))), true); }

void CellBoard::Release() {
  held_->FadeAll();
  for (int x = 0; x < columns_; ++x)
    for (int y = 0; y < rows_; ++y) ShowWindow({x, y}, true);
}

void CellBoard::Release(Cell at) {
  held_->Take(at);
  // The reel behind the symbol still shows it, and would light it up again as it starts to roll.
  const auto reel = std::size_t(ReelOf(at));
  board_->Reels.at(reel)->SetSymbolRandom();
  if (auto& landed = board_->gameResult.FinalValues; reel < landed.size()) landed[reel] = {kFiller};
  ShowWindow(at, true);
}

std::vector<SlotStopSpinCfg> CellBoard::Stops(Pace pace) const {
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  const auto openBefore = [this](int reel) {
    const auto isOpen = [this](int other) { return !held_->All().contains(CellOf(other)); };
    return std::ranges::count_if(std::views::iota(0, reel), isOpen);
  };
  return board_->GetStopSpinConfig([&](int reel) {
    ReelStopCfg cfg = rules->GetCommonReelStopCfg(0, board_->SymbolSize, 0, 0);
    const float own = later ? later(CellOf(reel)) : 0;
    const float delay = own + pace.late + float(reel / rows_) * pace.column + float(reel + 1) * pace.cell +
                        float(openBefore(reel) + 1) * pace.open;
    cfg.stopDelay = delay / cfg.mulSpeed;
    if (OpenCells() == 1) cfg.stopDelay += pace.lastCell;
    return cfg;
  });
}

Task<> CellBoard::Spin(Grid next, Pace pace) {
  return SpinTo([next = std::move(next)] { return next; }, pace);
}

Task<> CellBoard::SpinTo(std::function<Grid()> next, Pace pace) {
  co_await SlotGame::AfterEntryPopUps();
  if (!board_) co_return;
  const auto starts = board_->GetStartSpinConfig([&](int reel) {
    ReelStartCfg cfg = GetSystem<ISlotGameSystem>()->GetCommonReelStartCfg(reel, board_->SymbolSize);
    cfg.locked = held_->All().contains(CellOf(reel)) || (rests && rests(CellOf(reel)));
    return cfg;
  });
  if (board_->StartSpin(&starts) != SlotReturnCode::Success) co_return;
  co_await DelayManager::WaitTimeAsync(pace.first);
  while (board_ && board_->InSpin && !mayLand()) co_await NextFrame();
  if (!board_ || !board_->InSpin) co_return;  // the spin was cancelled, or the player has left

  Slot2::TWheelInfo wheel;
  board_->gameResult.FinalValues.clear();
  Grid grid = next();
  grid.resize(std::size_t(columns_));  // a cell without a result would turn for ever
  for (std::vector<int>& column : grid) {
    column.resize(std::size_t(rows_));
    for (const int symbol : column) {
      board_->gameResult.FinalValues.push_back({symbol == 0 ? kFiller : symbol});
      wheel.reels.push_back(Slot2::TReelInfo{.symbols = board_->gameResult.FinalValues.back()});
    }
  }
  // Shared with the callback, which may outlive this task.
  const auto stopped = std::make_shared<Promised<bool>>(*this);
  board_->StopSpin({.Wheel = std::move(wheel),
                    .UpWheel = Fillers(board_->Reels.size(), board_->AddTopCount),
                    .DownWheel = Fillers(board_->Reels.size(), board_->AddBelowCount)},
                   false, Stops(pace), [stopped] { stopped->Set(true); });
  co_await *stopped;
  co_await NextFrame();  // the spin ends one frame after the callback
}
