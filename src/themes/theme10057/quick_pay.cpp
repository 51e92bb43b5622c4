#include "themes/theme10057/quick_pay.h"

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10057 {

void TurnInto(SlotGame& board, Cell at, int symbol) {
  board.ReplaceSymbol(at.x, at.y, symbol);
  Node* const turned = board.GetCell(at.x, at.y);
  if (!turned) return;
  turned->scale = {0.2F, 0.2F, 1};
  ScaleTo(*turned, 1, 0.3F)->SetEase(Ease::OutBack);
}

static Task<> ShowPrizeFor(int quickHits, std::int64_t prize, msg::Sub<Slot2::TJpWin> jackpot) {
  Play("winner_result");
  if (jackpot) co_return co_await ShowJackpot(jackpot);
  Play("mg_quick");
  constexpr float kExitTime = 0.9F;
  co_await ShowDialog(
      {.panel = "UIQuickDialog_10057",
       .kind = FeatureDialog::Collect,
       .win = prize,
       .exitTime = kExitTime,
       .fill = [quickHits](Node& dialog) {
         dialog.FindDeep("CollectTitle")->Get<Text>()->SetText(std::to_string(quickHits) + " QUICK HITS");
       }});
}

Task<> PayQuickHits(UITheme_10057& theme, std::vector<msg::Sub<Slot2::TJpWin>> jackpots) {
  constexpr float kShowTime = 2, kRollTime = 0.6F, kInterval = 0.5F;
  SlotGame& board = theme.Board();
  std::vector<ResultSymbol> hits;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (IsQuick(at.SymbolId)) hits.push_back(at);
  });
  const int count = int(hits.size());
  if (count < kPaysFrom) co_return;
  for (const ResultSymbol& at : hits)
    if (Node* const cell = board.GetCell(at.x, at.y)) PunchScale(*cell, {0.25F, 0.25F, 0}, 1, 3);

  const std::int64_t bet = StateBet(), prize = PrizeBar::Prize(count, bet);
  const auto jackpot = jackpots.empty() ? nullptr : jackpots.front();
  if (prize > 0 || jackpot) {
    RingForJackpot();
    for (const char* const sound : {"s01_win", "Quick Hit  added", "quick_win"}) Play(sound);
    theme.prizes->Win(count);
    co_await WaitTimeAsync(kShowTime);
    co_await ShowPrizeFor(count, prize, jackpot);
    SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    TurnTotal::AddPart(jackpot ? *jackpot->jpWin : prize);
    co_await WaitTimeAsync(kRollTime);
  }
  bool hasPaid = false;
  for (const ResultSymbol& at : hits) {
    const std::int64_t coins = CoinsOf(at.SymbolId, bet);
    if (coins == 0) continue;
    co_await ShowPrize({.machine = kMachine,
                        .to = TotalOfBar(),
                        .flyInterval = kInterval,
                        .flightTime = kInterval,
                        .coin = [&board](Cell cell) { return board.GetCell(cell.x, cell.y); },
                        .flightSound = "scatter_collect",
                        .arrivalSound = ""},
                       {.at = {at.x, at.y}, .coins = coins});
    TurnTotal::AddPart(coins);
    hasPaid = true;
  }
  if (hasPaid) co_await WaitTimeAsync(kRollTime);
}

}  // namespace Theme10057
