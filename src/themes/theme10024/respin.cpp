// The respin: coins stay where they land. At the end, a snake takes all coins.

#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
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

class SnakeRespin : public HoldSpins {
 public:
  SnakeRespin() {
    presentation = {
        .board = RespinBoard,
        .music = "bgBgm",
        .lands = "respin_coin",
        .rules = {.landed = HoldRules::OnlyStays},
        .pace = {.first = 0.1F, .column = 0.25F},
        .startDelay = 0.5F,
        .delaysReturn = true,
        .pauseTime = 0.833F,
        .ends = 0.833F,
        .collect = {.panel = kDialog, .game = "COIN RESPIN", .picture = kPicture, .boardTransition = kCurtain}};
  }

  bool AllowsQuickStop() const override { return false; }

 private:
  UITheme_10024& Theme() const { return static_cast<UITheme_10024&>(View()); }
  std::vector<Grid> Boards() const override {
    return GridsOf(OwnMessage<Slot2::TMedusaBonusGame>(SlotModel().BonusGame)->themeReSpin);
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
                         .boardTransition = kCurtain,
                         .fill = told});
  }
  Task<> Pay() override;
  Task<> Take(Prize prize, float before);
  Task<> End() override {
    constexpr float kShowTime = 1;
    Play("respin_end");
    co_await HoldSpins::End();
    Theme().meters->Show(Meters::Hat, 0);
    // If the respin was won in free games, the free games continue on their own board.
    if (SlotModel().HasFreeGame) co_return;
    View().ShowBoard(BaseBoard);
    co_await WaitTimeAsync(kShowTime);
  }
};

Task<> SnakeRespin::Take(Prize prize, float before) {
  constexpr float kShineTime = 0.1F;
  co_await WaitTimeAsync(before);
  co_await Theme().ShowTaken(cells->Held().At(prize.at), prize.jackpot, kShineTime);
}

Task<> SnakeRespin::Pay() {
  constexpr float kStartDelay = 1, kMoveTime = 1.5F, kRollTime = 0.5F, kNextDelay = 0.4F;
  JackpotWins won(SlotModel().BonusGame->jpWin);
  std::vector<Prize> prizes;
  const Grid& board = boards_.back();
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      if (!IsCoin(symbol)) continue;
      const CoinWorth worth = WorthOf(symbol, SlotModel().BonusGame->bet);
      prizes.push_back({.at = {x, y}, .coins = worth.coins, .jackpot = won.Next(worth.jackpot)});
    }
  if (prizes.empty()) co_return;
  co_await WaitTimeAsync(kStartDelay);
  Play("scatter_transition");
  if (Node* const snake = cells->Held().At(kCentre)) PunchScale(*snake, {0.35F, 0.35F, 0}, kMoveTime, 3);
  const auto show = [this, isFirst = true](const Prize& prize) mutable {
    return Take(prize, std::exchange(isFirst, false) ? 0 : kNextDelay);
  };
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = show, .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins, true, kRollTime); }});
  co_await WaitTimeAsync(kNextDelay + kNextDelay);
}

}  // namespace

MachineState* AddRespin(Node& on) {
  auto* const respin = on.Add<SnakeRespin>();
  respin->cells = &on.Get<UITheme_10024>()->Cells(RespinBoard);
  return respin;
}

}  // namespace Theme10024
