// The respin: coins stay, and the other cells spin. A bell opens the second board.

#include "engine/tween.h"
#include "protocol/Theme1028.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10028/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10028 {

namespace {

class FeastRespin : public MachineState {
 public:
  std::array<Ref<CellBoard>, kBoards> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Elements<Node> covers{*this, "Cover{}", kBoards}, counters{*this, "Spins{}", kBoards};
  Elements<Text> textSpins{*this, "TextSpins{}", kBoards};
  Element<Node> opened{*this, "Opened"};

  UITheme_10028& Theme() const { return static_cast<UITheme_10028&>(View()); }
  const Grid& BoardAt(int board, const State& state) const {
    return courses_[std::size_t(board)].at(std::size_t(state[std::size_t(board)].step));
  }
  void Read();
  void WriteBoards(Node& dialog) const;
  Task<> AnnounceRespin();
  void Begin(bool isReEnter);
  Task<> Spin(int next);
  bool RingBells(const State& state);
  Task<> TakeBell(int board, Cell at);
  Task<> Open(int board, Vec3 from);
  void Cover(int board, bool isCovered, float seconds);
  static std::string SpinsOf(int board, const BoardState& boardState, int left);
  void ShowSpins(int board, const BoardState& boardState, bool isTurning = false);
  Task<> Collect();
  Node* CoinAt(Cell at) const { return cells[std::size_t(at.x / kReels)]->Held().At({at.x % kReels, at.y}); }
  Task<> Pay(Prize prize);
  void Leave();

