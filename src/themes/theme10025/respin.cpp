// The respin: coins stay where they land, and a full column pays at once.

#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/theme10025/full_columns.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10025/coins.h"
#include "themes/theme10025/column_marks.h"
#include "themes/theme10025/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10025 {

namespace {

using FullColumns::Prize, FullColumns::State;

constexpr int kLamps = 10, kMaxVoices = 5;
constexpr float kFlightTime = 0.4F;  // seconds of a coin's flight into the sum
constexpr float kPauseAfterJackpot = 0.8F;
constexpr Cell kNowhere{-1, -1};

struct Won {
  Prize prize;
  std::int64_t coins = 0;
  msg::Sub<Slot2::TJpWin> jackpot;
};

class ColumnRespin : public MachineState {
 public:
  std::vector<Ref<CellBoard>> all;  // the single board, the upper board, the lower board

 private:
  Element<Text> textWin{*this, "TextColumnsWin"}, textTimes{*this, "TextTimes"};
  Element<Node> times{*this, "Times"}, doubles{*this, "Doubles"};
  Elements<Node> lamps{*this, "Lamp{}", kLamps};
  Elements<Text> textSpins{*this, "TextSpins{}", 3};
  Elements<Node> ribbons{*this, "Ribbon{}", 3};  // the ribbons behind textSpins

  UITheme_10025& Theme() const { return static_cast<UITheme_10025&>(View()); }
  bool IsSuper() const { return courses_.size() > 1; }
  int NumberOf(int board) const { return IsSuper() ? board + 1 : 0; }
  CellBoard& CellsOf(int board) const { return *all[std::size_t(NumberOf(board))]; }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  void Begin();
  void End();

  Task<> Spin(int spin);
  void Landed(int board, Cell at);
  void ShowSpins(const State& state, int turning = 0);
  void ShowColumns(const State& state, int spin);

  // `prizes` must be in the order of payment, because each jackpot prize takes the next jackpot from the reply.
  std::vector<Won> Worth(const std::vector<Prize>& prizes);
  Task<> PayColumns(int spin);
  Task<> Multiply(int board, const State& state, const std::vector<Won>& won);
  void TellTimes(const std::string& words);
  Task<> ShowWorth(int board, const std::vector<Won>& won, int times, float seconds);
  Task<> PayColumn(int board, int column, const std::vector<Won>& won, int columns);
  Task<> PayRest();
  void FlyIntoSum(Node* coin);
  void Take(std::int64_t coins);
  Task<> ShowJackpotDialog(msg::Sub<Slot2::TJpWin> jackpot, float pause = kPauseAfterJackpot);

