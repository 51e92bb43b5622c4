// The base game and the free games.

#include "engine/tween.h"
#include "protocol/Theme1035.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/events/board.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10035/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10035 {

namespace {

constexpr float kLineTime = 1.6F;  // seconds for which paylines are shown

// After two mangos, the fourth reel turns longer. Its symbol decides which feature the mangos win.
class BaseSpins_10035 : public BaseSpins {
 public:
  BaseSpins_10035() { lines.won = kLineTime; }

 private:
  UITheme_10035& Theme() const { return static_cast<UITheme_10035&>(View()); }
  int landing_ = 0;
  bool isReEntry_ = false;

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rule{.counts = IsScatter,
                                .from = 2,
                                .to = 2,
                                .reels = 1U << kFlowerReel,
                                .seconds = Pause("MG_ting_scatter"),
                                .animateDelay = 0.43F};
    return Anticipate(reels, std::span(&rule, 1));
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel;
    BaseSpins::ReelLands(reel, isQuickStop);
  }
  std::string LandingSound(int) override {
    return landing_ == kFlowerReel && SlotModel().HasBonusGame ? "th10035_wheel_scatter" : "th10035_land";
  }
  std::string AnticipationSound(int) override { return "th10035_round_s"; }

  Task<> Result(StepContext now) override {
    constexpr float kPreviewTime = 4;
    previewDelay = kPreviewTime;
    isReEntry_ = now.isReEnter;
    return BaseSpins::Result(now);
  }
  void OnListenEvent() override {
    BaseSpins::OnListenEvent();
    Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
      if (event.Slot == &View().Board() && View().State() == E_FEATURE_GAME::FeatureMainGame && !isReEntry_)
        Theme().baskets->Collect(View().Board(), event.ActiveReel, SlotModel().LastBet);
    });
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10035 : public FreeSpins {
 public:
  FreeSpins_10035() {
    previewDelay = Pause("MG_win_bonus");
    presentation = {.dialog = "UIFreeDialog_10035",
                    .endDialog = "UIFreeEndDialog_10035",
                    .music = "freegame_bgm",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    .fill = [this](const Node& dialog) { TellBoards(dialog); },
                    .startDelay = 0.1F,
                    .opensOnce = true,
                    .bell = Bell::Always};
    lines.won = kLineTime;
  }

 private:
  UITheme_10035& Theme() const { return static_cast<UITheme_10035&>(View()); }
  msg::Sub<Slot2::TheLionFreeGame> Message() const { return OwnMessage<Slot2::TheLionFreeGame>(SlotModel().FreeGame); }
  int BoardNumber() override { return FreeBoard; }

  // --- Start and end ---
  void TellBoards(const Node& dialog) const;
  Task<> Enter(StepContext now) override;

  // --- The reels ---
  float LionDelay(int reel) const;
  // A preview of a large win cancels all planned delays. So this adds the delay for the lions' effects again.
  ReelStopCfg StopOf(int reel, float late) const override {
    return FreeSpins::StopOf(reel, HasPreview() ? late + LionDelay(reel) : late);
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override;
  std::string LandingSound(int) override { return "th10035_freegame_scatter"; }
  std::string AnticipationSound(int) override { return "th10035_round_s"; }
  void SpinStart() override;
  void ReelLands(int reel, bool isQuickStop) override;
  void OnListenEvent() override;
  Task<> Crown(std::vector<int> rows);

  // --- What the lions bring ---
  Task<> BeforeWin(StepContext now) override;
  Task<> AfterLines(StepContext now) override {
    Theme().further->StartRoutine(Theme().further->Leave());  // not awaited, so that the next spin can already begin
    if (const auto& free = SlotModel().FreeGame; !now.isReEnter && free && free->freeSpins < 1)
      co_await RestAfterLastSpin(View().Board());
  }
  static constexpr float kLightenTime = 0.5F;
  bool isFirst_ = false;
};

void FreeSpins_10035::TellBoards(const Node& dialog) const {
  const int boards = Message()->type;
  for (int i = 1; i <= kBaskets; ++i) dialog.FindDeep("Basket" + std::to_string(i))->SetActive(i == boards);
  dialog.FindDeep("Boards")->Get<Text>()->SetText("LIONS ADD\n" + std::to_string(boards) +
                                                  (boards == 1 ? " MORE BOARD" : " MORE BOARDS"));
  dialog.FindDeep("Super")->SetActive(Message()->fgType == 1);
}

Task<> FreeSpins_10035::Enter(StepContext now) {
  Theme().Dim(false, 0);
  return FreeSpins::Enter(now);
}

// --- The reels ---

// Returns for how many seconds a reel waits for the lions' effects.
float FreeSpins_10035::LionDelay(int reel) const {
  constexpr float kLionFallTime = 2, kCrownTime = 2;
  return (isFirst_ ? kLionFallTime : 0) + (reel > 0 && !Message()->reel1Pos.empty() ? kCrownTime : 0);
}

// A reel turns longer if all reels before it have lions, and the first reel has a crowned lion.
AnticipationPlan FreeSpins_10035::PlanAnticipation(const Grid& reels) {
  const auto own = Message();
  const Grid crowned = WithCrowns(reels, own->reel1Pos);
  const int lions = LeadsOn(crowned) ? LionReels(crowned) : 0;
  const bool isSuper = !own->reel1Pos.empty();
  AnticipationPlan plan{.light = std::vector(kReels, -1), .sound = std::vector(kReels, -1), .ignoresStop = isFirst_};
  float delay = 0;
  for (int reel = 0; reel < kReels; ++reel) {
    if (reel > 0 && reel <= lions) {
      delay += Pause("MG_ting_scatter");
      if (reel > 1 || !isSuper) plan.light[std::size_t(reel)] = 0;
    }
    if (reel < lions && (reel > 0 || !isSuper)) plan.sound[std::size_t(reel)] = 0;
    plan.delay.push_back(delay + LionDelay(reel));
  }
  return plan;
}

void FreeSpins_10035::SpinStart() {
  constexpr float kFirstDarkenTime = 1.5F, kDarkenTime = 1;
  FreeSpins::SpinStart();
  const auto& free = SlotModel().FreeGame;
  isFirst_ = free && free->freeSpins == free->totalFreeSpins;
  Theme().Dim(true, isFirst_ ? kFirstDarkenTime : kDarkenTime);
  if (isFirst_) Theme().StartRoutine(Theme().DropLions());
}

void FreeSpins_10035::ReelLands(int reel, bool isQuickStop) {
  FreeSpins::ReelLands(reel, isQuickStop);
  const auto own = Message();
  if (reel == 0 && !isQuickStop) StartRoutine(Crown(own->reel1Pos));
  // Brightens the board, which is dark while lions may land. If further boards follow, BeforeWin does this later.
  if (own->chessboards.empty() && (reel == 1 || isQuickStop)) Theme().Dim(false, isQuickStop ? 0 : kLightenTime);
}

// Lions that may bring further boards are animated when their reel stops, and livelier until the last one has stopped.
void FreeSpins_10035::OnListenEvent() {
  FreeSpins::OnListenEvent();
  Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
    SlotGame& board = View().Board();
    if (event.Slot != &board || View().State() != E_FEATURE_GAME::FeatureFreeGame) return;
    const auto animate = [&](int reel, const std::string& first, const std::string& idle) {
      if (std::size_t(reel) < board.landed.size() && board.landed[std::size_t(reel)] >= 0)
        AnimateLions(board, reel, first, idle);
    };
    const bool isLast = IsLast(event.ActiveReel);
    animate(event.ActiveReel, "start", isLast ? "loop" : "expect");
    for (int reel = 0; isLast && reel < event.ActiveReel; ++reel) animate(reel, "", "loop");
  });
}

