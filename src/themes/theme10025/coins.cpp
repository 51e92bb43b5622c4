#include "themes/theme10025/coins.h"

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/theme10025/full_columns.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10025/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10025 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10025_" + sound); }

void HearCoins(SlotGame& board, int reel) {
  if (std::ranges::any_of(board.gameResult.FinalValues.at(std::size_t(reel)), FullColumns::Stays))
    Play("coin" + std::to_string(reel + 1));
}

static Node* WriteTimes(const Node& symbol, int id, int times) {
  Node* const amount = symbol.FindDeep("Amount");
  if (!amount || times < 2) return nullptr;
  const CoinWorth worth = WorthOf(id, StateBet());
  amount->SetActive(true);
  amount->Get<Text>()->SetText(worth.jackpot >= 0 ? std::to_string(times) + "X"
                                                  : Coins::TransSymbolValue(worth.coins * times, 3));
  return amount;
}
void ShowTimes(const Node& symbol, int id, int times) {
  if (Node* const amount = WriteTimes(symbol, id, times)) PunchScale(*amount, {0.5F, 0.5F, 0}, 0.4F, 1);
}

msg::Sub<Slot2::TJpWin> JackpotsWon::Next(std::span<const msg::Sub<Slot2::TJpWin>> all, int jackpot, int times) {
  msg::Sub<Slot2::TJpWin> next;
  int place = 0, taken = 0;
  int& used = used_[jackpot];
  for (const auto& won : all) {
    if (won->jpId != jackpot || place++ < used || taken == times) continue;
    ++taken;
    next.ensure();
    next->jpId = jackpot;
    next->jpWin = next->jpWin + won->jpWin;
    next->jpMulti = taken;
  }
  used += taken;
  return next;
}

// --- Visible coins ---

static std::vector<ResultSymbol> CoinsIn(SlotGame& board, std::span<const int> order) {
  std::vector<ResultSymbol> coins;
  for (const int reel : order)
    board.IterResultSymbol(reel, [&](const ResultSymbol& at, bool) {
      if (FullColumns::Stays(at.SymbolId) && board.GetCell(at.x, at.y)) coins.push_back(at);
    });
  return coins;
}

static std::vector<ResultSymbol> Multiplied(SlotGame& board, bool isRespinWon) {
  constexpr int kOrder[] = {0, 1, 2, 3, 4};
  std::vector<ResultSymbol> coins = CoinsIn(board, kOrder);
  if (isRespinWon) std::erase_if(coins, [](const auto& at) { return WorthOf(at.SymbolId, 0).jackpot >= 0; });
  return coins;
}

// Writes the multiplied value onto the coin and onto the coin's animated copy.
static void ShowTimesAt(const SlotGame& board, const ResultSymbol& at, int times) {
  if (const Node* const own = board.Reels[std::size_t(at.x)]->RowAt(at.y)) WriteTimes(*own, at.SymbolId, times);
  if (const Node* const cell = board.GetCell(at.x, at.y)) ShowTimes(*cell, at.SymbolId, times);
}

void ShowMultiplied(SlotGame& board, int times, bool isRespinWon) {
  for (const ResultSymbol& at : Multiplied(board, isRespinWon)) ShowTimesAt(board, at, times);
}

Task<> MultiplyCoins(SlotGame& board, const Node& multiplier, int times, bool isRespinWon) {
  constexpr float kFlightTime = 0.3F, kShowTime = 2.5F;
  if (times < 2) co_return;
  for (const ResultSymbol& at : Multiplied(board, isRespinWon)) {
    const Ref<Node> coin = board.GetCell(at.x, at.y);
    const auto hit = [coin] {
      SlotSound::Instance().PlaySoundWithInterval("th10025_reward_hit", 0.2F);
      if (coin) PunchScale(*coin, {0.2F, 0.2F, 0}, kValueDelay, 2);
    };
    FlyCopy(multiplier, multiplier.Position(), *coin, hit, kFlightTime);
  }
  co_await WaitTimeAsync(kFlightTime + kValueDelay);
  Play("reward_total");
  ShowMultiplied(board, times, isRespinWon);
  co_await WaitTimeAsync(kShowTime - kFlightTime - kValueDelay);
}

Task<> BringRespin(SlotGame& board, int times, float seconds) {
  Task<> coming = ShowTriggerSymbols(board, {SymbolType::Bonus}, seconds);
  for (const ResultSymbol& at : Multiplied(board, true))
    if (const Node* const coin = board.LineAnim()->GetAnim(at.x, at.y, UILineAnimType::SymbolAfter2))
      ShowTimes(*coin, at.SymbolId, times);
  co_await coming;
}

Task<> GatherCoins(SlotGame& board, Gathering how) {
  constexpr float kFlightTime = 0.4F, kPause = 0.4F;
  const std::vector<ResultSymbol> all = CoinsIn(board, how.order);
  JackpotsWon won;
  std::int64_t coins = 0;
  std::vector<Ref<Node>> flying;
  const auto join = [&how](std::int64_t more) {
    Play(how.hit);
    how.joins(more);
    if (how.to) PunchScale(*how.to, {0.25F, 0.25F, 0}, 0.3F, 1);
  };
  for (const ResultSymbol& at : all) {
    const CoinWorth worth = WorthOf(at.SymbolId, StateBet());
    const Ref<Node> cell = board.GetCell(at.x, at.y);
    if (worth.jackpot < 0) {
      coins += worth.coins * how.times;
      flying.push_back(cell);
      continue;
    }
    const msg::Sub<Slot2::TJpWin> jackpot = won.Next(how.jackpots, worth.jackpot, how.times);
    if (!jackpot) continue;
    Play(how.fly);
    FlyCopy(*cell, cell->Position(), *how.to, {}, kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    join(jackpot->jpWin);
    co_await WaitTimeAsync(kPause);
    co_await board.node->GetAbove<UITheme_10025>()->TellJackpot(jackpot);
  }
  if (!flying.empty()) Play(how.fly);
  for (const Ref<Node>& cell : flying)
    if (cell) FlyCopy(*cell, cell->Position(), *how.to, {}, kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
  if (!flying.empty()) join(coins);
  co_await WaitTimeAsync(kPause);
}

}  // namespace Theme10025
