// The base game and the free games.

#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10011/frames.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10011 {

namespace {

// The server sends more rows than the board shows. Leaves only the visible rows in `game`, and copies all rows to
// `told`.
template <class Game>
void Cut(const Game& game, Grid& told) {
  if (!game || !game->wheel || game->wheel->reels.empty()) return;
  for (const auto& reel : game->wheel->reels)
    if (reel->symbols.size() != std::size_t(kSentRows)) return;
  told.clear();
  Slot2::TWheelInfo window, above, below;
  for (const auto& reel : game->wheel->reels) {
    std::vector<int>& column = told.emplace_back(reel->symbols);
    for (std::size_t row = 0, seen = 0; row < column.size(); ++row)
      // A scatter's picture is three cells high, and is drawn from the middle cell. The other two cells become blank.
      if (column[row] == kScatter && seen++ % kScatterRows != 1) column[row] = kBlank;
    const auto add = [&](Slot2::TWheelInfo& wheel, int from, int to) {
      wheel.reels.push_back(
          Slot2::TReelInfo{.symbols = std::vector<std::int32_t>(column.begin() + from, column.begin() + to)});
    };
    add(window, kRowsAbove, kRowsAbove + kRows);
    add(above, kRowsAbove - 1, kRowsAbove);
    add(below, kRowsAbove + kRows, kRowsAbove + kRows + 3);
  }
  game->wheel = std::move(window), game->upWheel = std::move(above), game->downWheel = std::move(below);
}

template <class Spins>
class ThunderSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;

  void OnInit() override {
    Spins::OnInit();
    this->stopPlaysOneSound = true;
    frames_ = this->node->template GetOrAdd<Frames>();
  }
  void SpinStart() override {
    Spins::SpinStart();
    heard_ = 0;
    column_ = nullptr;
    if (merged_) merged_->Set({});
    frames_->Clear();
  }

  // If bonus symbols fill the first reel, the other reels land later, behind a transition.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kCoverTime = 0.9F;
    const AnticipationRule heard[] = {{.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0},
                                      {.counts = [](int symbol) { return CoinsOf(symbol) > 0; }, .reels = 0}};
    // Scatters in hidden rows are heard, too, because the reel then moves on until they are visible.
    AnticipationPlan plan = Anticipate(told_.empty() ? reels : told_, heard);
    if (ColumnTop() < 0) return plan;
    const float late = kColumnShowTime + (ColumnTop() == kRowsAbove ? 0 : Frames::kPointTime + kNudgeTime) + kCoverTime;
    for (std::size_t reel = 1; reel < plan.delay.size(); ++reel) plan.delay[reel] = late;
    late_ = late;
    plan.ignoresStop = true;
    column_ = std::make_shared<Promised<bool>>(*this);
    return plan;
  }
  ReelStopCfg StopOf(int reel, float late) const override {
    if (!column_) return Spins::StopOf(reel, late);
    // If the spin was announced, `late` is only the time of the announcement.
    return Spins::StopOf(std::min(reel, 1), late + (reel > 0 && this->HasPreview() ? late_ : 0));
  }
  std::string LandingSound(int rule) override {
    return rule == 0 ? "th10011_scatter" + std::to_string(++heard_) : "th10011_land_coin";
  }
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    MoveScatter(reel);
    if (reel == 0 && column_) this->StartRoutine(PutColumn(false));
  }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter && ColumnTop() >= 0) {
      if (!this->SlotModel().HasBonusGame || HasSeenRespins()) {
        co_await Nudge(0, kRowsAbove - ColumnTop(), 0);
      } else {  // the respins aren't over, and begin again with their introduction
        co_await SlotGame::AfterEntryPopUps();
        column_ = std::make_shared<Promised<bool>>(*this);
        this->StartRoutine(PutColumn(true));
      }
    }
    if (column_) {
      co_await *std::shared_ptr(column_);
      co_return;
    }
    co_await NudgeScatters(now.isReEnter);
    MergeWinners();
  }
  // A column of bonus symbols (`column_`) starts respins. The spin's own win is shown after the respins.
  Task<> ShowWin(StepContext now) override {
    if (!column_) co_await Spins::ShowWin(now);
  }
  virtual Task<> NudgeScatters(bool /*isReEnter*/) { co_return; }
  bool HasColumn() const { return column_ != nullptr; }
  Task<> Nudge(int reel, int rows, float seconds);  // moves a reel down by `rows`; negative: up
  // Animates the scatters that have landed on this reel.
  void MoveScatter(int reel) {
    SlotGame& board = this->View().Board();
    board.IterResultSymbol(reel, [&board](const ResultSymbol& at, bool) {
      const Node* const cell = at.SymbolType == SymbolType::Scatter ? board.GetCell(at.x, at.y) : nullptr;
      if (auto* const figure = cell ? cell->GetBelow<Skeleton>() : nullptr) figure->Set(0, "start", false);
    });
  }
  Task<> CountSpins(float seen) { return frames_->Count(this->View().Board(), seen); }
  // Counts the spins of new free games.
  Task<> CountFirstSpins() {
    SlotSound::Instance().StopAllLoopMusic();
    return CountSpins(1.64F);
  }
  void ClearFrames() { frames_->Clear(); }

  // seconds in which a stopped reel moves a few rows further, to reveal winning symbols
  static constexpr float kNudgeTime = 0.5F;
  Grid told_;

 private:
  // Seconds for which a first reel full of bonus symbols is shown, before a transition covers it.
  static constexpr float kColumnShowTime = 1;
  // Returns the row of `told_` in which the first reel's bonus symbols begin; -1: they don't fill the reel. If there
  // are more of them than rows, the reel needn't move.
  int ColumnTop() const {
    for (const int nudge : {0, -1, 1, -2, 2})
      if (const int top = kRowsAbove + nudge;
          !told_.empty() && std::all_of(told_[0].begin() + top, told_[0].begin() + top + kRows, IsBonus))
        return top;
    return -1;
  }
  Task<> PutColumn(bool isReEnter);
  void MergeWinners();
  StickyCells& Merged() {
    if (!merged_ || mergedOn_ != &this->View().Board()) {
      mergedOn_ = &this->View().Board();
      merged_.emplace(*mergedOn_, UILineAnimType::SymbolAfter3);
    }
    return *merged_;
  }

  Ref<Frames> frames_;
  Ref<SlotGame> mergedOn_;
  std::optional<StickyCells> merged_;
  std::shared_ptr<Promised<bool>> column_;
  float late_ = 0;  // extra seconds of the reels that land behind the transition
  int heard_ = 0;
};

