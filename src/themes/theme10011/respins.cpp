// Respins: bonus symbols stay, and the other cells spin. In the end, paylines with four or five bonus symbols pay.

#include "engine/random.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10011 {

namespace {

constexpr const char* kProgress = "ReSpinIndex";  // name of the saved number of the last board that was shown
constexpr int kLines = 60;                        // number of paylines; each costs a 60th of the bet

void PlayMedal() { Play("respin_scatter"); }

class ThunderRespins : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Element<Text> textRespins{*this, "TextRespins"};
  // For each level of bonus symbols: what five symbols in a line pay, and what four pay.
  Elements<Text> textPays{*this, "TextPay{}", kLevels * 2};
  Elements<Node> locks{*this, "LockedRow{}", kAllRows - kRows};
  Element<Node> host{*this, "RespinHost"};

  bool AllowsQuickStop() const override { return false; }
  void ReadCourse();
  int Seen() const { return std::min(place_.Get(), int(course_.size()) - 1); }
  std::size_t JackpotsSeen() const;
  void Begin();
  Task<> Walk();
  Cell AnyOpen() const;
  Task<> Act(Cell special, Grid& board);
  Task<> Spread(Cell from, const Grid& board);
  Task<> OpenRow(const Grid& board);
  Task<> WinJackpot(Cell special);
  void TellPrize(Cell special, std::int64_t coins);
  Task<> GoBack();
  std::int64_t PrizeOf(std::size_t jackpot) const;  // value of a jackpot and of the coins that come with it
  void MergeColumns();

  void Show(const Grid& board);
  Node* Put(Cell at, int symbol);
  Grid Dressed(Grid board) const;
  void Raise(int level);
  void ShowSpins(int shown, int begun);
  void HearColumn(int column);
  std::int64_t Worth(int baseBets) const { return *SlotModel().BonusGame->bet * baseBets / kLines; }
  int At(int shown, Cell at) const { return course_[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)]; }

  std::vector<Grid> course_;
  msg::Sub<Slot2::TZeusBonusGame> own_;
  SavedProgress<> place_{kProgress};
  int level_ = 0, open_ = kRows;
  int turning_ = 0;             // index of the board that lands next
  bool hasLanded_ = false;      // true once a new symbol has landed in this spin
  std::set<int> heardColumns_;  // columns whose landing sound was played in this spin
  std::size_t wonJackpots_ = 0;
  SeenJackpots told_;
  // texts on the won jackpots' symbols: the coins that came with each jackpot
  std::vector<Ref<Node>> prizes_;
};

void ThunderRespins::ReadCourse() {
  own_ = OwnMessage<Slot2::TZeusBonusGame>(SlotModel().BonusGame);
  std::vector<Grid> course = GridsOf(own_->themeRespin);
  if (course.empty() || course.front().size() != std::size_t(kColumns) ||
      course.front().front().size() < std::size_t(kAllRows))
    throw std::runtime_error("respins without a board");
  course_ = std::move(course);
}

std::size_t ThunderRespins::JackpotsSeen() const {
  std::size_t jackpots = 0;
  for (int shown = 1; shown <= Seen(); ++shown)
    for (const Cell at : Acting(course_, shown)) jackpots += At(shown, at) < kFirstJackpot + kJackpots;
  return jackpots;
}