// The lions beside the reels roar. Then crowned lions appear in these rows of the first reel.
Task<> FreeSpins_10035::Crown(std::vector<int> rows) {
  constexpr float kRoarTime = 1, kGrowTime = 0.5F;
  if (rows.empty()) co_return;
  const Ref<SlotGame> board = &View().Board();
  Play("lions_claw");
  Theme().Roar("play");
  co_await WaitTimeAsync(kRoarTime);
  if (!board || board->gameResult.FinalValues.empty()) co_return;
  Play("freegame_scatter");
  for (const int row : rows) {
    if (row < 0 || row >= kRows) continue;
    board->ReplaceSymbol(0, row, kCrowned);
    if (Node* const lion = board->GetCell(0, row)) {
      lion->scale = {0.3F, 0.3F, 1};
      ScaleTo(*lion, 1, kGrowTime)->SetEase(Ease::OutBack);
    }
  }
}

// --- What the lions bring ---

Task<> FreeSpins_10035::BeforeWin(StepContext now) {
  constexpr float kPause = 0.6F, kRoarTime = 1.1F;
  const auto own = Message();
  SlotGame& board = View().Board();
  board.gameResult.FinalValues = WithCrowns(std::move(board.gameResult.FinalValues), own->reel1Pos);
  for (const int row : own->reel1Pos)
    if (row >= 0 && row < kRows && board.Reels[0]->ValueAt(board.GetLocalY(0, row)) != kCrowned)
      board.ReplaceSymbol(0, row, kCrowned);
  if (now.isReEnter || own->chessboards.empty()) co_return;
  co_await WaitTimeAsync(kPause);
  Theme().ShowPrize(kRoarTime);
  Theme().Roar("play3");
  for (int x = 0; x < LionReels(board.gameResult.FinalValues); ++x)
    for (int y = 0; y < kRows; ++y)
      if (Node* const lion = board.GetCell(x, y); lion && IsLion(board.gameResult.GetSymbolValue(x, y)))
        PunchScale(*lion, {0.3F, 0.3F, 0}, kRoarTime, 3);
  co_await WaitTimeAsync(kRoarTime);
  FurtherBoards::Course course{.staying = StayingOn(board.gameResult.FinalValues),
                               .lionReels = LionReels(board.gameResult.FinalValues)};
  for (const auto& cells : own->chessboards) course.boards.push_back(BoardOf(cells->row));
  co_await Theme().further->Play(std::move(course));
  Theme().Dim(false, kLightenTime);
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10035>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10035>(); }

}  // namespace Theme10035
