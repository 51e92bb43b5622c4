// The boxes burst into coins, and all other cells spin three times. Each coin that lands brings all spins back, and
// makes every coin pay that was there before.

#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hitting_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/cell_board.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/cascade.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10034/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10034 {

namespace {

constexpr int kGrand = 4;

class RamRespin : public MachineState {
 public:
  Ref<CellBoard> cells;
  Ref<JackpotBar> jackpots;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 private:
  Element<Text> textRespins{*this, "TextRespins"};
  Elements<Skeleton> rams{*this, "Scene{}/Rim/Host", RespinBoard + 1};

  Task<> Burst();
  Task<> Charge(const Node& at);
  void Begin(bool isReEnter);
  Task<> After(int shown);
  Task<> Hit(Cell by, std::vector<Cell> paying, int shown, bool bringsGrand);
  Task<> Tell(msg::Sub<Slot2::TJpWin> jackpot);
  Task<> PayGrand();
  std::int64_t Worth(Cell at, int shown, msg::Sub<Slot2::TJpWin>& jackpot);
  void ShowSpins(int left);
  void SpinBegins(int shown);

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpinIndex"};
  JackpotWins jackpotWins_;
};

Task<> RamRespin::Enter(Moment now) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  boards_ = GridsOf(Own<Slot2::TVudoRoziBonusGame>(game)->themeReSpin);
  if (boards_.empty()) throw std::runtime_error("a respin without a board");
  if (!now.isReEnter) {
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_star");
    co_await Burst();
    co_await Cover({.effect = "UIFgTrans_10034"});
  }
  Begin(now.isReEnter);
  co_await WaitTimeAsync(1.5F);
  SpinBegins(place_.Get());
  const CellBoard::Pace pace{.first = 0.6F, .column = 0.2F};
  co_await WalkBoards(*cells, boards_, place_, pace, [this](int shown) { return After(shown); });
  co_await PayGrand();  // unless he has it, or left amid the last hits
  TurnTotal::JoinRest();
  SlotSound::Instance().StopAllLoopMusic();
  Play("freegame_end");
  co_await ShowDialog({.panel = "UICollectDialog_10034", .kind = FeatureDialog::Collect, .win = game->bonusWin});
  co_await Collected(FeatureBonusGame);
  cells->Release();
  View().GoOn(now.isReEnter);
}

// The boxes do so on the reels that brought them.
Task<> RamRespin::Burst() {
  constexpr float kApart = 0.12F, kGrows = 0.5F, kSeen = 1;
  const Ref<SlotGame> board = &View().Board();
  co_await Charge(*board->GetCell(kReels / 2, kRows / 2));
  Play("respin_transition");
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
      ScaleTo(*coin, 1, kGrows)->SetEase(Ease::OutBack);
      Play("coin_gather");
      co_await WaitTimeAsync(kApart);
    }
  Play("scatter_coins");
  co_await WaitTimeAsync(kSeen);
}

// He runs at it head first, and is back at his place.
Task<> RamRespin::Charge(const Node& at) {
  constexpr float kSmash = 260;
  const Ref<SlotGame> board = &View().Board();
  const Ref<Node> ram = rams[View().Shown()]->node;
  const Vec3 aim = at.Position();
  FlyCopy(*ram, ram->Position(), at);
  ram->SetActive(false);
  co_await WaitTimeAsync(kCopyFlies);
  Smash(*board, aim, kSmash);
  ram->SetActive(true);
}

