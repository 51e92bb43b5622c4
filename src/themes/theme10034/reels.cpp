// The base game and the free games.

#include "engine/resources.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/board.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10034/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10034 {

namespace {

int ScattersOf(int symbol) { return symbol == kScatter ? 1 : symbol == kDouble ? 2 : 0; }
bool IsBox(int symbol) { return symbol == kBox; }

// After a spin, each double scatter splits into two single ones, to show that it counts as two.
class SplitScatters {
 public:
  void Show(SlotGame& board, float moveTime) {
    const float size = float(board.SymbolSize), aside = size * 0.23F;
    board_ = &board;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      const Node* const cell = at.SymbolId == kDouble ? board.GetCell(at.x, at.y) : nullptr;
      if (!cell) return;
      doubles_.push_back({at.x, at.y});
      for (const float way : {-aside, aside}) {
        Image* const half = AddImage(board.LineAnim()->Layer(UILineAnimType::KuangAfter).parent.Get(), "Single",
                                     {size * 0.68F, size * 0.68F}, Resources::Load<Sprite>("theme10034/symbol_2001"));
        half->rayTarget = false;
        half->node->SetPosition(cell->Position());
        MoveTo(*half->node, cell->Position() + Vec3(way, 0, 0), moveTime)->SetEase(Ease::OutBack);
        halves_.emplace_back(half->node);
      }
    });
    HideDoubles();
  }
  // Hides the double scatters behind their halves. Call it again whenever the board has shown all of its symbols.
  void HideDoubles() const {
    for (const Cell at : doubles_)
      if (board_) board_->ContorlStaticSymbolDisplay(at.x, at.y, false);
  }
  void Pulse(float seconds) const {
    for (const Ref<Node>& half : halves_)
      if (half) PunchScale(*half, {0.2F, 0.2F, 0}, seconds, 3);
  }
  void Remove() {
    doubles_.clear();
    for (const Ref<Node>& half : std::exchange(halves_, {}))
      if (half) half->DestroyLater();
  }

 private:
  Ref<SlotGame> board_;
  std::vector<Cell> doubles_;
  std::vector<Ref<Node>> halves_;
};

class BaseSpins_10034 : public BaseSpins {
 public:
  BaseSpins_10034() { alwaysPlaysReelSound = true; }

 private:
  int landing_ = 0;
  std::vector<int> lit_;  // for each reel: number of the anticipation rule that lets the reel turn longer; -1: none
  SplitScatters split_;

  void OnListenEvent() override {
    BaseSpins::OnListenEvent();
    Listen<BoardShownEvent>([this](const BoardShownEvent& event) {
      if (event.Board == BaseBoard) split_.HideDoubles();
    });
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override;
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel;
    EndAnticipationSound();
    BaseSpins::ReelLands(reel, isQuickStop);
    // If a scatter and a box land on the same reel, plays the box's sound, too.
    const auto& symbols = View().Board().gameResult.FinalValues.at(std::size_t(reel));
    const auto isScatter = [](int symbol) { return ScattersOf(symbol) > 0; };
    if (!isQuickStop && std::ranges::any_of(symbols, isScatter) && std::ranges::any_of(symbols, IsBox))
      SlotSound::Instance().PlaySound(LandingSound(1));
  }
  std::string LandingSound(int rule) override {
    return (rule == 0 ? "th10034_coin" : "th10034_scatter") + std::to_string(landing_ + 1);
  }
  std::string AnticipationSound(int) override { return "th10034_round_s"; }
  // A reel lands silently if the next reel turns longer, because that reel has its own sound.
  std::string ReelSound(int reel) override {
    const auto next = std::size_t(reel) + 1;
    const bool isNextLate = !View().WasQuickStopped() && next < lit_.size() && lit_[next] >= 0;
    return HasPreview() || isNextLate ? kSilent : "";
  }
  void SpinStart() override {
    BaseSpins::SpinStart();
    split_.Remove();
  }
  Task<> BeforeWin(StepContext now) override;
  float NiceWinDelay() const override { return Pause("MG_win_linetobigwin"); }
  float PaylineTime(StepContext) const override { return SmallWinLinesTime(View(), 2); }
  Task<> ShowFeature(StepContext now) override;
};

