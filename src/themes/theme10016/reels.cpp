// The base game.

#include "slot/board/sticky_cells.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10016 {

namespace {

bool IsTicket(int symbol) { return TicketsOf(symbol) > 0; }

class BaseSpins_10016 : public BaseSpins {
 public:
  BaseSpins_10016() {
    lines = {.won = 0, .none = 0};
    alwaysPlaysReelSound = true;
  }

 private:
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {
        {.counts = Stays, .from = 3, .seconds = Pause("MG_ting_scatter"), .animateDelay = 0.433F},
        {.counts = IsTicket, .reels = 0}};
    return Anticipate(reels, rules);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landingReel_ = reel;
    BaseSpins::ReelLands(reel, isQuickStop);
  }
  std::string LandingSound(int rule) override {
    return rule == 0 ? "th10016_scatter" + std::to_string(landingReel_ + 1) : "th10016_land";
  }
  // The reel before one that turns longer has no sound of its own.
  std::string ReelSound(int reel) override {
    constexpr int kAwaited = 3;
    const Grid& reels = View().Board().gameResult.FinalValues;
    std::ptrdiff_t landed = 0;
    for (int x = 0; x <= reel; ++x) landed += std::ranges::count_if(reels[std::size_t(x)], Stays);
    const bool isNextLate = landed >= kAwaited && !IsLast(reel) && !View().WasQuickStopped() && !HasPreview();
    return isNextLate ? kSilent : "";
  }
  std::string AnticipationSound(int) override { return "th10016_tingpai"; }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    co_await static_cast<UITheme_10016&>(View()).meter->Collect(View().Board(), IsTicket);
    KeepTicketsMoving();
    co_await ShowMerged(MergeOf(View().Board().gameResult.FinalValues));
  }
  // Animates the tickets until the next spin. Their amounts have flown to the meter.
  void KeepTicketsMoving() {
    SlotGame& board = View().Board();
    ShowMoving(board, [](const ResultSymbol& at) { return IsTicket(at.SymbolId); });
    board.LineAnim()->IterAnimSymbol(UILineAnimType::SymbolAfter2, [](Node& ticket) {
      if (Node* const amount = ticket.FindDeep("Amount")) amount->SetActive(false);
    });
  }
  Task<> ShowMerged(Merge merge);
  // Animates the symbols that have won the respins.
  Task<> ShowFeature(StepContext now) override {
    constexpr float kDanceTime = 2;
    if (now.isReEnter) co_return;
    ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
    co_await DelayManager::WaitTimeAsync(kDanceTime);
  }

  int landingReel_ = 0;
  std::optional<StickyCells> merged_;
};

Task<> BaseSpins_10016::ShowMerged(Merge merge) {
  constexpr float kGrowTime = 0.5F, kShowTime = 3;
  if (merge.reels == 0) co_return;
  Play("reward_coming");
  if (!merged_) merged_.emplace(View().Board(), UILineAnimType::SymbolAfter3);
  if (Node* const picture = merged_->Put({0, 0}, merge.symbol, {merge.reels, kRows})) {
    picture->scale = {0.3F, 0.3F, 1};
    ScaleTo(*picture, 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  co_await DelayManager::WaitTimeAsync(kShowTime);
  merged_->FadeAll();
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10016>(); }

}  // namespace Theme10016