  int kind_ = 0;
  Courses courses_;
  SavedProgress<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
};

void FeastRespin::Read() {
  const auto own = OwnMessage<Slot2::TThanksGivingBonusGame>(SlotModel().BonusGame);
  kind_ = own->reSpinType > 0 ? *own->reSpinType : int(Together);
  courses_ = {GridsOf(own->themeReSpinUp), GridsOf(own->themeReSpinDown)};
  for (int board = 0; board < kBoards; ++board) {
    std::vector<Grid>& course = courses_[std::size_t(board)];
    if (course.empty() && PlaysFirst(kind_, board)) throw std::runtime_error("a respin without its boards");
    if (course.empty()) course = {Grid(kReels, std::vector<int>(kRows))};
  }
}

Task<> FeastRespin::Enter(StepContext now) {
  constexpr float kAnnounceTime = 2, kPause = 2, kStartDelay = 1;
  Read();
  if (!now.isReEnter) {
    SlotSound::Instance().StopAllLoopMusic();
    co_await WhenUncovered();
    StartRoutine(AnnounceRespin());
    co_await WaitTimeAsync(kAnnounceTime);
  }
  Begin(now.isReEnter);
  co_await SlotGame::AfterEntryPopUps();  // waits for the first pop-ups, which would cover the payment
  if (now.isReEnter)
    SlotSound::Instance().PlayCommonBell();
  else
    co_await WaitTimeAsync(kPause);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10028_respin_bg");
  co_await WaitTimeAsync(kStartDelay);
  for (int next = place_.Get() + 1; HasNextRespin(courses_, StateAt(kind_, courses_, next - 1)); ++next) {
    place_.Set(next);
    co_await Spin(next);
  }
  co_await Collect();
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  co_await ShowDialog({.panel = "UIBonusEndDialog_10028",
                       .kind = FeatureDialog::Collect,
                       .win = SlotModel().BonusGame->bonusWin,
                       .inputDelay = 0.75F,
                       .continueDelay = 0});
  co_await Collected(FeatureBonusGame);
  Leave();
  View().ContinueTurn(now.isReEnter);
}

// Announces the respin with a dialog. The boards are changed while the dialog still covers them.
Task<> FeastRespin::AnnounceRespin() {
  constexpr float kPassTime = 3.5F;
  Play("respin_transition");
  co_await ShowDialog({.panel = "UIBonusStartDialog_10028",
                       .hasButton = false,
                       .autoCloseDelay = kPassTime,
                       .fill = [this](Node& dialog) { WriteBoards(dialog); }});
}

// Writes on the dialog which boards play.
void FeastRespin::WriteBoards(Node& dialog) const {
  if (kind_ != Together) return;
  dialog.FindDeep("Bell")->SetActive(false);
  Node& words = *dialog.FindDeep("BellWords");
  words.Get<Text>()->SetText("BOTH BOARDS PLAY");
  words.anchoredPosition.x = 0;
}

void FeastRespin::Begin(bool isReEnter) {
  const State state = StateAt(kind_, courses_, place_.Get());
  View().ShowBoard(UpperCells);
  View().BoardAt(LowerCells).ControlShow(true);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  for (int board = 0; board < kBoards; ++board) {
    CellBoard& own = *cells[std::size_t(board)];
    Grid shown = BoardAt(board, state);
    for (std::vector<int>& column : shown) std::ranges::replace(column, kBell, 0);
    own.Show(shown);
    own.onLanded = [](Cell, int symbol, Node&) {
      if (symbol == kBell)
        Play("respin_land");
      else
        SlotSound::Instance().PlaySoundWithInterval("th10028_respin_scatter", 0.1F);
    };
    own.onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    const BoardState& boardState = state[std::size_t(board)];
    Cover(board, !boardState.isOpen || (isReEnter && boardState.left == 0), 0);
    textSpins[board]->SetText(SpinsOf(board, boardState, boardState.left));
  }
}

// Darkens a board that is still closed, or has no spins left.
void FeastRespin::Cover(int board, bool isCovered, float seconds) {
  constexpr float kDarkAlpha = 0.6F;
  Node& cover = *covers[board];
  Image& shade = *cover.Get<Image>();
  if (isCovered) cover.SetActive(true);
  Tweens::Kill(&cover);
  if (seconds <= 0) {
    shade.color.a = isCovered ? kDarkAlpha : 0;
    return cover.SetActive(isCovered);
  }
  FadeTo(shade, isCovered ? kDarkAlpha : 0, seconds)->OnComplete([&cover, isCovered] { cover.SetActive(isCovered); });
}

std::string FeastRespin::SpinsOf(int board, const BoardState& boardState, int left) {
  const std::string spins = std::to_string(left) + (left == 1 ? " SPIN" : " SPINS");
  return (board == 0 ? "TOP: " : "BOTTOM: ") + (boardState.isOpen ? spins : "NEEDS A BELL");
}

// Updates a board's counter. Also plays a sound if the counter goes back to three.
void FeastRespin::ShowSpins(int board, const BoardState& boardState, bool isTurning) {
  Text& text = *textSpins[board];
  const int left = boardState.left - int(isTurning);
  const std::string now = SpinsOf(board, boardState, left);
  if (now == text.GetText()) return;
  const bool isRefilled = boardState.isOpen && left == 3;
  if (isRefilled) Play("refresh_times");
  PunchScale(*counters[board], isRefilled ? Vec3{0.25F, 0.25F, 0} : Vec3{0.1F, 0.1F, 0}, 0.35F, 1);
  text.SetText(now);
}

Task<> FeastRespin::Spin(int next) {
  constexpr float kStartDelay = 0.1F, kInterval = 4 / 60.0F, kShowTime = 0.667F, kFadeTime = 0.5F;
  constexpr float kPause = 1.5F, kOpenTime = 4.5F;
  const State before = StateAt(kind_, courses_, next - 1), state = StateAt(kind_, courses_, next);
  std::vector<Task<>> spinning;
  for (int board = 0; board < kBoards; ++board) {
    if (!state[std::size_t(board)].turned) continue;
    CellBoard& own = *cells[std::size_t(board)];
    ShowSpins(board, before[std::size_t(board)], true);
    const float late = float(board * kReels * kRows) * kInterval;  // the lower board lands after the upper one
    spinning.push_back(
        own.Spin(BoardAt(board, state), {.first = kStartDelay, .column = 0, .cell = kInterval, .late = late}));
  }
  for (Task<>& spin : spinning) co_await spin;
  co_await WaitTimeAsync(kShowTime);
  const bool hasRung = RingBells(state);
  for (int board = 0; board < kBoards; ++board) {
    const BoardState& boardState = state[std::size_t(board)];
    ShowSpins(board, boardState);
    if (boardState.isOpen && boardState.left == 0 && HasNextRespin(courses_, state)) Cover(board, true, kFadeTime);
  }
  co_await WaitTimeAsync(hasRung ? kOpenTime : kPause);
}

// Removes the bells that have landed, and opens the other board. Returns false if there is no bell.
bool FeastRespin::RingBells(const State& state) {
  bool hasRung = false;
  for (int board = 0; board < kBoards; ++board) {
    if (!state[std::size_t(board)].turned) continue;
    const Grid& now = BoardAt(board, state);
    for (int x = 0; x < std::min(int(now.size()), kReels); ++x)
      for (int y = 0; y < std::min(int(now[std::size_t(x)].size()), kRows); ++y) {
        if (now[std::size_t(x)][std::size_t(y)] != kBell) continue;
        StartRoutine(TakeBell(board, {x, y}));
        if (!std::exchange(hasRung, true)) StartRoutine(Open(1 - board, cells[std::size_t(board)]->PlaceOf({x, y})));
      }
  }
  return hasRung;
}
Task<> FeastRespin::TakeBell(int board, Cell at) {
  constexpr float kRingTime = 0.667F;
  CellBoard& own = *cells[std::size_t(board)];
  if (Node* const bell = own.Held().At(at)) PunchScale(*bell, {0.5F, 0.5F, 0}, kRingTime, 4);
  co_await WaitTimeAsync(kRingTime);
  own.Release(at);
}
Task<> FeastRespin::Open(int board, Vec3 from) {
  constexpr float kFlightTime = 0.5F, kShowTime = 2.5F, kFadeTime = 0.5F;
  Play("reward_tips");
  opened->SetPosition(from);
  opened->SetActive(true);
  opened->scale = {0.4F, 0.4F, 1};
  ScaleTo(*opened, 1, kFlightTime);
  MoveTo(*opened, covers[board]->Position(), kFlightTime);
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*opened);
  Cover(board, false, kFadeTime);
}