// Some reels turn longer:
// - For free games: the third and the fourth reel, after two scatters.
// - For the respin: the remaining reels, after five boxes. Six boxes win.
AnticipationPlan BaseSpins_10034::PlanAnticipation(const Grid& reels) {
  constexpr int kScatterReels = 4;
  const float seconds = Pause("MG_ting_scatter");
  const AnticipationRule rules[] = {
      {.counts = [](int symbol) { return ScattersOf(symbol) > 0; }, .reels = 0, .animateDelay = 0.5F},
      {.counts = IsBox, .from = 5, .seconds = seconds, .animateDelay = 0.567F}};
  AnticipationPlan plan = Anticipate(reels, rules);
  int scatters = 0, first = kScatterReels;
  for (int reel = 0; reel < std::min(kScatterReels, int(reels.size())); ++reel)
    for (const int symbol : reels[std::size_t(reel)]) {
      if (ScattersOf(symbol) > 0) first = std::min(first, reel);
      scatters += ScattersOf(symbol);
    }
  float late = 0;
  for (std::size_t reel = 2; scatters >= 2 && reel < reels.size(); ++reel) {
    if (reel < kScatterReels && first < int(reel)) {
      plan.light[reel] = 0;
      late += seconds;
    }
    plan.delay[reel] += late;
  }
  lit_ = plan.light;
  return plan;
}

Task<> BaseSpins_10034::BeforeWin(StepContext now) {
  constexpr float kRestTime = 1, kMoveTime = 0.25F, kDivideTime = 0.667F, kPause = 0.3F;
  if (now.isReEnter) co_return;
  const bool hasDouble = std::ranges::any_of(View().Board().gameResult.FinalValues,
                                             [](const auto& reel) { return std::ranges::count(reel, kDouble) > 0; });
  if (hasDouble) {
    co_await WaitTimeAsync(kRestTime);
    Play("coin_division");
    split_.Show(View().Board(), kMoveTime);
  }
  if (SlotModel().HasFreeGame)
    ::After(*this, hasDouble ? kDivideTime : 0,
            [this] { ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolId == kScatter; }); });
  co_await WaitTimeAsync(kPause);
}

Task<> BaseSpins_10034::ShowFeature(StepContext now) {
  if (now.isReEnter) co_return;
  constexpr float kPause = 0.2F;
  const float seconds = Pause("FG_start_show");
  SlotGame& board = View().Board();
  // The end of the paylines has shown all of the reels' symbols again, even behind animated scatters.
  split_.HideDoubles();
  if (SlotModel().HasFreeGame) {
    board.IterResultSymbol([&board](const ResultSymbol& at, bool) {
      if (at.SymbolId == kScatter) board.ContorlStaticSymbolDisplay(at.x, at.y, false);
    });
    co_await WaitTimeAsync(kPause);
    split_.Pulse(seconds);
  } else {
    ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
  }
  co_await LightTriggerSymbols(board, seconds);
}

class FreeSpins_10034 : public FreeSpins {
 public:
  FreeSpins_10034() {
    presentation = {
        .dialog = "UICollectDialog_10034", .music = "freegame", .end = {"freegame_end"}, .paysAtPress = true};
    lines = {.won = 0, .none = 0};  // no pause after the win, because the paylines are shown before the win
    alwaysPlaysReelSound = true;
  }
  bool AllowsQuickStop() const override { return false; }

 private:
  Elements<Node> doors{*this, "Door{}", 4, 1};
  std::optional<StickyCells> wild_;
  SplitScatters split_;

  std::vector<int> WildReels() const {
    return OwnMessage<Slot2::TVudoRoziFreeGame>(SlotModel().FreeGame)->wildReelIndex;
  }

