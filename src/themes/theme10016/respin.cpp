// Coins and pots stay where they are, and the other cells spin three times. Each new one brings all spins back. At the
// end all of them fly into the total.

#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/cell_board.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10016 {

namespace {

class DiceRespin : public MachineState {
 public:
  Ref<CellBoard> cells;
  Ref<JackpotBar> jackpots;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 private:
  Element<Node> respins{*this, "Respins"};
  Element<Text> textRespins{*this, "TextRespins"};

  void Begin();
  Task<> Walk();
  Task<> Ready(int shown);  // for the next spin, if there is one
  void ShowSpins(int left);
  Task<> Pay(const Slot2::TBonusGame& game);
  Task<> Show(Prize prize);

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
};

Task<> DiceRespin::Enter(Moment now) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  boards_ = GridsOf(Own<Slot2::TRichManBonusGame>(game)->themeReSpin);
  if (boards_.empty()) throw std::runtime_error("a hold-and-spin without a board");
  SlotSound& sound = SlotSound::Instance();
  if (!now.isReEnter) {
    sound.StopAllLoopMusic();
    sound.PlaySound("Epic Link Awarded");
    co_await Cover({.effect = "UIBonusTrans_10016", .sound = "th10016_respin_start", .covers = 2});
  }
  Begin();
  co_await Walk();
  co_await Pay(*game);
  sound.StopAllLoopMusic();
  sound.PlaySound("Congratulations");
  Play("respin_end");
  co_await ShowDialog(
      {.panel = "UIBonusCollect_10016",
       .kind = FeatureDialog::Collect,
       .win = game->bonusWin,
       .behind = Transition{.effect = "UIBonusTrans_10016", .sound = "th10016_respin_transition", .covers = 1.8F}});
  co_await Collected(FeatureBonusGame);
  cells->Release();
  View().GoOn(now.isReEnter);
}

void DiceRespin::Begin() {
  View().ShowBoard(RespinBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10016_respin");
  cells->onLanded = [this](Cell, int, Node& held) {
    SlotSound::Instance().PlaySoundWithInterval("th10016_respin_coin", 0.1F);
    if (place_.Get() + 1 < int(boards_.size())) ShowSpins(HoldRules().spins);
    held.scale = {0.6F, 0.6F, 1};
    ScaleTo(held, 1, 0.3F)->SetEase(Ease::OutBack);
  };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  cells->Show(boards_.at(std::size_t(place_.Get())));
  ShowSpins(SpinsLeft(boards_, place_.Get()));
}

Task<> DiceRespin::Walk() {
  constexpr float kBegins = 0.5F;
  co_await WaitTimeAsync(kBegins);
  co_await Ready(place_.Get());
  const CellBoard::Pace pace{.first = 0.6F, .column = 0.25F};
  co_await WalkBoards(*cells, boards_, place_, pace, [this](int shown) { return Ready(shown); });
}

Task<> DiceRespin::Ready(int shown) {
  constexpr float kRests = 0.833F;
  const int left = SpinsLeft(boards_, shown);
  const bool isOver = shown + 1 >= int(boards_.size());
  ShowSpins(left);
  respins->SetActive(!isOver);
  co_await WaitTimeAsync(kRests);
  if (!isOver) ShowSpins(left - 1);
}

void DiceRespin::ShowSpins(int left) {
  respins->SetActive(true);
  textRespins->SetText(SpinsLeftWords(left));
}

// ---- The end ----

// A full board wins GRAND before its coins.
Task<> DiceRespin::Pay(const Slot2::TBonusGame& game) {
  const Grid& end = boards_.back();
  JackpotWins wins(game.jpWin);
  std::vector<Prize> prizes;
  if (EmptyCells(end) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
  for (int x = 0; x < int(end.size()); ++x)
    for (int y = 0; y < int(end[std::size_t(x)].size()); ++y)
      if (const int symbol = end[std::size_t(x)][std::size_t(y)]; Stays(symbol)) {
        const Coin coin = CoinOf(symbol);
        prizes.push_back({.at = {x, y},
                          .coins = game.bet * coin.tenths / 10,
                          .jackpot = coin.jackpot < 0 ? msg::Sub<Slot2::TJpWin>() : wins.Next(coin.jackpot)});
      }
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t coins) { TurnTotal::Join(coins); }});
  TurnTotal::JoinRest();
  co_await WaitTimeAsync(1);
}

Task<> DiceRespin::Show(Prize prize) {
  if (prize.at.x < 0) co_await static_cast<UITheme_10016&>(View()).GrandEffect();
  if (prize.jackpot) jackpots->Announce(prize.jackpot->jpId).Detach();
  co_await ShowPrize({.machine = kMachine,
                      .to = TotalOfBar(),
                      .coin = [this](Cell at) { return at.x < 0 ? nullptr : cells->Held().At(at); },
                      .flies = "coin_fly",
                      .arrives = "coin_collection"},
                     prize);
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots) {
  auto* const respin = on.Add<DiceRespin>();
  respin->jackpots = &jackpots;
  respin->cells = &AddCells(board, kColumns, kRows, 1010);
  return respin;
}

}  // namespace Theme10016
