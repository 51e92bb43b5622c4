#include "themes/theme10053/ring.h"

#include "engine/frame.h"
#include "engine/time.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/flights.h"
#include "slot/machine/spins_left.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10053/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10053 {

static constexpr std::array<Cell, kCellsAroundTrain> kRing = {
    {{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}}};

Grid AroundTheTrain(std::span<const int> ring) {
  Grid board(3, std::vector<int>(3));
  board[1][1] = kTrain;
  for (std::size_t i = 0; i < std::min(ring.size(), kRing.size()); ++i)
    board[std::size_t(kRing[i].x)][std::size_t(kRing[i].y)] = ring[i];
  return board;
}

void Ring::Init(SlotGame& board) {
  constexpr float kInterval = 0.2F;  // seconds between the landing of two cells
  cells_ = &AddCellBoard(board, 3, 3, 1041);
  cells_->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStopWithInterval(kReelSound); };
  cells_->later = [](Cell at) { return kInterval * float(std::ranges::find(kRing, at) - kRing.begin() + 1); };
  cells_->onLanded = [this](Cell, int, Node&) {
    SlotSound::Instance().PlaySoundWithInterval("th10053_feature_scatter", 1);
    CountCoins();
    ShowSpins(HoldRules().spins);
  };
  buttonStop->Click([this] { SendCommand<ButtomStopCommand>(); });
}

void Ring::ShowSpins(int left) {
  spins->SetActive(left >= 0 && cells_->OpenCells() > 0);
  textSpins->SetText(SpinsLeftWords(left));
}

void Ring::CountCoins() {
  const int coins = kCellsAroundTrain - cells_->OpenCells();
  textCount->SetText(std::to_string(coins) + " / " + std::to_string(kCellsAroundTrain));
  if (coins == 0)
    count->SetActive(false);
  else if (!count->ActiveSelf())
    FadeIn(*count);
}

void Ring::Turn(int shown) {
  Theme10053::Play("feature_spin");
  if (cells_->OpenCells() == 1) PlayLastCellSound("feature_last");
  ShowSpins(SpinsLeft(boards_, shown) - 1);
  buttonStop->Show(true);
}

Task<> Ring::Landed(int shown) {
  constexpr float kPause = 2.167F;
  buttonStop->Show(false);
  SlotSound::Instance().StopSound("th10053_feature_spin");
  EndLastCellSound("feature_last");
  ShowSpins(SpinsLeft(boards_, shown));
  co_await WaitTimeAsync(kPause);
  if (shown + 1 < int(boards_.size())) Turn(shown);
}

void Ring::Show(std::vector<Grid> boards, int shown) {
  boards_ = UntilOver(std::move(boards));
  sum->SetActive(false);
  shown = std::min(shown, int(boards_.size()) - 1);
  cells_->Show(boards_[std::size_t(shown)]);
  CountCoins();
  ShowSpins(SpinsLeft(boards_, shown));
}

Task<> Ring::Play(std::vector<Grid> boards, SavedProgress<>& place) {
  constexpr float kCallTime = 1, kMinStartTime = 1.5F;
  Show(std::move(boards), place.Get());
  const int first = std::min(place.Get(), int(boards_.size()) - 1);
  if (first == 0) {
    const double shown = Time::Now();
    ::After(*this, kCallTime, [] { Theme10053::Play("Dragon_Train_Awarded"); });
    buttonStart->Show(true);
    co_await AwaitTap({buttonStart.Get()});
    buttonStart->Show(false);
    Theme10053::Play("feature_star");
    co_await WaitTimeAsync(float(shown + kMinStartTime - Time::Now()));
  }
  if (first + 1 < int(boards_.size())) Turn(first);
  co_await PlayBoards(*cells_, boards_, place, {.column = 0}, [this](int shown) { return Landed(shown); });
  spins->SetActive(false);
}

// Adds up the values of the coins one by one, clockwise.
Task<> Ring::Gather(std::int64_t bet) {
  constexpr float kTurnTime = 0.6F, kEntryTime = 0.5F, kFadeTime = 0.3F, kInterval = 1.4F, kPause = 0.5F;
  constexpr int kDigits = 3;
  int tenths = 0;
  const auto show = [&] { textSum->SetText(Coins::TransSymbolValue(bet * tenths / 10, kDigits)); };
  co_await WaitTimeAsync(kTurnTime);
  textSum->SetText("");
  count->SetActive(false);
  sum->SetActive(true);
  Theme10053::Play("feature_result");
  co_await WaitTimeAsync(kEntryTime);
  for (const Cell at : kRing) {
    const int symbol = boards_.back()[std::size_t(at.x)][std::size_t(at.y)];
    if (symbol == 0) continue;
    Node* const coin = cells_->Held().At(at);
    FadeCoin(coin);
    co_await WaitTimeAsync(kFadeTime);
    Theme10053::Play("feature_fly");
    if (coin) FlyCopy(*coin, coin->Position(), *sum);
    co_await WaitTimeAsync(kCopyFlies);
    Theme10053::Play("feature_hit");
    PunchScale(*sum, {0.15F, 0.15F, 0}, 0.3F, 1);
    tenths += TenthsOf(symbol);
    show();
    co_await WaitTimeAsync(kInterval - kFadeTime - kCopyFlies);
  }
  co_await WaitTimeAsync(kPause);
}

Task<> Ring::Leave(std::function<Node*()> train) {
  constexpr float kGrowTime = 0.5F, kPause = 0.4F, kFlightTime = 0.7F, kLargeScale = 1.4F;
  Theme10053::Play("coin_win");
  ScaleTo(*sum, kLargeScale, kGrowTime);
  co_await WaitTimeAsync(kGrowTime + kPause);
  const Vec3 from = sum->Position();
  Node* const to = train();
  if (to) FlyCopy(*sum, from, *to, {}, kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
  Theme10053::Play("feature_hit");
  sum->scale = {1, 1, 1};
  sum->SetActive(false);
  cells_->Release();
}

}  // namespace Theme10053
