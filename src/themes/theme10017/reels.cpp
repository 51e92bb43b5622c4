// The base game.

#include "engine/tween.h"
#include "slot/board/reel.h"
#include "slot/events/board.h"
#include "slot/machine/spin_steps.h"
#include "slot/social/seat_game.h"
#include "themes/theme10017/ui_theme.h"

namespace Theme10017 {

namespace {

constexpr int kGap = 0, kShakesFoot = kShake + kParts - 1;

class BaseSpins_10017 : public SeatGameSpins {
 public:
  BaseSpins_10017() { previewDelay = Pause("MG_win_bonus"), stopPlaysOneSound = true; }

 private:
  enum Promised { PartyComes, PersonComes, RespinComes };
  int landing_ = 0;
  bool hasAnticipated_ = false;  // true once a reel has turned longer in this spin

  UITheme_10017& Theme() const { return static_cast<UITheme_10017&>(View()); }

  // The first two rules only add landing sounds. The last rule lets reels turn longer when the respins are close.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kParty; }, .reels = 0},
                                      {.counts = [](int symbol) { return symbol >= kFirstPerson; }, .reels = 0},
                                      {.counts = Stays, .to = 9, .seconds = Pause("MG_ting_scatter")}};
    return Anticipate(reels, rules);
  }
  std::string LandingSound(int rule) override {
    // After STOP, the last reel is heard for all reels, with the first reel's sounds.
    const bool isForAll = View().WasQuickStopped();
    const std::string reel = std::to_string(isForAll ? 1 : landing_ + 1);
    if (rule == PartyComes) return "th10017_feature_land" + reel;
    const Grid& reels = View().Board().gameResult.FinalValues;
    const auto hasCoins = [](const std::vector<int>& symbols) {
      return std::ranges::any_of(symbols, [](int id) { return Stays(id) && id < kFirstPerson; });
    };
    const bool withCoins = isForAll ? std::ranges::any_of(reels, hasCoins) : hasCoins(reels.at(std::size_t(landing_)));
    if (rule == PersonComes && withCoins) SlotSound::Instance().PlaySoundWithInterval("th10017_coin" + reel, 0.1F);
    return (rule == PersonComes ? "th10017_scatter" : "th10017_coin") + reel;
  }
  std::string AnticipationSound(int) override {
    if (!std::exchange(hasAnticipated_, true)) Play("Come on");
    return "th10017_speed_up";
  }

  void SpinStart() override {
    SeatGameSpins::SpinStart();
    hasAnticipated_ = false;
    Theme().PartShakes();
    Theme().PullLever();
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel;
    SeatGameSpins::ReelLands(reel, isQuickStop);
    if (reel + 1 == kReels && hasAnticipated_ && !SlotModel().HasBonusGame) Play("Keep going");
  }

  void OnListenEvent() override {
    SeatGameSpins::OnListenEvent();
    Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
      if (event.Slot == &View().BoardAt(BaseBoard))
        ShowNeighbours(*event.Slot->Reels.at(std::size_t(event.ActiveReel)));
    });
  }
  // If the top or bottom cell is blank, the hidden symbol next to the cell slides halfway into view.
  static void ShowNeighbours(const UISGReel& reel) {
    constexpr float kSlideTime = 1 / 6.F, kHalf = kCell / 2.F;
    const auto symbolOn = [&reel](int row) { return reel.ValueAt(reel.TransformAwardIndex(row)); };
    const auto slide = [&](int row, int beyond, float way) {
      Node* const next = reel.RowAt(beyond);
      if (symbolOn(row) == kGap && symbolOn(beyond) != kShakesFoot && next)
        LocalMoveTo(*next, next->LocalPosition() + Vec3(0, way, 0), kSlideTime);
    };
    slide(0, -1, -kHalf);
    slide(kRows - 1, kRows, kHalf);
  }

  Task<> BeforeWin(StepContext) override {
    Theme().JoinShakes();
    co_return;
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10017>(); }

}  // namespace Theme10017