  void SpinStart() override {
    FreeSpins::SpinStart();
    split_.Remove();
    if (wild_) wild_->FadeAll();
  }
  // No reel turns longer. Only boxes on the first reel have a landing sound.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan{std::vector<float>(reels.size()), std::vector(reels.size(), -1),
                          std::vector(reels.size(), -1)};
    if (!reels.empty() && std::ranges::any_of(reels.front(), IsBox)) plan.sound.front() = 0;
    return plan;
  }
  std::string LandingSound(int) override { return "th10034_scatter1"; }
  Task<> Open(StepContext now) override {
    if (now.isReEnter) co_await WaitTimeAsync(Pause("FG_start_show"));
    SlotSound::Instance().StopAllLoopMusic();
    co_await CoverReels();
  }
  Task<> More(int) override { co_return; }  // no dialog: only the bottom bar counts added spins
  Task<> ShowWin(StepContext now) override {
    if (!now.isReEnter) co_await WaitTimeAsync(SmallWinLinesTime(View(), 2));
    co_await FreeSpins::ShowWin(now);
  }
  // After a respin, celebrates the respin's win before the free games continue.
  Task<> Enter(StepContext now) override {
    const bool isBack = now.from == E_FEATURE_GAME::FeatureBonusGame && now.turn == TURN_SPIN_STATUS::Do;
    co_await FreeSpins::Enter(isBack ? StepContext{.turn = now.turn} : now);
    // The free games' board opens with the scatters that have won them.
    if (now.turn == TURN_SPIN_STATUS::Start) split_.Show(View().Board(), 0);
    if (isBack) co_await CelebrateRespin();
  }
  Task<> Close(StepContext now) override {
    // Celebrates the respin that the last free spin has won.
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateRespin();
    co_await FreeSpins::Close(now);
  }
  Task<> CelebrateRespin() { return Celebrate(View(), SpinWin::Of(E_FEATURE_GAME::FeatureBonusGame)); }
  Task<> Result(StepContext now) override;
  void Break(Node& door) const;
  void ShowWild();
  Task<> BeforeWin(StepContext) override {
    ShowWild();
    co_return;
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, Pause("FG_start_show"));
  }
};

// Shows the result of a free spin: doors close in front of the reels, and a ram breaks the doors.
Task<> FreeSpins_10034::Result(StepContext now) {
  constexpr float kStartDelay = 0.5F, kInterval = 0.1F, kShowTime = 0.6F, kBreakTime = 1, kPause = 0.5F;
  const std::vector<int> wildReels = WildReels();
  if (now.isReEnter || wildReels.empty()) co_return co_await FreeSpins::Result(now);
  co_await WaitTimeAsync(kStartDelay);
  Play("wood_door");
  for (const Element<Node>& door : doors) {
    door->SetActive(true);
    door->GetOrAdd<CanvasGroup>()->alpha = 1;
    door->rotation = {};
    door->scale = {1, 0.05F, 1};
    ScaleTo(*door, 1, 0.25F);
    co_await WaitTimeAsync(kInterval);
  }
  co_await WaitTimeAsync(kShowTime);
  const auto open = [&](bool wild) {
    bool isAny = false;
    for (int i = 0; i < doors.Count(); ++i) {
      if ((std::ranges::count(wildReels, i + 1) != 0) != wild) continue;
      Break(*doors[i]);
      isAny = true;
    }
    if (isAny) SlotSound::Instance().PlaySoundWithInterval("th10034_wood_broken", 0.1F);
  };
  open(true);
  ShowWild();
  co_await WaitTimeAsync(kBreakTime);
  open(false);
  co_await WaitTimeAsync(kPause);
  co_await FreeSpins::Result(now);
  View().Board().QuickStop();
}

// Lets the door fly off its hinges.
void FreeSpins_10034::Break(Node& door) const {
  constexpr float kFlightTime = 0.5F, kSmashSize = 320;
  Smash(View().Board(), door.Position(), kSmashSize);
  ScaleTo(door, 1.25F, kFlightTime);
  RotateTo(door, {0, 0, 14}, kFlightTime);
  FadeTo(door, 0, kFlightTime)->OnComplete([&door] { door.SetActive(false); });
}

void FreeSpins_10034::ShowWild() {
  if (!wild_) wild_.emplace(View().Board(), UILineAnimType::SymbolAfter3);
  for (const int reel : WildReels())
    if (reel > 0 && reel < kReels) wild_->Put({reel, 0}, kWild, {1, kRows});
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10034>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10034>(); }

}  // namespace Theme10034
