#include "themes/theme10021/mine_board.h"

#include "engine/draw/art.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_sort.h"
#include "slot/config/config_rows.h"
#include "slot/machine/boards.h"
#include "slot/machine/flights.h"
#include "slot/social/player_symbols.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10021/define.h"
#include "ui/panels/panel_transitions.h"

using namespace LuckMine;

namespace Theme10021 {

namespace {

constexpr const char *kTurns = "th10021_social_spin_wheel", *kHopes = "th10021_social_extra_rewards";
constexpr int kCellSize = 92, kCellDistance = 98, kFloorGap = 20;
constexpr int kFloorHigh = 2 * kCellDistance + kFloorGap;

// Two rows on each floor, and one on the highest.
constexpr int RowsOf(int floor) { return floor + 1 < kFloors ? 2 : 1; }
constexpr int InRow(int floor) { return kPlan[std::size_t(floor)].cells / RowsOf(floor); }
constexpr int RowOf(int cell) {
  const int floor = FloorOf(cell);
  return floor * 2 + (cell - kPlan[std::size_t(floor)].first) / InRow(floor);
}
Vec2 PlaceOf(int cell) {
  const int floor = FloorOf(cell), inRow = InRow(floor), row = RowOf(cell);
  const int column = (cell - kPlan[std::size_t(floor)].first) % inRow;
  return {(float(column) - float(inRow - 1) / 2) * kCellDistance,
          (float(row) + 0.5F) * kCellDistance + float(floor * kFloorGap)};
}

// --- What lands in a cell ---

// Numbers of the symbols' pictures. All players' symbols use SpotLook.
enum Looks { BlankLook = 5000, SpinLook, BombLook, SpotLook };
// Spots are the players' symbols: spot 1 is symbol 2001, spot 2 is symbol 2002.
constexpr int kFirstSpot = 2000;

int OnReel(int lands) { return IsSpot(lands) ? kFirstSpot + lands : std::max(lands, int(kBlank)); }
Symbol Row(int id, int look) { return SymbolOf(kMachine, id, SymbolType::Normal, look); }
int Any() {
  constexpr int kTicketOneIn = 12;
  const int ticket = Random::Int(0, kTicketOneIn);
  return ticket == 0 ? int(kBomb) : ticket == 1 ? int(kMoreSpin) : OnReel(Random::Int(0, kSpots) + 1);
}

Slot2::TWheelInfo WheelOf(int rows, const std::function<int(int cell)>& symbol) {
  Slot2::TWheelInfo wheel;
  for (int cell = 0; cell < kCells; ++cell) {
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(symbol(cell));
    wheel.reels.push_back(std::move(column));
  }
  return wheel;
}

}  // namespace

std::vector<SymbolLook> MineLooks() {
  constexpr float kSize = 84;
  const char* const kBlank = "theme10021/symbol_5000";
  return {{.symbol = BlankLook, .size = kSize},
          {.symbol = SpinLook, .size = kSize},
          {.symbol = BombLook, .size = kSize},
          PlayerLook({.symbol = SpotLook, .sprite = kBlank, .size = kSize}, kFirstSpot + 1)};
}

// --- The shaft ---

void MineBoard::Build() {
  for (int floor = 0; floor < kFloors; ++floor) {
    Node* const plate = pbFloor.Make();
    plate->SetHeight(float(RowsOf(floor) * kCellDistance + 4));
    plate->anchoredPosition = {0, float(floor * kFloorHigh) - 2};
    plate->FindDeep("Times")->Get<Text>()->SetText("X" + std::to_string(kPlan[std::size_t(floor)].times));
    plate->FindDeep("Heap")->SetActive(floor < kTopFloor);
    floors_.push_back(plate);
  }
  for (int cell = 0; cell < kCells; ++cell) {
    pbBed.Make(beds.Get())->anchoredPosition = PlaceOf(cell);
    Node* const front = pbFront.Make(fronts.Get());
    front->anchoredPosition = PlaceOf(cell);
    fronts_.push_back(front);
  }
  BuildReels();
}

void MineBoard::BuildReels() {
  SlotGame& board = *reels->GetOrAdd<SlotGameEx>();
  board_ = &board;
  board.mIsNeedSendCommond = false;
  board.RowCount = board.AddTopCount = 1;
  board.AddBelowCount = 3;
  board.SymbolSize = kCellSize;
  board.MarginSize = 0;
  board.SymbolAddList({Row(kBlank, BlankLook), Row(kMoreSpin, SpinLook), Row(kBomb, BombLook)});
  SetSymbolFactory(board, [](int id) { return Row(id, SpotLook); });
  board.onReelStop = [this](int reel) { Stopped(reel); };

  auto* const sort = reels->GetOrAdd<SlotSort>();
  sort->slotGame = &board;
  sort->SetReelCount(kCells);
  for (int cell = 0; cell < kCells; ++cell) {
    Node& window = *sort->reelsParents[std::size_t(cell)];
    window.SetSize({kCellSize, kCellSize});
    window.anchoredPosition = PlaceOf(cell);
  }
  board.SetLineAnimParent(*Node::Create("UILineAnim", board.node));
  BEObjectPool::CreateStartupPools();
  std::vector<BaseFixReel> standing;
  std::vector<BaseRandomReel> rolling;
  for (int cell = 0; cell < kCells; ++cell) {
    std::vector<int> strip;
    for (int i = 0; i < 6; ++i) strip.push_back(Any());
    standing.push_back({.reelID = cell, .symbolList = std::vector(5, int(kBlank))});
    rolling.push_back({.reelID = cell, .symbolList = std::move(strip)});
  }
  board.ApplyLocalResult(standing, rolling, false);
  board.ControlShow(true);
}

void MineBoard::ScrollTo(int floor, float seconds) {
  const Node& window = *shaft->Parent();
  const float lowest = window.Size().y - shaft->Size().y, below = -float(floor * kFloorHigh);
  const Vec2 place{shaft->anchoredPosition.x, std::max(lowest, below)};
  Tweens::Kill(shaft.Get());
  if (seconds <= 0)
    shaft->anchoredPosition = place;
  else
    AnchorMoveTo(*shaft, place, seconds)->SetEase(Ease::InOutQuad);
  AnchorMoveTo(*miner, {miner->anchoredPosition.x, float(floor * kFloorHigh)}, std::max(seconds, 0.1F));
}

void MineBoard::ShowOpen(const Mine& mine, bool isLucky) {
  for (int cell = 0; cell < kCells; ++cell) {
    const Node& front = *fronts_[std::size_t(cell)];
    ShowSoftly(*front.Find("Rock"), !mine.IsInPlay(cell, isLucky));
    ShowSoftly(*front.Find("Hit"), !isLucky && mine.isHit[std::size_t(cell)] && FloorOf(cell) >= mine.floor);
  }
}

void MineBoard::Explode(int bomb) {
  const int floor = FloorOf(bomb);
  board_->Reels[std::size_t(bomb)]->ReplaceSymbol(0, kBlank);
  const Floor& row = kPlan[std::size_t(floor)];
  for (int cell = row.first; cell < row.first + row.cells; ++cell) {
    Node& front = *fronts_[std::size_t(cell)];
    front.Find("Hit")->SetActive(true);
    Node* const blast = AddImage(&front, "Blast", {kCellSize, kCellSize}, StandInSprite("💥"))->node;
    blast->scale = {0.2F, 0.2F, 1};
    Sequence(*blast)
        ->Append(ScaleTo(*blast, 1.4F, 0.4F)->SetEase(Ease::OutBack))
        ->AppendInterval(0.4F)
        ->AppendCallback([blast = Ref(blast)] { blast->DestroyLater(); });
  }
  PunchScale(*floors_[std::size_t(floor)], {0.08F, 0.08F, 0}, 0.6F, 4);
}

void MineBoard::FlySpin(int cell, const Node& to) {
  UISGReel& reel = *board_->Reels[std::size_t(cell)];
  if (const Node* const symbol = reel.RowAt(0)) FlyCopy(*symbol, symbol->Position(), to);
  reel.ReplaceSymbol(0, kBlank);
}

void MineBoard::Rob(int floor, const Node& to) {
  Node& heap = floor + 1 == kFloors ? *topGold : *floors_[std::size_t(floor)]->FindDeep("Heap");
  if (heap.ActiveSelf()) FlyCopy(heap, heap.Position(), to);
  heap.SetActive(false);
}

void MineBoard::ShowTimes(int cell, int times) {
  constexpr float kGrowTime = 0.3F, kShowTime = 0.9F;
  Node* const badge = fronts_[std::size_t(cell)]->Find("Badge");
  badge->Get<Text>()->SetText("X" + std::to_string(times));
  badge->SetActive(true);
  badge->scale = {0.2F, 0.2F, 1};
  Sequence(*badge)
      ->Append(ScaleTo(*badge, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(kShowTime)
      ->AppendCallback([badge] { badge->SetActive(false); });
}

// --- A spin ---

Task<> MineBoard::Spin(std::vector<int> cells) {
  constexpr float kRowInterval = 0.4F;
  cells_ = std::move(cells);
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  const auto starts = board_->GetStartSpinConfig([&](int cell) {
    ReelStartCfg cfg = rules->GetCommonReelStartCfg(cell, kCellSize);
    cfg.locked = cells_[std::size_t(cell)] == kClosed;
    return cfg;
  });
  const auto stops = board_->GetStopSpinConfig([&](int cell) {
    ReelStopCfg cfg = rules->GetCommonReelStopCfg(0, kCellSize, 0, 0);
    cfg.stopDelay = float(RowOf(cell) + 1) * kRowInterval;
    return cfg;
  });
  const auto any = [](int) { return Any(); };
  SlotSound::Instance().PlaySound(kTurns);
  co_await SpinSideBoard(*board_,
                         {.Wheel = WheelOf(1, [&](int cell) { return OnReel(cells_[std::size_t(cell)]); }),
                          .UpWheel = WheelOf(board_->AddTopCount, any),
                          .DownWheel = WheelOf(board_->AddBelowCount, any)},
                         starts, stops);
  SlotSound::Instance().StopSound(kTurns);
}

void MineBoard::Await(int cell) {
  Node& hope = *fronts_[std::size_t(cell)]->Find("Hope");
  hope.SetActive(true);
  hope.scale = {1, 1, 1};
  ScaleTo(hope, 1.25F, 0.3F)->SetLoops(-1, Loop::Yoyo)->SetTarget(hope);
  SlotSound::Instance().PlaySound(kHopes);
}

void MineBoard::Flash(int cell) { PunchScale(*fronts_[std::size_t(cell)]->Find("Hit"), {0.5F, 0.5F, 0}, 0.8F, 3); }

bool MineBoard::IsRowEmpty(int cell) const {
  for (int other = 0; other < kCells; ++other)
    if (RowOf(other) == RowOf(cell) && cells_[std::size_t(other)] > kBlank) return false;
  return true;
}

void MineBoard::Stopped(int cell) {
  if (Node* const hope = fronts_[std::size_t(cell)]->Find("Hope"); hope->ActiveSelf()) {
    Tweens::Kill(hope);
    hope->SetActive(false);
    SlotSound::Instance().StopSound(kHopes);
  }
  const int lands = cells_.empty() ? int(kClosed) : cells_[std::size_t(cell)];
  if (lands == kBlank && IsRowEmpty(cell)) SlotSound::Instance().PlayReelStopWithInterval();
  if (lands == kClosed || lands == kBlank) return;
  fronts_[std::size_t(cell)]->Find("Hit")->SetActive(true);
  if (onLanded) onLanded(cell, lands);
}

}  // namespace Theme10021
