// Three spins around a snake in the middle. Coins stay where they land, and in the end the snake takes all of them.

#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10024/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10024 {

namespace {

constexpr HoldRules kRules{.landed = HoldRules::OnlyStays};
constexpr const char* kDialog = "UIBonusDialog_10024";

class SnakeRespin : public MachineState {
  Element<Node> respins{*this, "Respins"};
  Element<Text> textRespins{*this, "TextRespins"};

  UITheme_10024& Theme() const { return static_cast<UITheme_10024&>(View()); }
  CellBoard& Cells() const { return Theme().Cells(RespinBoard); }

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;
  void Begin();
  void ShowSpins(int left);
  Task<> Ready(int shown);  // for the next spin, if there is one
  Task<> TakeCoins();

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
};

Task<> SnakeRespin::Enter(Moment now) {
  constexpr float kBegins = 1;
  const Transition cover{.effect = "UITransEffect_10024", .sound = "th10024_snake_transition"};
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  boards_ = GridsOf(Own<Slot2::TMedusaBonusGame>(game)->themeReSpin);
  if (boards_.empty()) throw std::runtime_error("a respin without a board");
  if (!now.isReEnter) {
    SlotSound::Instance().PlaySoundNoMusic("th10024_respin_star");
    co_await ShowDialog({.panel = kDialog, .behind = cover});
  }
  Begin();
  co_await WaitTimeAsync(kBegins);
  co_await Ready(place_.Get());
  const CellBoard::Pace pace{.first = 0.6F, .column = 0.25F};
  co_await WalkBoards(Cells(), boards_, place_, pace, [this](int shown) { return Ready(shown); });
  co_await TakeCoins();
  TurnTotal::JoinRest();
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  co_await ShowDialog({.panel = kDialog, .kind = FeatureDialog::Collect, .win = game->bonusWin, .behind = cover});
  co_await Collected(FeatureBonusGame);
  Cells().Release();
  Theme().meters->Show(Meters::Hat, 0);
  View().GoOn(now.isReEnter);
}

void SnakeRespin::Begin() {
  View().ShowBoard(RespinBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10024_bgBgm");
  const int seen = place_.Get();
  Cells().Show(boards_.at(std::size_t(seen)));
  Cells().onLanded = [](Cell, int, Node& held) {
    SlotSound::Instance().PlaySoundWithInterval("th10024_respin_coin", 0.1F);
    held.scale = {0.6F, 0.6F, 1};
    ScaleTo(held, 1, 0.3F)->SetEase(Ease::OutBack);
  };
  Cells().onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  ShowSpins(SpinsLeft(boards_, seen, kRules));
}

Task<> SnakeRespin::Ready(int shown) {
  constexpr float kRests = 0.5F;
  const bool isOver = shown + 1 >= int(boards_.size());
  respins->SetActive(!isOver);
  co_await WaitTimeAsync(kRests);
  if (!isOver) ShowSpins(SpinsLeft(boards_, shown, kRules) - 1);
}

void SnakeRespin::ShowSpins(int left) {
  respins->SetActive(true);
  textRespins->SetText(SpinsLeftWords(left));
}

Task<> SnakeRespin::TakeCoins() {
  constexpr float kLooks = 1, kNext = 0.3F, kRolls = 0.5F;
  JackpotWins won(Slot().BonusGame->jpWin);
  std::vector<Prize> prizes;
  const Grid& board = boards_.back();
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      if (!IsCoin(symbol)) continue;
      const CoinWorth worth = WorthOf(symbol, Slot().BonusGame->bet);
      Prize prize{.at = {x, y}, .coins = worth.coins};
      if (worth.jackpot >= 0) prize.jackpot = won.Next(worth.jackpot);
      prizes.push_back(std::move(prize));
    }
  if (prizes.empty()) co_return;
  Play("scatter_transition");
  if (Node* const snake = Cells().Held().At(kCentre)) PunchScale(*snake, {0.35F, 0.35F, 0}, kLooks, 3);
  co_await WaitTimeAsync(kLooks);
  co_await PayPrizes(
      std::move(prizes), paid_,
      {.show = [this](Prize prize) { return Theme().ShowTaken(Cells().Held().At(prize.at), prize.jackpot); },
       .pay = [](std::int64_t coins) { TurnTotal::Join(coins, true, kRolls); }});
  co_await WaitTimeAsync(kNext);
}

}  // namespace

MachineState* AddRespin(Node& on) { return on.Add<SnakeRespin>(); }

}  // namespace Theme10024
