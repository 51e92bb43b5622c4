// Three spins around a snake in the middle. Coins stay where they land, and in the end the snake takes all of them.

#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/held_cells.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10024/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10024 {

namespace {

constexpr const char *kDialog = "UITransDialog_10024", *kPicture = "theme10024/symbol_3001";
const Transition kCover{.effect = "UITransEffect_10024", .sound = "th10024_snake_transition"};

class SnakeRespin : public HoldSpins {
 public:
  SnakeRespin() {
    usual = {.board = RespinBoard,
             .music = "bgBgm",
             .lands = "respin_coin",
             .rules = {.landed = HoldRules::OnlyStays},
             .begins = 1,
             .collect = {.panel = kDialog, .game = "COIN RESPIN", .picture = kPicture, .behind = kCover}};
  }

 private:
  UITheme_10024& Theme() const { return static_cast<UITheme_10024&>(View()); }
  std::vector<Grid> Boards() const override {
    return GridsOf(Own<Slot2::TMedusaBonusGame>(Slot().BonusGame)->themeReSpin);
  }
  Task<> Open() override {
    SlotSound::Instance().PlaySoundNoMusic("th10024_respin_star");
    const auto told = [](const Node& dialog) {
      if (Node* const how = dialog.FindDeep("How"))
        how->Get<Text>()->SetText("COINS STAY, AND\nTHE SNAKE TAKES THEM ALL!");
    };
    co_await ShowDialog({.panel = kDialog,
                         .game = "COIN RESPINS",
                         .picture = kPicture,
                         .look = 2,
                         .spins = 3,
                         .behind = kCover,
                         .fill = told});
  }
  Task<> Pay() override;
  Task<> End() override {
    Play("respin_end");
    co_await HoldSpins::End();
    Theme().meters->Show(Meters::Hat, 0);
  }
};

Task<> SnakeRespin::Pay() {
  constexpr float kLooks = 1, kNext = 0.3F, kRolls = 0.5F;
  JackpotWins won(Slot().BonusGame->jpWin);
  std::vector<Prize> prizes;
  const Grid& board = boards_.back();
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      if (!IsCoin(symbol)) continue;
      const CoinWorth worth = WorthOf(symbol, Slot().BonusGame->bet);
      prizes.push_back({.at = {x, y}, .coins = worth.coins, .jackpot = won.Next(worth.jackpot)});
    }
  if (prizes.empty()) co_return;
  Play("scatter_transition");
  if (Node* const snake = cells->Held().At(kCentre)) PunchScale(*snake, {0.35F, 0.35F, 0}, kLooks, 3);
  TakeTime();
  co_await Pass(kLooks);
  co_await PayPrizes(
      std::move(prizes), paid_,
      {.show = [this](Prize prize) { return Theme().ShowTaken(cells->Held().At(prize.at), prize.jackpot); },
       .pay = [](std::int64_t coins) { TurnTotal::Join(coins, true, kRolls); }});
  co_await WaitTimeAsync(kNext);
}

}  // namespace

MachineState* AddRespin(Node& on) {
  auto* const respin = on.Add<SnakeRespin>();
  respin->cells = &on.Get<UITheme_10024>()->Cells(RespinBoard);
  return respin;
}

}  // namespace Theme10024
