// Respins: coins and pots (symbols with a jackpot) stay. Each new coin or pot resets the number of spins.

#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10016 {

namespace {

class DiceRespin : public HoldSpins {
 public:
  Ref<JackpotBar> jackpots;
  DiceRespin() {
    const Transition way{
        .effect = "UIBonusTrans_10016", .sound = "th10016_respin_transition", .coverTime = 1.8F, .exitTime = 1.867F};
    presentation = {.board = RespinBoard,
                    .music = "respin",
                    .lands = "respin_coin",
                    .pace = {.first = 0.1F, .column = 0.25F},
                    .pauseTime = 0.833F,
                    .ends = 0.833F,
                    .collect = {.panel = "UIBonusCollect_10016", .boardTransition = way}};
  }

 private:
  bool AllowsQuickStop() const override { return false; }
  std::vector<Grid> Boards() const override {
    return GridsOf(OwnMessage<Slot2::TRichManBonusGame>(SlotModel().BonusGame)->themeReSpin);
  }
  Task<> Open() override;
  Task<> Pay() override;
  Task<> End() override {
    constexpr float kShowTime = 1;
    SlotSound::Instance().PlaySound("Congratulations");
    Play("respin_end");
    co_await HoldSpins::End();
    View().ShowBoard(BaseBoard);
    co_await WaitTimeAsync(kShowTime);
  }
  Task<> Show(Prize prize);
  Task<> Rest() { co_await WaitTimeAsync(std::exchange(pause_, 0)); }
  Node* CoinAt(Cell at) const { return at.x < 0 ? nullptr : cells->Held().At(at); }

  float pause_ = 0;  // seconds to wait before the next step of the payment
};

Task<> DiceRespin::Open() {
  SlotSound::Instance().StopAllLoopMusic();
  SlotSound::Instance().PlaySound("Epic Link Awarded");
  co_await Cover({.effect = "UIBonusTrans_10016", .sound = "th10016_respin_start", .coverTime = 2, .exitTime = 2.333F});
}

// Pays everything on the board. A full board wins GRAND first.
Task<> DiceRespin::Pay() {
  const Slot2::TBonusGame& game = *SlotModel().BonusGame;
  const Grid& end = boards_.back();
  JackpotWins wins(game.jpWin);
  std::vector<Prize> prizes;
  if (EmptyCells(end) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
  for (int x = 0; x < int(end.size()); ++x)
    for (int y = 0; y < int(end[std::size_t(x)].size()); ++y)
      if (const int symbol = end[std::size_t(x)][std::size_t(y)]; Stays(symbol)) {
        const Coin coin = CoinOf(symbol);
        prizes.push_back({.at = {x, y}, .coins = game.bet * coin.tenths / 10, .jackpot = wins.Next(coin.jackpot)});
      }
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins); },
                      .passed = [this](const Prize& prize) { FadeCoin(CoinAt(prize.at)); }});
  co_await Rest();
}

// Lets a prize fly to the total. If the prize is a jackpot, a dialog follows.
Task<> DiceRespin::Show(Prize prize) {
  constexpr float kFlightTime = 0.3F, kCoinPause = 0.2F, kJackpotPause = 0.3F;
  constexpr float kStartDelay = 1.5F, kPause = 0.8F, kGrandPause = 0.4F;
  auto& theme = static_cast<UITheme_10016&>(View());
  const bool isGrand = prize.at.x < 0;
  co_await Rest();
  if (!isGrand) {
    co_await ShowPrize({.machine = kMachine,
                        .to = TotalOfBar(),
                        .flyInterval = kFlightTime,
                        .flightTime = kFlightTime,
                        .coin = [this](Cell at) { return CoinAt(at); },
                        .flightSound = "coin_fly",
                        .arrivalSound = "coin_collection",
                        .fadesWhenPaid = true},
                       {.at = prize.at, .coins = prize.coins});
    pause_ = kCoinPause;
  }
  if (!prize.jackpot) co_return;
  co_await Rest();
  if (isGrand) co_await theme.GrandEffect(kStartDelay);
  jackpots->HighlightJackpot(prize.jackpot->jpId).Detach();
  co_await ShowJackpot(prize.jackpot);
  if (isGrand) co_await theme.GrandEffect(kPause);
  pause_ = isGrand ? kGrandPause : kJackpotPause;
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots) {
  auto* const respin = on.Add<DiceRespin>();
  respin->jackpots = &jackpots;
  respin->cells = &AddCellBoard(board, kColumns, kRows, 1010);
  return respin;
}

}  // namespace Theme10016
