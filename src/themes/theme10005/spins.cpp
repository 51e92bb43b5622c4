// The base game and the free games.

#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/machine/celebration.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/previewed_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10005/books.h"
#include "themes/theme10005/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10005 {

namespace {

// Added to the numbers of the landing sounds, so that orbs and scatters have different numbers.
enum Sounds { ForOrbs = 0, ForScatters = 10 };

template <class Spins>
class OrbSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10005& Theme() const { return static_cast<UITheme_10005&>(this->View()); }

  // Only chooses the landing sounds. No reel turns longer.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kMaxSounds = 5;
    AnticipationPlan plan{std::vector<float>(reels.size()), std::vector(reels.size(), -1),
                          std::vector(reels.size(), -1)};
    int orbs = 0, scatters = 0;
    besideScatters_.assign(reels.size(), -1);
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      const int here = OrbsIn(reels[reel]);
      orbs += here;
      if (here > 0) plan.sound[reel] = ForOrbs + (reel < 2 ? 1 : std::clamp(orbs, reel == 2 ? 2 : 1, kMaxSounds));
      if (reel > 0 && scatters == int(reel) - 1 && std::ranges::count(reels[reel], kScatter) > 0)
        besideScatters_[reel] = std::exchange(plan.sound[reel], ForScatters + ++scatters);
    }
    return plan;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    if (isQuickStop || std::size_t(reel) >= besideScatters_.size()) return;
    if (const int orbs = besideScatters_[std::size_t(reel)]; orbs > 0)
      SlotSound::Instance().PlaySound(LandingSound(orbs));
  }
  std::string LandingSound(int rule) override {
    return rule > ForScatters ? "th10005_scatter" + std::to_string(rule - ForScatters)
                              : "th10005_land" + std::to_string(rule - ForOrbs);
  }
  std::string AnticipationSound(int rule) override { return rule == 0 ? "th10005_speed_up2" : "th10005_speed_up"; }

  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter || IsStepWon()) co_return;
    co_await (HaveOrbsWon() ? ShowOrbs() : ShowScatters(this->SlotModel().HasBonusGame));
  }
  bool HaveOrbsWon() const { return this->View().Board().GetResultCount(SymbolType::Bonus) >= kSymbolsForFeature; }
  Task<> ShowScatters(bool bringOrbs = false) {
    constexpr float kPause = 0.886F, kOrbsShowTime = 0.86F, kDanceTime = 3;
    co_await WaitTimeAsync(bringOrbs ? kOrbsShowTime + kPause : kPause);
    co_await ShowTriggerSymbols(this->View().Board(), {SymbolType::Scatter}, kDanceTime);
  }

 private:
  std::vector<int> besideScatters_;  // for each reel with a scatter: the sound of orbs on the same reel; -1: none

  Task<> ShowOrbs() {
    constexpr float kPause = 0.86F, kDanceTime = 2.68F;
    co_await WaitTimeAsync(kPause);
    Theme().HostConjures();
    co_await ShowTriggerSymbols(this->View().Board(), {SymbolType::Bonus}, kDanceTime);
  }
};

class BaseSpins_10005 : public OrbSpins<PreviewedSpins> {
 public:
  BaseSpins_10005() { previewDelay = 2, lines.won = 1.5F; }

 private:
  // If a reel can complete both a set of orbs and a set of scatters, the extra times for both are added up.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kAnticipationTime = 3;
    const AnticipationRule orbs{.counts = IsOrb, .seconds = kAnticipationTime},
        scatters{
            .counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b1000, .seconds = kAnticipationTime};
    AnticipationPlan plan = Anticipate(reels, std::array{orbs, scatters});
    const AnticipationPlan byOrbs = Anticipate(reels, std::array{orbs}),
                           byScatters = Anticipate(reels, std::array{scatters});
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      plan.delay[reel] = byOrbs.delay[reel] + byScatters.delay[reel];
    plan.sound = OrbSpins::PlanAnticipation(reels).sound;
    return plan;
  }
  // Shows the paylines only before a feature that orbs (coin symbols) have won. Any other feature begins at once.
  float PaylineTime(StepContext now) const override { return HaveOrbsWon() ? BaseSpins::PaylineTime(now) : 0; }
  // Lets the spin's orbs fly into the map's meter. After the turn's last spin, EndTurn does this.
  Task<> AfterWin(StepContext now) override {
    if (now.isReEnter) co_return;
    Theme().areOrbsPending = GetSystem<ISlotGameSystem>()->CheckIsSpinFinish();
    if (!Theme().areOrbsPending) co_await Theme().meter->Collect();
  }
};

class FreeSpins_10005 : public OrbSpins<FreeSpins> {
 public:
  FreeSpins_10005() {
    presentation = {.dialog = "UIFreeDialog_10005",
                    .boardTransition = Transition{.effect = "Transition_10005",
                                                  .sound = "th10005_freegame_transition",
                                                  .coverTime = 2.8F,
                                                  .exitTime = 0.2F},
                    .music = "feeegame_bgm",
                    .end = {"freegame_result"},
                    .startDelay = 1.2F,
                    .paysAtPress = true};
    lines = {.won = 1, .none = 0.5F, .large = 0};
  }

 private:
  Element<Node> moreSign{*this, "FreeMore"};
  Element<Text> textMore{*this, "TextFreeMore"};

  Task<> Open(StepContext) override {
    co_await ShowBooks(true);
    co_await Cover(*presentation.boardTransition);
  }
  // Shows the number of new spins on a sign, which then flies to the counter.
  Task<> More(int spins) override {
    constexpr float kReadTime = 2.133F, kFlightTime = 0.4F, kCountTime = 0.167F, kContinueDelay = 0.87F,
                    kGrowTime = 0.2F;
    co_await ShowScatters();
    PlaySound("Extra free game"), PlaySound("freegame_add");
    textMore->SetText("+" + std::to_string(spins) + (spins == 1 ? " FREE GAME" : " FREE GAMES"));
    moreSign->SetActive(true);
    PunchScale(*moreSign, {0.3F, 0.3F, 0}, kGrowTime * 2, 1);
    co_await WaitTimeAsync(kReadTime);
    const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
    Node* const counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
    if (counter) FlyCopy(*moreSign, moreSign->Position(), *counter, {}, kFlightTime);
    moreSign->SetActive(false);
    co_await WaitTimeAsync(kFlightTime);
    PlaySound("freegame_add_hit");
    co_await WaitTimeAsync(kCountTime);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    if (counter) PunchScale(*counter, {0.4F, 0.4F, 0}, kGrowTime, 1);
    co_await WaitTimeAsync(kContinueDelay);
  }
  void PlaySound(const std::string& name) const { SlotSound::Instance().PlaySound(View().SoundOf(name)); }

  Task<> ShowFeature(StepContext now) override {
    constexpr float kPause = 1;
    if (!now.isReEnter) co_await WaitTimeAsync(kPause);
    co_await OrbSpins::ShowFeature(now);
  }
  Task<> CelebrateBonus() override {
    constexpr float kSmallWinTime = 1;
    const SpinWin win = SpinWin::Of(WinWithBonus());
    if (!win.HasDisplay()) co_return co_await WaitTimeAsync(kSmallWinTime);
    co_await Celebrate(View(), win);
  }
  // If the last free spin has won a bonus, celebrates the bonus first.
  Task<> Close(StepContext now) override {
    constexpr float kPause = 1.5F;
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) {
      co_await CelebrateBonus();
      co_await WaitTimeAsync(kPause);
    }
    co_await OrbSpins::Close(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10005>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10005>(); }

}  // namespace Theme10005