// ---- The end ----

// Pays the coins cell by cell, the upper board first.
Task<> FeastRespin::Collect() {
  constexpr float kPause = 0.2F;
  JackpotWins wins(SlotModel().BonusGame->jpWin);
  std::vector<Prize> prizes;
  for (int board = 0; board < kBoards; ++board) {
    counters[board]->SetActive(false);
    if (!IsPaid(kind_, board)) continue;
    Cover(board, false, 0);
    const Grid& last = courses_[std::size_t(board)].back();
    for (int x = 0; x < std::min(int(last.size()), kReels); ++x)
      for (int y = 0; y < int(last[std::size_t(x)].size()); ++y) {
        const int symbol = last[std::size_t(x)][std::size_t(y)];
        if (!IsCoin(symbol)) continue;
        const Coin coin = CoinOf(symbol);
        prizes.push_back({.at = {board * kReels + x, y},
                          .coins = StateBet() * coin.tenths / 10,
                          .jackpot = wins.Next(coin.jackpot)});
      }
  }
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Pay(std::move(prize)); },
                      .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins); },
                      .pauseTime = kPause});
  TurnTotal::AddRemaining();
}

Task<> FeastRespin::Pay(Prize prize) {
  constexpr float kGlowTime = 0.3F, kFlightTime = 0.3F;
  if (prize.jackpot) {
    Theme().jackpots->HighlightJackpot(prize.jackpot->jpId).Detach();
    co_await ShowJackpot(std::exchange(prize.jackpot, {}));
  }
  if (Node* const coin = CoinAt(prize.at)) PunchScale(*coin, {0.3F, 0.3F, 0}, kGlowTime, 1);
  co_await WaitTimeAsync(kGlowTime);
  co_await ShowPrize({.machine = kMachine,
                      .to = TotalOfBar(),
                      .flyInterval = kFlightTime,
                      .flightTime = kFlightTime,
                      .coin = [this](Cell from) { return CoinAt(from); },
                      .flightSound = "result_fly",
                      .arrivalSound = "coin_hit"},
                     std::move(prize));
}

void FeastRespin::Leave() {
  for (const Ref<CellBoard>& board : cells) {
    board->onLanded = nullptr, board->onEmpty = nullptr;
    board->Release();
  }
  for (int board = 0; board < kBoards; ++board) {
    Cover(board, false, 0);
    counters[board]->SetActive(true);
  }
  View().BoardAt(LowerCells).ControlHide(true);
}

}  // namespace

MachineState* AddRespin(MachineView& view) {
  auto* const respin = view.node->Add<FeastRespin>();
  for (int i = 0; i < kBoards; ++i) {
    SlotGame& board = view.BoardAt(UpperCells + i);
    auto* const cells = board.node->Add<CellBoard>();
    cells->Lay(board, kReels, kRows, {kCellWidth, kCellHeight});
    cells->Dim();
    LoadReels(board, 1021, 1001);
    respin->cells[std::size_t(i)] = cells;
  }
  return respin;
}

}  // namespace Theme10028
