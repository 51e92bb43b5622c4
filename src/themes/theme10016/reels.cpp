// The base game.

#include "slot/board/held_cells.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10016 {

namespace {

bool IsTicket(int symbol) { return TicketsOf(symbol) > 0; }

class BaseSpins_10016 : public BaseSpins {
 public:
  BaseSpins_10016() { lines = {.won = 0, .none = 0}; }

 private:
  ReelMarks Marks(const Grid& reels) override {
    const Promise promises[] = {{.counts = Stays, .from = 3, .seconds = Pause("MG_ting_scatter"), .stirs = 0.433F},
                                {.counts = IsTicket, .reels = 0}};
    return Anticipate(reels, promises);
  }
  void ReelLands(int reel, bool isHurried) override {
    landingReel_ = reel;
    BaseSpins::ReelLands(reel, isHurried);
  }
  std::string LandingSound(int promise) override {
    return promise == 0 ? "th10016_scatter" + std::to_string(landingReel_ + 1) : "th10016_land";
  }
  std::string LateSound(int) override { return "th10016_tingpai"; }

  Task<> BeforeWin(Moment now) override {
    if (now.isReEnter) co_return;
    co_await static_cast<UITheme_10016&>(View()).meter->Collect(View().Board(), IsTicket);
    co_await ShowMerged(MergeOf(View().Board().gameResult.FinalValues));
  }
  Task<> ShowMerged(Merge merge);
  // Animates the symbols that have won the respins.
  Task<> ShowFeature(Moment now) override {
    constexpr float kDances = 2;
    if (now.isReEnter) co_return;
    ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
    co_await DelayManager::WaitTimeAsync(kDances);
  }

  int landingReel_ = 0;
  std::optional<HeldCells> merged_;
};

Task<> BaseSpins_10016::ShowMerged(Merge merge) {
  constexpr float kGrows = 0.5F, kSeen = 3;
  if (merge.reels == 0) co_return;
  Play("reward_coming");
  if (!merged_) merged_.emplace(View().Board(), UILineAnimType::SymbolAfter3);
  if (Node* const picture = merged_->Put({0, 0}, merge.symbol, {merge.reels, kRows})) {
    picture->scale = {0.3F, 0.3F, 1};
    ScaleTo(*picture, 1, kGrows)->SetEase(Ease::OutBack);
  }
  co_await DelayManager::WaitTimeAsync(kSeen);
  merged_->Set({});
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10016>(); }

}  // namespace Theme10016