void RamRespin::Begin(bool isReEnter) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  View().ShowBoard(RespinBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10034_respingame");
  jackpotWins_ = JackpotWins(game->jpWin);
  const int seen = place_.Get();
  cells->Show(boards_.at(std::size_t(seen)));
  cells->onLanded = [this](Cell at, int, Node& held) {
    Play("scatter" + std::to_string(at.x + 1));
    ShowSpins(HoldRules().spins);
    if (cells->OpenCells() == 0) textRespins->SetText("ALL COINS ARE THERE");
    held.scale = {0.6F, 0.6F, 1};
    ScaleTo(held, 1, 0.3F)->SetEase(Ease::OutBack);
  };
  ShowSpins(SpinsLeft(boards_, seen));
  // What he has been paid for before he left is in the total at once.
  std::int64_t seenWins = 0;
  for (int shown = 1; isReEnter && shown <= seen; ++shown) {
    const Hits hits = HitsOf(boards_, shown);
    for (std::size_t i = 0; i < hits.landed.size(); ++i)
      for (const Cell at : hits.paying) {
        msg::Sub<Slot2::TJpWin> jackpot;
        seenWins += Worth(at, shown, jackpot);
      }
  }
  TurnTotal::Join(seenWins, true, 0);
  Character(rams[RespinBoard].Get()).Repeat("play2");
}

void RamRespin::ShowSpins(int left) { textRespins->SetText(SpinsLeftWords(left)); }

Task<> RamRespin::After(int shown) {
  constexpr float kRests = 0.5F;
  TakeTime();
  const Hits hits = HitsOf(boards_, shown);
  const bool isFull = EmptyCells(boards_.at(std::size_t(shown))) == 0;
  for (const Cell by : hits.landed) co_await Hit(by, hits.paying, shown, isFull && by == hits.landed.back());
  co_await WaitTimeAsync(kRests);
  SpinBegins(shown);
}

// The one that turns is none of those that are left.
void RamRespin::SpinBegins(int shown) {
  if (shown + 1 < int(boards_.size())) ShowSpins(std::max(SpinsLeft(boards_, shown) - 1, 0));
}

// The ram charges for it, and the coins pay one after the other. Who is in a hurry gets the rest at once.
Task<> RamRespin::Hit(Cell by, std::vector<Cell> paying, int shown, bool bringsGrand) {
  constexpr float kAims = 0.8F, kPays = 0.35F;
  if (const Ref<Node> coin = cells->Held().At(by)) {
    Tweens::Kill(coin.Get());  // it may still grow
    coin->scale = {1, 1, 1};
    if (!IsHurried()) co_await Charge(*coin);
    PunchScale(*coin, {0.5F, 0.5F, 0}, kAims, 3);
  }
  Play("Xtra_hit");
  co_await Pass(kAims);
  if (bringsGrand) co_await PayGrand();
  for (const Cell at : paying) {
    msg::Sub<Slot2::TJpWin> jackpot;
    const std::int64_t coins = Worth(at, shown, jackpot);
    if (jackpot) co_await Tell(jackpot);
    const Node* const total = TotalOfBar();
    if (Node* const coin = cells->Held().At(at)) {
      PunchScale(*coin, {0.3F, 0.3F, 0}, kPays, 2);
      if (total) FlyCopy(*coin, coin->Position(), *total);
    }
    SlotSound::Instance().PlaySoundWithInterval("th10034_coin_result", kPays);
    TurnTotal::Join(coins);
    co_await Pass(kPays);
  }
}

Task<> RamRespin::Tell(msg::Sub<Slot2::TJpWin> jackpot) {
  co_await jackpots->Announce(jackpot->jpId);
  co_await ShowJackpot(jackpot, "UIJPDialog_10034");
}

Task<> RamRespin::PayGrand() {
  const auto grand = jackpotWins_.Next(kGrand);
  if (!grand) co_return;
  co_await Tell(grand);
  TurnTotal::Join(grand->jpWin);
}

std::int64_t RamRespin::Worth(Cell at, int shown, msg::Sub<Slot2::TJpWin>& jackpot) {
  const HitCoin coin = HitCoinOf(boards_[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)]);
  if (coin.jackpot < 0) return Slot().BonusGame->bet * coin.tenths / 10;
  jackpot = jackpotWins_.Next(coin.jackpot);
  return jackpot ? *jackpot->jpWin : 0;
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots) {
  auto* const respin = on.Add<RamRespin>();
  respin->jackpots = &jackpots;
  respin->cells = &AddCells(board, kReels, kRows, 1010);
  return respin;
}

}  // namespace Theme10034
