// The respins. Coins and other prizes stay on the reels, and each new prize resets the number of spins to three.

#include "engine/frame.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "themes/theme10017/persons.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10017 {

namespace {

constexpr const char* kDialog = "UIReSpinDialog_10017";
const Transition kWay{
    .effect = "Effect_Theme10017_respin_zc", .sound = "th10017_respin_transition", .coverTime = 1.4F, .exitTime = 1.5F};
constexpr float kPauseBetweenSpins = 1;  // seconds

class Respin : public HoldSpins {
 public:
  Respin() {
    presentation = {.board = RespinBoard,
                    .music = "respin",
                    .startDelay = 1.5F,
                    .reopensOnReturn = true,
                    .collect = {.panel = kDialog, .boardTransition = kWay}};
  }

 private:
  struct Due {
    ::Prize prize;
    std::optional<PersonsGame> game;
    std::int64_t Coins() const { return game ? game->win : prize.jackpot ? *prize.jackpot->jpWin : prize.coins; }
  };
  Elements<Node> lamps{*this, "Lamp{}", 3};
  Element<Node> lastCell{*this, "LastCell"};
  // True once a respin was shown. Then there is a pause before the payment.
  bool hasSpun_ = false;

  UITheme_10017& Theme() const { return static_cast<UITheme_10017&>(View()); }
  bool AllowsQuickStop() const override { return View().Shown() != RespinBoard || cells->OpenCells() > 1; }
  std::vector<Grid> Boards() const override {
    return GridsOf(OwnMessage<Slot2::TDaruvireVevazBonusGame>(SlotModel().BonusGame)->themeRespin);
  }
  Task<> Open() override;
  void Begin(StepContext now) override;
  void Landed(Cell at, int symbol, Node& held) override;
  Task<> Ready(int shown) override;
  void ShowSpins(int left) override;
  Task<> Pay() override;
  Task<> End() override;

  std::vector<Due> AllDue() const;
  Task<> PayAll(std::vector<Due> dues);
  Task<> PayPrize(::Prize prize);
  Task<> PlayGame(Cell at, PersonsGame game);
};

Task<> Respin::Open() {
  SlotSound::Instance().StopAllLoopMusic();
  Play("Glory stars respin");
  Play("respin_star");
  co_await ShowDialog({.panel = kDialog, .boardTransition = kWay});
}

void Respin::Begin(StepContext now) {
  presentation.pace = {.first = 0.2F, .column = 0, .open = 0.2F, .lastCell = Pause("MG_ting_scatter")};
  presentation.pauseTime = place_.Get() > 0 ? 0 : kPauseBetweenSpins;  // no pause after re-entry
  hasSpun_ = false;
  HoldSpins::Begin(now);
  if (place_.Get() > 0) return;
  SlotSound::Instance().StopAllLoopMusic();
  if (!IsOver(0)) After(*this, kWay.exitTime, [] { SlotSound::Instance().DealMusic_EnterBonusGame("th10017_respin"); });
}

void Respin::Landed(Cell, int symbol, Node&) { Play(symbol >= kFirstPerson ? "respin_land" : "coin1"); }

// Zooms in on the last empty cell for its spin. After the last spin, zooms out again.
Task<> Respin::Ready(int shown) {
  constexpr float kZoomTime = 2.6F;
  lastCell->SetActive(false);
  if (IsOver(shown)) co_return ShowSpins(SpinsLeft(boards_, shown, presentation.rules));
  hasSpun_ = true;
  co_await HoldSpins::Ready(shown);
  presentation.pauseTime = kPauseBetweenSpins;
  Theme().PullLever();
  if (!FrameLast(*lastCell)) co_return;
  Play("respin_turn");
  Theme().ZoomTo(lastCell->Position());
  if (IsOver(shown + 1)) After(*this, kZoomTime, [this] { Theme().ZoomBack(); });
}

void Respin::ShowSpins(int left) {
  // The symbol that fills the board wins all spins back, too, although none of them is needed.
  if (EmptyCells(boards_[std::size_t(place_.Get())]) == 0) left = presentation.rules.spins;
  Say(left == 0 ? "LAST SPIN" : left == 1 ? "SPIN LEFT" : "SPINS LEFT");
  for (int i = 0; i < presentation.rules.spins; ++i) {
    Node& lamp = *lamps[i];
    const bool isOn = i < left;
    if (lamp.ActiveSelf() == isOn) continue;
    if (!isOn) FadeOut(lamp, 0.5F);
    lamp.SetActive(isOn);
    if (isOn) PunchScale(lamp, {0.4F, 0.4F, 0}, 0.5F, 2);
  }
}

Task<> Respin::Pay() {
  constexpr float kStartDelay = 0.5F, kPause = 1;
  Say("ALL OF THEM PAY");
  Theme().ZoomBack();
  if (hasSpun_) co_await WaitTimeAsync(kPauseBetweenSpins);
  SlotSound::Instance().StopAllLoopMusic();
  co_await WaitTimeAsync(kStartDelay);
  co_await PayAll(AllDue());
  co_await WaitTimeAsync(kPause);
}

Task<> Respin::End() {
  Play("respin_end");
  Play("Congratulations");
  return HoldSpins::End();
}

// --- Payment ---

// Returns all prizes. If a jackpot is won twice, the second win pays the jackpot's starting amount.
std::vector<Respin::Due> Respin::AllDue() const {
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::TDaruvireVevazBonusGame>(game);
  JackpotWins wins(game->jpWin);
  std::array<int, kPersons> played{};
  std::vector<Due> dues;
  if (EmptyCells(boards_.back()) == 0)
    dues.push_back({.prize = {.at = {-1, -1}, .jackpot = wins.NextOrReset(kGrand, game->bet)}});
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      const int symbol = boards_.back().at(std::size_t(x)).at(std::size_t(y));
      if (!Stays(symbol)) continue;
      const Reward worth = RewardOf(symbol);
      Due due{.prize = {.at = {x, y}, .coins = game->bet * worth.tenths / 10}};
      if (worth.jackpot >= 0) due.prize.jackpot = wins.NextOrReset(worth.jackpot, game->bet);
      if (worth.person >= 0 && worth.person < kPersons)
        due.game = GameOf(*own, PresidentType(worth.person), played[std::size_t(worth.person)]++);
      dues.push_back(std::move(due));
    }
  return dues;
}