  FullColumns::Courses courses_;
  State landing_;                         // the state after the current spin
  std::set<std::pair<int, int>> filled_;  // pairs of board and column that this spin has filled
  // index of the next spin; 0: the respin has just begun
  SavedProgress<> place_{"ReSpinByTheme"};
  JackpotsWon jackpots_;
  SeenJackpots told_;
  std::int64_t won_ = 0;
  int voice_ = 0;
};

// --- The course ---

Task<> ColumnRespin::Enter(StepContext now) {
  constexpr float kStartDelay = 1.5F, kNextDelay = 1;
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::TChineseBonusGame>(game);
  courses_ = {GridsOf(own->upThemeReSpin)};
  if (own->superReSpin == 1) courses_.push_back(GridsOf(own->downThemeReSpin));
  if (std::ranges::any_of(courses_, &std::vector<Grid>::empty)) throw std::runtime_error("a respin without a board");
  if (!now.isReEnter)
    co_await Cover(
        {.effect = "Effect_Theme10025_Change", .sound = "th10025_respin_transition", .coverTime = 2.5F, .exitTime = 2});
  Begin();
  // after re-entry, waits until the machine has loaded
  co_await SlotGame::AfterEntryPopUps();
  if (now.isReEnter) SlotSound::Instance().PlayCommonBell(false);
  if (place_.Get() == 0) {
    co_await WaitTimeAsync(kStartDelay);
    co_await PayColumns(0);
    place_.Set(1);
  }
  co_await WaitTimeAsync(kNextDelay);
  for (int spin = place_.Get(); spin <= FullColumns::Spins(courses_); ++spin) {
    co_await Spin(spin);
    co_await PayColumns(spin);
    place_.Set(spin + 1);  // saved last: a player who leaves during a spin sees the whole spin again
    co_await WaitTimeAsync(kNextDelay);
  }
  co_await PayRest();
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  co_await ShowDialog({.panel = "UIBonusEndDialog_10025", .kind = FeatureDialog::Collect, .win = game->bonusWin});
  TurnTotal::AddPart(game->bonusWin, true, 0);
  co_await Collected(FeatureBonusGame);
  End();
  View().ContinueTurn(now.isReEnter);
}

// Shows the boards. On re-entry, continues after the last spin that the player has seen.
void ColumnRespin::Begin() {
  View().ShowBoard(IsSuper() ? UpperBoard : RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10025_respin_bgm");
  jackpots_ = {}, told_ = {};
  won_ = 0;
  const int seen = std::max(place_.Get() - 1, 0);
  for (int spin = 0; spin < place_.Get(); ++spin)
    for (const Won& won : Worth(FullColumns::PrizesAt(courses_, spin))) {
      won_ += won.coins;
      if (won.jackpot) told_.Next(won.jackpot->jpId);
    }
  Take(0);
  times->SetActive(false);
  for (int b = 0; b < int(courses_.size()); ++b) {
    const std::vector<Grid>& course = courses_[std::size_t(b)];
    Grid grid = course[std::min(std::size_t(seen), course.size() - 1)];
    for (std::vector<int>& column : grid) {
      for (int& symbol : column) symbol = FullColumns::Stays(symbol) ? symbol : 0;
      if (place_.Get() > 0 && FullColumns::IsFull(column)) column.assign(column.size(), 0);
    }
    CellBoard& cells = CellsOf(b);
    cells.Show(grid);
    cells.onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    cells.onLanded = [this, b](Cell at, int, Node&) { Landed(b, at); };
  }
  const State state = FullColumns::StateAt(courses_, seen);
  ShowSpins(state);
  ShowColumns(state, seen);
}

void ColumnRespin::End() {
  for (const Ref<CellBoard>& cells : all) {
    cells->Release();
    cells->node->Get<ColumnMarks>()->Hide();
  }
  View().ShowBoard(SlotModel().HasFreeGame ? FreeBoard : BaseBoard);
}

// Marks a column that this spin fills, as soon as the first new coin lands in the column.
void ColumnRespin::Landed(int board, Cell at) {
  constexpr float kInterval = 0.1F;  // cells that land within this time, in seconds, share a sound
  SlotSound& sound = SlotSound::Instance();
  if (!landing_.boards[std::size_t(board)].isFull[std::size_t(at.x)])
    return sound.PlaySoundWithInterval("th10025_respin_coin", kInterval);
  sound.PlaySoundWithInterval("th10025_collection_full", kInterval);
  if (!filled_.emplace(board, at.x).second) return;
  CellsOf(board).node->Get<ColumnMarks>()->ShowFull(at.x);
  const int lamp = FullColumns::StateAt(courses_, place_.Get() - 1).paid + int(filled_.size()) - 1;
  if (lamp < kLamps) lamps[lamp]->SetActive(true);
  doubles->SetActive(lamp == kLamps - 1);
}

Task<> ColumnRespin::Spin(int spin) {
  constexpr float kInterval = 4 / 60.0F, kShowTime = 0.667F;
  constexpr CellBoard::Pace kPace{.first = 0.1F, .column = 0, .cell = kInterval};
  constexpr CellBoard::Pace kLowerPace{
      .first = 0.1F, .column = 0, .cell = kInterval, .late = kReels * kRows * kInterval};
  landing_ = FullColumns::StateAt(courses_, spin);
  filled_.clear();
  State state = FullColumns::StateAt(courses_, spin - 1);
  ShowSpins(state, 1);
  for (FullColumns::Board& board : state.boards) board.left = std::max(board.left - 1, 0);
  for (const Prize& paid : FullColumns::PrizesAt(courses_, spin - 1))
    if (paid.at != kNowhere) {
      if (Node* const coin = CellsOf(paid.board).Held().At(paid.at)) FadeOver(*coin);
      CellsOf(paid.board).Release(paid.at);
    }
  std::vector<Task<>> spins;
  for (int b = 0; b < int(courses_.size()); ++b)
    if (spin < int(courses_[std::size_t(b)].size())) {
      Grid next = courses_[std::size_t(b)][std::size_t(spin)];
      for (std::vector<int>& column : next)
        for (int& symbol : column) symbol = FullColumns::Stays(symbol) ? symbol : 0;
      spins.push_back(CellsOf(b).Spin(std::move(next), b == 0 ? kPace : kLowerPace));
    }
  for (Task<>& turning : spins) co_await turning;
  const State before = std::exchange(state, landing_);
  ShowColumns(state, spin);
  co_await WaitTimeAsync(kShowTime);
  bool isRefilled = false;
  for (std::size_t b = 0; b < state.boards.size(); ++b) {
    if (state.boards[b].left <= before.boards[b].left) continue;
    isRefilled = true;
    PunchScale(*ribbons[NumberOf(int(b))], {0.15F, 0.15F, 0}, 0.4F, 1);
  }
  if (isRefilled) Play("respin_refresh");
  ShowSpins(state);
}

// Shows each board's number of spins left. `turning`: 1 while a spin runs, else 0.
void ColumnRespin::ShowSpins(const State& state, int turning) {
  for (int b = 0; b < int(state.boards.size()); ++b) {
    const int left = state.boards[std::size_t(b)].left;
    ribbons[NumberOf(b)]->SetActive(left > 0);
    if (left > 0) textSpins[NumberOf(b)]->SetText(SpinsLeftWords(left - turning));
  }
}

void ColumnRespin::ShowColumns(const State& state, int spin) {
  for (int i = 0; i < kLamps; ++i) lamps[i]->SetActive(i < state.paid);
  const auto turns = [](const FullColumns::Board& board) { return board.left > 0; };
  doubles->SetActive(state.paid == kLamps && std::ranges::any_of(state.boards, turns));
  for (int b = 0; b < int(courses_.size()); ++b) {
    const std::vector<Grid>& course = courses_[std::size_t(b)];
    const bool turns = spin + 1 < int(course.size());
    CellsOf(b).node->Get<ColumnMarks>()->Show(state.boards[std::size_t(b)], turns ? course[std::size_t(spin)] : Grid());
  }
}

// --- Payment ---

std::vector<Won> ColumnRespin::Worth(const std::vector<Prize>& prizes) {
  std::vector<Won> all;
  for (const Prize& prize : prizes) {
    Won won{.prize = prize};
    const CoinWorth worth = WorthOf(prize.symbol, SlotModel().BonusGame->bet);
    won.coins = worth.coins * prize.times;
    if (worth.jackpot >= 0) won.jackpot = jackpots_.Next(SlotModel().BonusGame->jpWin, worth.jackpot, prize.times);
    if (won.jackpot) won.coins = won.jackpot->jpWin;
    all.push_back(std::move(won));
  }
  return all;
}

// Lets the coin fly into the sum, and makes the paid coin pale.
void ColumnRespin::FlyIntoSum(Node* coin) {
  if (!coin) return;
  FlyCopy(*coin, coin->Position(), *textWin->node, {}, kFlightTime);
  FadeCoin(coin);
}

void ColumnRespin::Take(std::int64_t coins) {
  won_ += coins;
  textWin->SetText(won_ > 0 ? Coins::TransGoldValue(won_, 12) : "");
  if (coins > 0) PunchScale(*textWin->node, {0.2F, 0.2F, 0}, 0.3F, 1);
}

// Shows the jackpot's dialog, unless the player has collected it before a re-entry.
Task<> ColumnRespin::ShowJackpotDialog(msg::Sub<Slot2::TJpWin> jackpot, float pause) {
  if (!told_.Next(jackpot->jpId)) co_await Theme().TellJackpot(std::move(jackpot), pause);
}

Task<> ColumnRespin::PayColumns(int spin) {
  const State state = FullColumns::StateAt(courses_, spin);
  const std::vector<Won> won = Worth(FullColumns::PrizesAt(courses_, spin));
  if (won.empty()) co_return;
  for (const Won& one : won)
    if (one.prize.at == kNowhere && one.jackpot) {
      co_await ShowJackpotDialog(one.jackpot, 0);
      Take(one.coins);
      co_await WaitTimeAsync(kPauseAfterJackpot);
    }
  for (int b = 0; b < int(courses_.size()); ++b) {
    const FullColumns::Board& board = state.boards[std::size_t(b)];
    voice_ = 0;
    if (board.times > 1) co_await Multiply(b, state, won);
    for (int x = 0; x < kReels; ++x)
      if (board.isFull[std::size_t(x)]) co_await PayColumn(b, x, won, int(std::ranges::count(board.isFull, true)));
  }
}

// Shows the multiplier of full columns. Two full columns at once pay double, three pay triple.
Task<> ColumnRespin::Multiply(int board, const State& state, const std::vector<Won>& won) {
  constexpr float kCountTime = 2.333F, kStartDelay = 0.5F, kDoubleTime = 0.3F, kShowTime = 2;
  const int all = state.boards[std::size_t(board)].times;
  const int columns = int(std::ranges::count(state.boards[std::size_t(board)].isFull, true));
  // The banner is above the upper board. For the lower board, it moves down.
  const float lower = CellsOf(0).node->anchoredPosition.y - CellsOf(board).node->anchoredPosition.y;
  times->anchoredPosition.y -= lower;
  if (columns > 1) {
    Play("respin_number");
    TellTimes(std::to_string(columns) + " COLUMNS: X" + std::to_string(columns));
    co_await WaitTimeAsync(kCountTime);
    Play("number_appears");
    co_await ShowWorth(board, won, columns, kShowTime);
  }
  if (all != columns) {
    co_await WaitTimeAsync(kStartDelay);
    Play("reward_fly");
    TellTimes("DOUBLE!");
    co_await WaitTimeAsync(kDoubleTime);
    Play("reward_hit");
    co_await ShowWorth(board, won, all, kShowTime - kDoubleTime);
  }
  FadeOut(*times);
  times->anchoredPosition.y += lower;
}
void ColumnRespin::TellTimes(const std::string& words) {
  textTimes->SetText(words);
  ShowSoftly(*times, true);
  PunchScale(*times, {0.3F, 0.3F, 0}, 0.5F, 1);
}
Task<> ColumnRespin::ShowWorth(int board, const std::vector<Won>& won, int times, float seconds) {
  co_await WaitTimeAsync(kValueDelay);
  Play("reward_total");
  for (const Won& one : won)
    if (one.prize.board == board && one.prize.at != kNowhere)
      if (const Node* const coin = CellsOf(board).Held().At(one.prize.at)) ShowTimes(*coin, one.prize.symbol, times);
  co_await WaitTimeAsync(seconds - kValueDelay);
}

// Pays a full column. `columns`: number of columns that are full at once.
Task<> ColumnRespin::PayColumn(int board, int column, const std::vector<Won>& won, int columns) {
  constexpr float kShowTime = 0.5F, kPause = 0.4F;
  CellBoard& cells = CellsOf(board);
  std::int64_t coins = 0;
  Play("collection_fly");
  for (const Won& one : won) {
    if (one.prize.board != board || one.prize.at.x != column) continue;
    coins += one.coins;
    FlyIntoSum(cells.Held().At(one.prize.at));
  }
  co_await WaitTimeAsync(kFlightTime);
  voice_ = std::min(voice_ + 1, kMaxVoices);
  Play("collection_hit" + std::to_string(voice_));
  Take(coins);
  co_await WaitTimeAsync(kShowTime);
  for (const Won& one : won)
    if (one.prize.board == board && one.prize.at.x == column && one.jackpot) {
      // The dialog shows the number of full columns as the multiplier.
      one.jackpot->jpMulti = columns;
      co_await ShowJackpotDialog(one.jackpot);
    }
  co_await WaitTimeAsync(kPause);
}

// Pays the remaining coins, one after the other.
Task<> ColumnRespin::PayRest() {
  constexpr float kShowTime = 0.4F;
  int board = -1;
  for (const Won& one : Worth(FullColumns::PrizesAfter(courses_))) {
    if (std::exchange(board, one.prize.board) != one.prize.board) voice_ = 0;
    Play("respin_fly");
    FlyIntoSum(CellsOf(one.prize.board).Held().At(one.prize.at));
    co_await WaitTimeAsync(kFlightTime);
    Play("respin_hit" + std::to_string(voice_ = std::min(voice_ + 1, kMaxVoices)));
    Take(one.coins);
    co_await WaitTimeAsync(kShowTime);
    if (!one.jackpot) continue;
    co_await ShowJackpotDialog(one.jackpot);
    co_await WaitTimeAsync(kShowTime);
  }
}

}  // namespace

MachineState* AddRespin(Node& on) {
  auto* const respin = on.Add<ColumnRespin>();
  auto& view = *on.Get<UITheme_10025>();
  for (const int number : {RespinBoard, UpperBoard, LowerBoard}) {
    SlotGame& board = view.BoardAt(number);
    auto* const cells = &AddCellBoard(board, kReels, kRows, number == RespinBoard ? 1021 : 1022);
    board.node->Add<ColumnMarks>()->Lay(*cells);
    respin->all.push_back(cells);
  }
  return respin;
}

}  // namespace Theme10025