Task<> ThunderRespins::Enter(StepContext now) {
  constexpr float kMergeTime = 4;
  ReadCourse();
  const bool areOnlyPaid = now.isReEnter && HasSeenRespins();
  if (!areOnlyPaid) {
    co_await static_cast<UITheme_10011&>(View()).Covered(now.isReEnter);
    Begin();
    co_await Walk();
    MergeColumns();
    co_await WaitTimeAsync(kMergeTime);
  }
  co_await Collected(FeatureBonusGame);
  const SpinWin win = SpinWin::Of(FeatureBonusGame);
  TurnTotal::AddRemaining(!win.HasDisplay());  // the celebration counts a large win
  // No dialog shows the respins' sum. So if the player leaves before the celebration, the next login announces the win.
  if (const SpinWin all = SpinWin::OfTurn(); all.IsBig() && GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
    UnseenJackpots::KeepLargeWin(all.coins);
  if (!areOnlyPaid) co_await GoBack();
  // If free games follow, the turn's end is too late for the celebration.
  if (View().Shown() == BaseBoard && SlotModel().HasFreeGame) co_await Celebrate(View(), win);
  View().ContinueTurn(now.isReEnter);
}

Task<> ThunderRespins::GoBack() {
  const auto& free = SlotModel().FreeGame;
  const bool isFree = SlotModel().HasFreeGame && free && *free->freeSpins != *free->totalFreeSpins;
  SlotSound::Instance().StopAllLoopMusic();
  co_await Cover({.effect = "UIFreeChange_10011",
                  .sound = "th10011_respin_end",
                  .coverTime = 1.18F,
                  .exitTime = 0.49F,
                  .fill = [](Node&) { Play("freegame_transition"); }});
  cells->Release();
  View().ShowBoard(isFree ? FreeBoard : BaseBoard);
}

// ---- The board ----

// Returns the board with all bonus symbols at the current level, which decides their picture and pay.
Grid ThunderRespins::Dressed(Grid board) const {
  for (std::vector<int>& column : board)
    for (int& symbol : column) symbol = IsBonus(symbol) ? kBonus + level_ : std::max(symbol, 0);
  return board;
}

void ThunderRespins::Show(const Grid& board) {
  open_ = OpenRows(board);
  for (int i = 0; i < kAllRows - kRows; ++i) locks[i]->SetActive(kRows + i >= open_);
  cells->Show(Dressed(board));
  Raise(level_);
}

// Sets the level of all bonus symbols, from 0 to 2. The level decides their picture and pay.
void ThunderRespins::Raise(int level) {
  level_ = level;
  StickyCells& held = cells->Held();
  for (const auto& [at, symbol] : std::map(held.All())) {
    if (at.x == 0 && at.y > 0 && at.y < kRows)
      held.Take(at);
    else if (IsBonus(symbol) && at != Cell{0, 0})
      held.Put(at, kBonus + level);
  }
  held.Put({0, 0}, kBonus + level, {1, kRows});
  constexpr int kMaxCharacters = 6;
  const int unit = Coins::GetIndent(Worth(PayOf(kColumns, kLevels - 1)), kMaxCharacters);  // the largest pay's unit
  for (int i = 0; i < kLevels * 2; ++i) {
    constexpr Color kNow = {1, 0.89F, 0.48F, 1}, kElse = {0.78F, 0.74F, 0.9F, 1};
    textPays[i]->SetText(Coins::GetNumberIndent(Worth(PayOf(i % 2 == 0 ? 5 : 4, i / 2)), unit));
    textPays[i]->color = i / 2 == level ? kNow : kElse;
  }
}

// Holds a symbol in a cell, and hides the reel behind it.
Node* ThunderRespins::Put(Cell at, int symbol) {
  const int reel = cells->Board().OnReel(at).x;
  cells->Board().node->Get<SlotSort>()->reelsParents.at(std::size_t(reel))->SetActive(false);
  return cells->Held().Put(at, symbol);
}

void ThunderRespins::ShowSpins(int shown, int begun) {
  const Spins spins = SpinsAt(course_, shown);
  textRespins->SetText(std::to_string(spins.played + begun) + " OF " + std::to_string(spins.all));
}

// ---- The course ----

void ThunderRespins::Begin() {
  View().ShowBoard(RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10011_respingame_bg");
  cells->rests = [this](Cell at) { return at.x == 0 || at.y >= open_; };
  cells->onLanded = [this](Cell at, int symbol, Node&) {
    HearColumn(at.x);
    if (IsSpecial(symbol)) Play("power_up");
    if (std::exchange(hasLanded_, true)) return;
    PlayMedal();
    ShowSpins(turning_, 0);  // the counter now includes the respin that this symbol has won
  };
  cells->onEmpty = [this](Cell at) { HearColumn(at.x); };
  const Grid board = Acted(course_, Seen());
  level_ = LevelOf(board);
  Show(board);
  wonJackpots_ = JackpotsSeen();
  told_ = {};
  for (const auto& won : SlotModel().BonusGame->jpWin | std::views::take(wonJackpots_)) told_.Next(won->jpId);
}

void ThunderRespins::HearColumn(int column) {
  if (heardColumns_.insert(column).second) SlotSound::Instance().PlayReelStop();
}

Cell ThunderRespins::AnyOpen() const {
  std::vector<Cell> open;
  for (int x = 1; x < kColumns; ++x)
    for (int y = 0; y < kRows; ++y)
      if (!cells->Held().All().contains({x, y})) open.push_back({x, y});
  return open.empty() ? Cell{-1, -1} : open[std::size_t(Random::Int(0, int(open.size())))];
}

// Plays the remaining respins. In each, one random cell lands later than the others.
Task<> ThunderRespins::Walk() {
  constexpr float kStartDelay = 2, kFirstStop = 1.6F, kColumnInterval = 0.1F, kLateInterval = 0.25F, kLandTime = 0.4F;
  CellBoard::Pace pace{.first = kFirstStop, .column = kColumnInterval};
  int shown = Seen();
  ShowSpins(shown, 0);
  co_await WaitTimeAsync(kStartDelay);
  for (int next = NextSpin(course_, shown); next < int(course_.size()); next = NextSpin(course_, shown)) {
    Grid board = course_[std::size_t(next)];
    Play("respin_times");
    ShowSpins(shown, 1);
    cells->later = [late = AnyOpen()](Cell at) { return at == late ? kLateInterval * float(at.x + 1) : 0; };
    const int open = cells->OpenCells();
    turning_ = next, hasLanded_ = false;
    heardColumns_.clear();
    co_await cells->Spin(Dressed(board), pace);
    pace.first = kColumnInterval;
    shown = next;
    ShowSpins(shown, 0);
    if (cells->OpenCells() < open) co_await WaitTimeAsync(kLandTime);
    for (const Cell special : Acting(course_, shown)) co_await Act(special, board);
    place_.Set(shown);  // saved last: re-entry during a spin shows the whole spin again
  }
}

Task<> ThunderRespins::Act(Cell special, Grid& board) {
  constexpr float kCallTime = 2, kPause = 0.5F, kRaiseTime = 2.4F;
  const int symbol = board[std::size_t(special.x)][std::size_t(special.y)];
  Play("ZEUS");
  Play("power_up_transition");
  PunchScale(*host, {0.25F, 0.25F, 0}, kCallTime, 3);
  if (Node* const coin = cells->Held().At(special)) PunchScale(*coin, {0.5F, 0.5F, 0}, kCallTime, 4);
  co_await WaitTimeAsync(kCallTime + kPause);
  Thunder::Act(board, special);
  if (symbol == kSpread) co_await Spread(special, board);
  if (symbol == kOpen) co_await OpenRow(board);
  if (symbol == kRaise) {
    Play("respin_up");
    Raise(std::min(level_ + 1, kLevels - 1));
    for (const auto& [at, held] : cells->Held().All())
      if (Node* const coin = cells->Held().At(at); coin && IsBonus(held))
        PunchScale(*coin, {0.2F, 0.2F, 0}, kRaiseTime, 2);
    co_await WaitTimeAsync(kRaiseTime);
  }
  if (symbol < kFirstJackpot + kJackpots) co_await WinJackpot(special);
}

Task<> ThunderRespins::Spread(Cell from, const Grid& board) {
  constexpr float kFlightTime = 1, kShowTime = 2.4F;
  Play("respin_moves");
  const Vec3 begin = cells->Held().PlaceOf(from);
  for (int x = 1; x < kColumns; ++x)
    for (int y = 0; y < open_; ++y) {
      if (!IsBonus(board[std::size_t(x)][std::size_t(y)]) || cells->Held().All().contains({x, y})) continue;
      Node* const coin = Put({x, y}, kBonus + level_);
      if (!coin) continue;
      const Vec3 end = coin->Position();
      coin->SetPosition(begin);
      MoveTo(*coin, end, kFlightTime)->SetEase(Ease::OutQuad);
    }
  co_await WaitTimeAsync(kShowTime);
}

Task<> ThunderRespins::OpenRow(const Grid& board) {
  constexpr float kOpenTime = 1.2F, kFillTime = 0.7F;
  const int row = open_;
  open_ = OpenRows(board);
  if (row >= open_) co_return;
  Play("respin_rise");
  const Ref<Node> lock = locks[row - kRows].Get();
  PunchScale(*lock, {0.15F, 0.3F, 0}, kOpenTime, 3);
  co_await WaitTimeAsync(kOpenTime);
  lock->SetActive(false);
  for (int x = 0; x < kColumns; ++x) {
    PlayMedal();
    if (Node* const coin = Put({x, row}, kBonus + level_)) PunchScale(*coin, {0.5F, 0.5F, 0}, kFillTime, 1);
    co_await WaitTimeAsync(kFillTime);
  }
}

std::int64_t ThunderRespins::PrizeOf(std::size_t jackpot) const {
  const auto& game = SlotModel().BonusGame;
  const std::int64_t coins = jackpot < own_->bgJpLeftMulti.size() ? *game->bet * own_->bgJpLeftMulti[jackpot] / 10 : 0;
  return coins + (jackpot < game->jpWin.size() ? *game->jpWin[jackpot]->jpWin : 0);
}

Task<> ThunderRespins::WinJackpot(Cell special) {
  constexpr float kStartDelay = 1;
  DialogPace pace = AbstractSlotLocalCfg::instance->dialogTimes.jackpot;
  pace.continueDelay = pace.pauseTime;  // the wheel closes behind the dialog
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const std::size_t number = wonJackpots_++;
  if (number >= game->jpWin.size()) co_return;
  const msg::Sub<Slot2::TJpWin> won = game->jpWin[number];
  WheelPrize prize{.won = PrizeOf(number) - won->jpWin, .jackpot = won->jpId};
  for (const std::int32_t tenths : own_->jpLeftMultiList) prize.coins.push_back(*game->bet * tenths / 10);
  const std::int64_t beside = prize.won;
  if (!told_.Next(won->jpId)) {
    co_await WaitTimeAsync(kStartDelay);
    prize.tells = [won, pace] { return ShowJackpot(won, {.pace = pace}); };
    co_await TurnWheel(std::move(prize));
    co_await WaitTimeAsync(pace.exitTime);
  }
  TellPrize(special, beside);
}

// Writes on the jackpot's symbol how many coins came with the jackpot.
void ThunderRespins::TellPrize(Cell special, std::int64_t coins) {
  constexpr float kOffset = -24, kGrowTime = 0.5F;
  Node* const coin = cells->Held().At(special);
  if (!coin) return;
  Text* const amount = AddSymbolText(*coin->Parent(), "Prize", 0, 34);
  amount->SetText(Coins::TransGoldValue(coins, 3));
  amount->node->SetPosition(coin->Position());
  amount->node->anchoredPosition.y += kOffset;
  PunchScale(*amount->node, {0.4F, 0.4F, 0}, kGrowTime, 1);
  prizes_.push_back(amount->node);
}

// Merges bonus symbols that touch each other within a column into one tall symbol.
void ThunderRespins::MergeColumns() {
  for (const Ref<Node>& prize : std::exchange(prizes_, {})) prize->DestroyLater();
  StickyCells& held = cells->Held();
  const std::map<Cell, int> all = held.All();
  for (int x = 1; x < kColumns; ++x)
    for (int top = 0, end; top < kRows; top = end + 1) {
      for (end = top; end < kRows && all.contains({x, end}); ++end) held.Take({x, end});
      if (end == top) continue;
      if (Node* const merged = held.Put({x, top}, kBonus + level_, {1, end - top}))
        PunchScale(*merged, {0.08F, 0.04F, 0}, 0.6F, 1);
    }
}

}  // namespace

bool HasSeenRespins() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const std::vector<Grid> course = GridsOf(OwnMessage<Slot2::TZeusBonusGame>(slot->BonusGame)->themeRespin);
  const int last = int(course.size()) - 1;
  return last < 0 || NextSpin(course, std::min(SavedProgress<>(kProgress).Get(), last)) > last;
}

MachineState* AddRespins(Node& on, SlotGame& board) {
  auto* const respins = on.Add<ThunderRespins>();
  respins->cells = &AddCellBoard(board, kColumns, kAllRows, 2001);
  return respins;
}

}  // namespace Theme10011