// Pays all prizes, one after the other. Prizes that were paid before a re-entry aren't shown again.
Task<> Respin::PayAll(std::vector<Due> dues) {
  const int before = paid_.Get();
  for (int i = 0; i < int(dues.size()); ++i) {
    const Due& due = dues[std::size_t(i)];
    if (i < before)
      TurnTotal::AddPart(due.Coins());
    else if (due.game)
      co_await PlayGame(due.prize.at, *due.game);
    else
      co_await PayPrize(due.prize);
    if (i >= before) paid_.Set(i + 1);
    if (due.prize.at.x >= 0) cells->Release(due.prize.at);
  }
}

static void Join(std::int64_t coins) {
  constexpr float kRollTime = 1;
  TurnTotal::AddPart(coins, true, kRollTime);
  if (const Node* const total = TotalOfBar()) LightUp(*total);
}

// Shows a prize, and adds it to the total. GRAND is shown without a cell, as the full board wins it.
Task<> Respin::PayPrize(::Prize prize) {
  constexpr float kShowTime = 0.667F;
  const bool isTold = !prize.jackpot || prize.jackpot.isTold;
  if (isTold) Join(prize.Worth());
  if (prize.at.x >= 0) {
    Theme10017::Play("coin_result");
    if (Node* const coin = cells->Held().At(prize.at)) PunchScale(*coin, {0.3F, 0.3F, 0}, kShowTime, 2);
    co_await WaitTimeAsync(kShowTime);
  }
  if (isTold) co_return;
  co_await ShowJackpot(prize.jackpot);
  Join(prize.Worth());
}

Task<> Respin::PlayGame(Cell at, PersonsGame game) {
  constexpr float kShowTime = 3;
  if (Node* const guest = cells->Held().At(at)) PunchScale(*guest, {0.25F, 0.25F, 0}, kShowTime, 4);
  SlotSound::Instance().PlayCommonBell();
  co_await WaitTimeAsync(kShowTime);
  co_await Theme().persons->Play(std::move(game));
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board) {
  auto* const respin = on.Add<Respin>();
  respin->cells = &AddCellBoard(board, kReels, kRows, 1021);
  return respin;
}

}  // namespace Theme10017
