// The respin: coins stay where they land, and the other cells spin. Each new coin makes all earlier coins pay.

#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hitting_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/cascade.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10034/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10034 {

namespace {

constexpr int kGrand = 4;

class RamRespin : public HoldSpins {
 public:
  Ref<JackpotBar> jackpots;
  RamRespin() { presentation = {.board = RespinBoard, .startDelay = 1}; }
  bool AllowsQuickStop() const override { return false; }

 private:
  Elements<Skeleton> rams{*this, "Scene{}/Rim/Host", RespinBoard + 1};

  std::vector<Grid> Boards() const override {
    return GridsOf(OwnMessage<Slot2::TVudoRoziBonusGame>(SlotModel().BonusGame)->themeReSpin);
  }
  Task<> Open() override;
  void Begin(StepContext now) override;
  void Landed(Cell at, int symbol, Node& held) override;
  Task<> Ready(int shown) override;
  Task<> Pay() override;  // pays the jackpot GRAND if it isn't paid yet; `Hit` pays all other prizes
  Task<> End() override {
    Play("freegame_end");
    co_await ShowDialog({.panel = "UICollectDialog_10034",
                         .kind = FeatureDialog::Collect,
                         .win = SlotModel().BonusGame->bonusWin,
                         .pays = [] { return Collected(FeatureBonusGame); }});
    RestoreBoxes();
  }

  Task<> Burst();
  void RestoreBoxes();
  Task<> Charge(const Node& at);
  Task<> HitAll(int shown);
  Task<> Hit(Cell by, std::vector<Cell> paying, int shown, bool bringsGrand);
  Task<> ShowJackpotWin(WonJackpot jackpot);
  std::int64_t Worth(Cell at, int shown, WonJackpot& jackpot);
  bool IsFull(int shown) const { return EmptyCells(boards_.at(std::size_t(shown))) == 0; }

  void PlayMusic();

  JackpotWins jackpotWins_;
  bool hasMusic_ = false;
  Ref<SlotGame> burst_;  // the board on which boxes have burst into coins; none after re-entry
};

Task<> RamRespin::Open() {
  SlotSound::Instance().StopAllLoopMusic();
  co_await CoverReels();
  co_await AfterTransition();
  co_await Burst();
}

// Boxes are the symbols that have won the respin. All boxes burst, and coins appear.
Task<> RamRespin::Burst() {
  constexpr float kBreakTime = 0.6F - kCopyFlies, kGrowTime = 0.5F, kSoundTime = 0.8F, kShowTime = 1.4F;
  const Ref<SlotGame> board = burst_ = &View().Board();
  co_await Charge(*board->GetCell(kReels / 2, kRows / 2));
  co_await WaitTimeAsync(kBreakTime);
  const Grid& coins = boards_.front();
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      const int symbol = coins.at(std::size_t(x)).at(std::size_t(y));
      if (symbol == 0) continue;
      board->ReplaceSymbol(x, y, symbol);
      Node* const coin = board->GetCell(x, y);
      if (!coin) continue;
      Shatter(*board->LineAnim()->Layer(UILineAnimType::KuangAfter).parent, coin->Position(), "theme10034/symbol_2999");
      coin->scale = {0.2F, 0.2F, 1};
      ScaleTo(*coin, 1, kGrowTime)->SetEase(Ease::OutBack);
    }
  ::After(*this, kSoundTime, [] { Play("scatter_coins"); });
  co_await WaitTimeAsync(kShowTime);
}

// Puts closed boxes back on the board that the respin returns to.
void RamRespin::RestoreBoxes() {
  const Ref<SlotGame> board = std::exchange(burst_, {});
  for (int x = 0; board && x < kReels; ++x)
    for (int y = 0; y < kRows; ++y)
      if (boards_.front().at(std::size_t(x)).at(std::size_t(y)) != 0) board->ReplaceSymbol(x, y, kBox);
}

// The ram runs into the target, and returns to its place.
Task<> RamRespin::Charge(const Node& at) {
  constexpr float kSmashSize = 260;
  const Ref<SlotGame> board = &View().Board();
  const Ref<Node> ram = rams[View().Shown()]->node;
  const Vec3 aim = at.Position();
  FlyCopy(*ram, ram->Position(), at);
  ram->SetActive(false);
  co_await WaitTimeAsync(kCopyFlies);
  Smash(*board, aim, kSmashSize);
  Play("respin_transition");
  ram->SetActive(true);
}

void RamRespin::Begin(StepContext now) {
  HoldSpins::Begin(now);
  jackpotWins_ = JackpotWins(SlotModel().BonusGame->jpWin);
  hasMusic_ = false;
  if (now.isReEnter) PlayMusic();
  // On re-entry, adds the coins that were paid before to the total.
  for (int shown = 1; now.isReEnter && shown <= paid_.Get(); ++shown) {
    const Hits hits = HitsOf(boards_, shown);
    for (std::size_t i = 0; i < hits.landed.size(); ++i)
      for (const Cell at : hits.paying) {
        WonJackpot jackpot;
        TurnTotal::AddPart(Worth(at, shown, jackpot), true, 0);
      }
    if (!IsFull(shown)) continue;
    if (const auto grand = jackpotWins_.Next(kGrand)) TurnTotal::AddPart(grand->jpWin, true, 0);
  }
  Character(rams[RespinBoard].Get()).Repeat("play2");
}

