#include "themes/theme10053/ring.h"

#include "rules/hold_spins.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/flights.h"
#include "slot/machine/spins_left.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10053/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/panels/comings.h"

namespace Theme10053 {

static constexpr std::array<Cell, kSmall> kRing = {{{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}}};

Grid AroundTheTrain(std::span<const int> ring) {
  Grid board(3, std::vector<int>(3));
  board[1][1] = kTrain;
  for (std::size_t i = 0; i < std::min(ring.size(), kRing.size()); ++i)
    board[std::size_t(kRing[i].x)][std::size_t(kRing[i].y)] = ring[i];
  return board;
}

void Ring::Init(SlotGame& board) {
  cells_ = &AddCells(board, 3, 3, 1041);
  cells_->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStopWithInterval(kReelSound); };
  cells_->onLanded = [this](Cell, int, Node&) {
    SlotSound::Instance().PlaySoundWithInterval("th10053_feature_scatter", 1);
    CountCoins();
    ShowSpins(HoldRules().spins);
  };
}

void Ring::ShowSpins(int left) {
  spins->SetActive(left >= 0 && cells_->OpenCells() > 0);
  textSpins->SetText(SpinsLeftWords(left));
}

// From the first one on.
void Ring::CountCoins() {
  const int coins = kSmall - cells_->OpenCells();
  textCount->SetText(std::to_string(coins) + " / " + std::to_string(kSmall));
  if (coins == 0)
    count->SetActive(false);
  else if (!count->ActiveSelf())
    FadeIn(*count);
}

Task<> Ring::Ready(int shown) {
  constexpr float kPause = 0.7F;
  const int left = SpinsLeft(boards_, shown);
  SlotSound::Instance().StopSound("th10053_feature_spin");
  EndLast("feature_last");
  ShowSpins(left);
  co_await MachineState::Pass(kPause);
  if (shown + 1 >= int(boards_.size())) co_return;
  Theme10053::Play("feature_spin");
  if (cells_->OpenCells() == 1) AwaitLast("feature_last");
  ShowSpins(left - 1);
}

Task<> Ring::Play(std::vector<Grid> boards, KeptPlace<>& place) {
  constexpr float kSeen = 0.8F;
  Theme10053::Play("feature_star");
  boards_ = UntilOver(std::move(boards));
  sum->SetActive(false);
  const int first = std::min(place.Get(), int(boards_.size()) - 1);
  cells_->Show(boards_[std::size_t(first)]);
  CountCoins();
  ShowSpins(SpinsLeft(boards_, first));
  co_await MachineState::Pass(kSeen);
  co_await Ready(first);
  co_await WalkBoards(*cells_, boards_, place, {.first = 0.6F, .column = 0, .cell = 0.15F, .lastCell = 1.5F},
                      [this](int shown) { return Ready(shown); });
  spins->SetActive(false);
}

// One after the other, the way around.
Task<> Ring::Gather(std::int64_t bet) {
  constexpr float kEach = 0.9F, kRests = 1;
  constexpr int kDigits = 12;
  int tenths = 0;
  const auto show = [&] { textSum->SetText(Coins::TransGoldValue(bet * tenths / 10, kDigits)); };
  show();
  count->SetActive(false);
  sum->SetActive(true);
  MachineState::TakeTime();
  Theme10053::Play("feature_result");
  for (const Cell at : kRing) {
    const int symbol = boards_.back()[std::size_t(at.x)][std::size_t(at.y)];
    Node* const coin = cells_->Held().At(at);
    if (symbol == 0) continue;
    if (coin && !MachineState::IsHurried()) {
      Theme10053::Play("feature_fly");
      FlyCopy(*coin, coin->Position(), *sum);
      co_await MachineState::Pass(kCopyFlies);
      Theme10053::Play("feature_hit");
      PunchScale(*sum, {0.15F, 0.15F, 0}, 0.3F, 1);
    }
    Pale(coin);
    tenths += TenthsOf(symbol);
    show();
    co_await MachineState::Pass(kEach - kCopyFlies);
  }
  co_await MachineState::Pass(kRests);
  sum->SetActive(false);
  cells_->Release();
}

}  // namespace Theme10053