template <class Spins>
Task<> ThunderSpins<Spins>::Nudge(int reel, int rows, float seconds) {
  const int step = rows > 0 ? 1 : -1;
  SlotGame& board = this->View().Board();
  if (std::size_t(reel) >= std::min(told_.size(), board.Reels.size())) co_return;
  const std::vector<int>& told = told_[std::size_t(reel)];
  UISGReel& moving = *board.Reels[std::size_t(reel)];
  const auto bring = [&](int moved) {  // prepares the next row, still out of sight
    const int row = step > 0 ? kRowsAbove - 1 - moved : kRowsAbove + kRows + moved;
    if (row >= 0 && row < int(told.size())) moving.SetIconAtIndex(step, told[std::size_t(row)]);
  };
  for (int moved = 0; moved < std::abs(rows); ++moved) {
    bring(moved);
    const auto done = std::make_shared<Promised<bool>>(*this);
    moving.MoveReel(step, seconds / float(std::abs(rows)), [done] { done->Set(true); });
    co_await *done;
  }
  if (rows != 0) bring(std::abs(rows));
}

template <class Spins>
Task<> ThunderSpins<Spins>::PutColumn(bool isReEnter) {
  constexpr float kGrowTime = 0.6F;
  const auto done = column_;
  const int rows = kRowsAbove - ColumnTop();
  Play("LightningRespin");
  if (rows != 0) {
    Play("respin_stop");
    co_await frames_->ShowDirection(this->View().Board(), rows > 0);
    Play("respin_top");
    co_await Nudge(0, rows, kNudgeTime);
  }
  Play("respin_star");
  if (Node* const tall = Merged().Put({0, 0}, kBonus, {1, kRows})) {
    tall->scale = {1, 0.2F, 1};
    ScaleTo(*tall, 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  co_await WaitTimeAsync(kColumnShowTime);
  if (this->SlotModel().HasBonusGame) static_cast<UITheme_10011&>(this->View()).CoverReels(isReEnter);
  done->Set(true);
}

// Merges neighbouring bonus symbols on a reel into a tall one, if a payline wins with one of them.
template <class Spins>
void ThunderSpins<Spins>::MergeWinners() {
  SlotGame& board = this->View().Board();
  const Grid& reels = board.gameResult.FinalValues;
  std::set<Cell> winners;
  for (const WinLine& line : board.Lines) winners.insert(line.ServerSlots.begin(), line.ServerSlots.end());
  for (int x = 0; x < int(reels.size()); ++x) {
    const std::vector<int>& reel = reels[std::size_t(x)];
    for (int top = 0, end; top < int(reel.size()); top = end + 1) {
      bool wins = false;
      for (end = top; end < int(reel.size()) && IsBonus(reel[std::size_t(end)]); ++end)
        wins = wins || winners.contains({x, end});
      if (wins && end - top > 1) Merged().Put({x, top}, kBonus, {1, end - top});
    }
  }
}

// ---- The base game ----

class BaseSpins_10011 : public ThunderSpins<BaseSpins> {
 public:
  BaseSpins_10011() { lines = {.won = 0, .none = 0}; }

 private:
  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    Cut(SlotModel().MainGame, told_);
    return BaseSpins::Result(now);
  }
  Task<> NudgeScatters(bool isReEnter) override {
    constexpr int kDownwards = 10;  // the server's numbers: 2 moves a reel up by two rows, 12 moves it down by two rows
    const auto own = OwnMessage<Slot2::TZeusThemeInfo>(SlotModel().MainGame);
    for (int reel = 0; reel < std::min(int(own->fgScMoveType.size()), kColumns); ++reel) {
      const int nudge = own->fgScMoveType[std::size_t(reel)];
      if (nudge <= 0 || nudge > 2 * kDownwards) continue;
      const bool wasVisible =
          std::ranges::count(View().Board().gameResult.FinalValues.at(std::size_t(reel)), kScatter) > 0;
      co_await Nudge(reel, nudge > kDownwards ? nudge - kDownwards : -nudge, isReEnter ? 0 : kNudgeTime);
      if (!wasVisible && !isReEnter) MoveScatter(reel);
    }
  }
  Task<> BeforeWin(StepContext now) override {
    co_await ThunderSpins::BeforeWin(now);
    if (!now.isReEnter && !HasColumn()) co_await static_cast<UITheme_10011&>(View()).CollectCoins();
  }
  Task<> ShowFeature(StepContext now) override {
    const auto& free = SlotModel().FreeGame;
    // If respins come first, FreeSpins_10011 counts the spins after them.
    if (!SlotModel().HasFreeGame || HasColumn() || *free->freeSpins != *free->totalFreeSpins) co_return;
    if (now.isReEnter) co_await SlotGame::AfterEntryPopUps();
    co_await CountFirstSpins();
  }
};

// ---- The free games ----

class FreeSpins_10011 : public ThunderSpins<FreeSpins> {
 public:
  FreeSpins_10011() {
    previewDelay = 3;
    presentation = {.dialog = "UIFreeDialog_10011",
                    .boardTransition = Way(0.6F, 1.07F),
                    .back = Way(1, 0.67F),
                    .music = "freegame_bg",
                    .begin = {"freegame_star", "Fgawarded"},
                    .more = {"freegame_star"},
                    .end = {"freegame_star", "Congratulations"},
                    .pressMore = false,
                    .musicDelay = 0.1F,
                    .bell = Bell::Never,
                    .ownReels = true};
  }

 private:
  static Transition Way(float covers, float leaves) {
    return {.effect = "UIFreeChange_10011",
            .sound = "th10011_freegame_transition",
            .coverTime = covers,
            .exitTime = leaves};
  }
  // After respins, first celebrates what the respins have won.
  Task<> Enter(StepContext now) override {
    const bool isBack = now.from == FeatureBonusGame && now.turn != TURN_SPIN_STATUS::Start;
    if (isBack) {
      ShowSpinsLeft();
      View().UpdateBottomBar(BettingDisplayStatus::FreeSpin, FeatureFreeGame);
      co_await Celebrate(View(), SpinWin::Of(WinWithBonus()));
    }
    if (!isBack || now.turn == TURN_SPIN_STATUS::Finish) co_return co_await ThunderSpins::Enter(now);
    PlayMusic();
  }
  float PaylineTime(StepContext now) const override { return HasColumn() ? 0 : FreeSpins::PaylineTime(now); }
  void LandAll(StepContext now) override {
    Cut(SlotModel().FreeGame, told_);
    FreeSpins::LandAll(now);
  }
  Task<> Open(StepContext now) override {
    if (now.from == FeatureBonusGame) co_await CountFirstSpins();
    co_await FreeSpins::Open(now);
    ClearFrames();
  }
  Task<> More(int spins) override {
    co_await CountSpins(0.64F);
    SlotSound::Instance().PlayFadeToMinVlomeMusic();
    co_await ShowMoreSpins(spins);
    SlotSound::Instance().PlayFadeToMaxVlomeMusic();
    ClearFrames();
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10011>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10011>(); }

}  // namespace Theme10011