void RamRespin::Landed(Cell at, int symbol, Node& held) {
  HoldSpins::Landed(at, symbol, held);
  SlotSound::Instance().PlaySoundWithInterval("th10034_scatter" + std::to_string(at.x + 1), 0.1F);
}

// Called before each spin. Each coin that has just landed makes all earlier coins pay.
Task<> RamRespin::Ready(int shown) {
  constexpr float kPause = 0.5F;
  if (paid_.Get() < shown) co_await HitAll(shown);
  presentation.ends = IsFull(shown) ? kPause : 0;
  co_await HoldSpins::Ready(shown);
  PlayMusic();
}
void RamRespin::PlayMusic() {
  if (!std::exchange(hasMusic_, true)) SlotSound::Instance().DealMusic_EnterBonusGame("th10034_respingame");
}

Task<> RamRespin::HitAll(int shown) {
  co_await SlotGame::AfterEntryPopUps();
  constexpr float kRestTime = 1, kExtraHitTime = 3.617F, kPause = 0.3F;
  // Seconds until the sound with which a new coin joins the others.
  constexpr float kFirstJoinTime = 0.567F, kExtraJoinTime = 0.3F;
  const Hits hits = HitsOf(boards_, shown);
  if (IsFull(shown)) Say("ALL COINS ARE THERE");
  for (const Cell by : hits.landed) {
    const bool isExtra = by != hits.landed.front();
    co_await WaitTimeAsync(isExtra ? kRestTime : kRestTime - kCopyFlies);
    if (isExtra) {
      Play("Xtra_hit");
      if (Node* const coin = cells->Held().At(by)) PunchScale(*coin, {0.3F, 0.3F, 0}, kExtraHitTime, 6);
      co_await WaitTimeAsync(kExtraHitTime - kCopyFlies);
    }
    co_await Hit(by, hits.paying, shown, IsFull(shown) && by == hits.landed.back());
    co_await WaitTimeAsync(kRestTime);
    ::After(*this, isExtra ? kExtraJoinTime : kFirstJoinTime, [] { Play("coin_gather"); });
    co_await WaitTimeAsync(kPause);
  }
  paid_.Set(shown);
}

// The ram hits the new coin `by`. Then the earlier coins pay one after the other.
Task<> RamRespin::Hit(Cell by, std::vector<Cell> paying, int shown, bool bringsGrand) {
  constexpr float kBreakTime = 0.3F, kBeatTime = 2, kShowTime = 0.3F, kPayTime = 0.5F;
  if (const Ref<Node> coin = cells->Held().At(by)) {
    Tweens::Kill(coin.Get());  // the coin may still be growing
    coin->scale = {1, 1, 1};
    co_await Charge(*coin);
    PunchScale(*coin, {0.5F, 0.5F, 0}, kBreakTime, 1);
  }
  co_await WaitTimeAsync(kBreakTime);
  for (const Cell at : paying)
    if (Node* const coin = cells->Held().At(at)) PunchScale(*coin, {0.3F, 0.3F, 0}, kBeatTime, 4);
  co_await WaitTimeAsync(kBeatTime);
  if (bringsGrand) co_await Pay();
  for (const Cell at : paying) {
    WonJackpot jackpot;
    const std::int64_t coins = Worth(at, shown, jackpot);
    if (jackpot) {
      co_await ShowJackpotWin(jackpot);
      co_await WaitTimeAsync(kShowTime);
    }
    const Node* const total = TotalOfBar();
    if (Node* const coin = cells->Held().At(at)) {
      PunchScale(*coin, {0.3F, 0.3F, 0}, kPayTime, 2);
      if (total) FlyCopy(*coin, coin->Position(), *total);
    }
    co_await WaitTimeAsync(kPayTime);
    SlotSound::Instance().PlaySoundWithInterval("th10034_coin_result", kPayTime);
    TurnTotal::AddPart(coins, true, kPayTime);
  }
}

Task<> RamRespin::ShowJackpotWin(WonJackpot jackpot) {
  if (jackpot.isTold) co_return;
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  co_await jackpots->HighlightJackpot(jackpot->jpId);
  co_await ShowJackpot(jackpot);
}

Task<> RamRespin::Pay() {
  const auto grand = jackpotWins_.Next(kGrand);
  if (!grand) co_return;
  constexpr float kRollTime = 0.5F;
  co_await ShowJackpotWin(grand);
  TurnTotal::AddPart(grand->jpWin, true, kRollTime);
  co_await WaitTimeAsync(kRollTime);
}

std::int64_t RamRespin::Worth(Cell at, int shown, WonJackpot& jackpot) {
  const HitCoin coin = HitCoinOf(boards_[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)]);
  if (coin.jackpot < 0) return SlotModel().BonusGame->bet * coin.tenths / 10;
  jackpot = jackpotWins_.Next(coin.jackpot);
  return jackpot ? *jackpot->jpWin : 0;
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots) {
  auto* const respin = on.Add<RamRespin>();
  respin->jackpots = &jackpots;
  respin->cells = &AddCellBoard(board, kReels, kRows, 1010);
  return respin;
}

}  // namespace Theme10034
