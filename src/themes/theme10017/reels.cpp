// The base game.

#include "engine/tween.h"
#include "slot/board/reel.h"
#include "slot/events/board.h"
#include "slot/machine/spin_steps.h"
#include "slot/social/common_game.h"
#include "themes/theme10017/ui_theme.h"

namespace Theme10017 {

namespace {

constexpr int kGap = 0, kShakesFoot = kShake + kParts - 1;

class BaseSpins_10017 : public CommonGameSpins {
  enum Promised { PartyComes, PersonComes, RespinComes };
  int landing_ = 0;
  bool hasAnticipated_ = false;  // a reel has turned longer in this spin

  UITheme_10017& Theme() const { return static_cast<UITheme_10017&>(View()); }

  // Anticipation for respins, after two symbols that stay. Guests and skates only have landing sounds.
  ReelMarks Marks(const Grid& reels) override {
    const Promise promises[] = {{.counts = [](int symbol) { return symbol == kParty; }, .reels = 0},
                                {.counts = [](int symbol) { return symbol >= kFirstPerson; }, .reels = 0},
                                {.counts = Stays, .to = 9, .seconds = Pause("MG_ting_scatter")}};
    return Anticipate(reels, promises);
  }
  std::string LandingSound(int promise) override {
    // After STOP, reels land together, with one sound.
    const std::string reel = std::to_string(View().WasHurried() ? 1 : landing_ + 1);
    if (promise == PartyComes) return "th10017_feature_land" + reel;
    const auto& symbols = View().Board().gameResult.FinalValues.at(std::size_t(landing_));
    const bool hasCoins = std::ranges::any_of(symbols, [](int id) { return Stays(id) && id < kFirstPerson; });
    if (promise == PersonComes && hasCoins) SlotSound::Instance().PlaySoundWithInterval("th10017_coin" + reel, 0.1F);
    return (promise == PersonComes ? "th10017_scatter" : "th10017_coin") + reel;
  }
  std::string LateSound(int) override {
    if (!std::exchange(hasAnticipated_, true)) Play("Come on");
    return "th10017_speed_up";
  }

  void SpinStart() override {
    CommonGameSpins::SpinStart();
    hasAnticipated_ = false;
    Theme().PartShakes();
    Theme().PullLever();
  }
  void ReelLands(int reel, bool isHurried) override {
    landing_ = reel;
    CommonGameSpins::ReelLands(reel, isHurried);
    if (reel + 1 == kReels && hasAnticipated_ && !Slot().HasBonusGame) Play("Keep going");
  }

  void OnListenEvent() override {
    CommonGameSpins::OnListenEvent();
    Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
      if (event.Slot == &View().BoardAt(BaseBoard))
        ShowNeighbours(*event.Slot->Reels.at(std::size_t(event.ActiveReel)));
    });
  }
  // If a reel has a gap in its first or last row, half of the symbol beyond it slides in.
  static void ShowNeighbours(const UISGReel& reel) {
    constexpr float kSlides = 1 / 6.F, kHalf = kCell / 2.F;
    const auto symbolOn = [&reel](int row) { return reel.ValueAt(reel.TransformAwardIndex(row)); };
    const auto slide = [&](int row, int beyond, float way) {
      Node* const next = reel.RowAt(beyond);
      if (symbolOn(row) == kGap && symbolOn(beyond) != kShakesFoot && next)
        LocalMoveTo(*next, next->LocalPosition() + Vec3(0, way, 0), kSlides);
    };
    slide(0, -1, -kHalf);
    slide(kRows - 1, kRows, kHalf);
  }

  Task<> BeforeWin(Moment) override {
    Theme().JoinShakes();
    co_return;
  }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await ShowBringers(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10017>(); }

}  // namespace Theme10017
