// The base game and the free games. In both, orbs can win the link bonus.

#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10005/books.h"
#include "themes/theme10005/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10005 {

namespace {

// Kinds of landing sounds. The sound's number within its kind is added.
enum Sounds { ForOrbs = 0, ForScatters = 10 };

template <class Spins>
class OrbSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  UITheme_10005& Theme() const { return static_cast<UITheme_10005&>(this->View()); }

  // Chooses the landing sounds. Those of orbs rise with their number. A scatter has one only if no reel before it lacks
  // a scatter.
  ReelMarks Marks(const Grid& reels) override {
    constexpr int kMostSounds = 5;
    ReelMarks marks{std::vector<float>(reels.size()), std::vector(reels.size(), -1), std::vector(reels.size(), -1)};
    int orbs = 0, scatters = 0;
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      const int here = OrbsIn(reels[reel]);
      orbs += here;
      if (reel > 0 && scatters == int(reel) - 1 && std::ranges::count(reels[reel], kScatter) > 0)
        marks.sound[reel] = ForScatters + ++scatters;
      else if (here > 0)
        marks.sound[reel] = ForOrbs + (reel < 2 ? 1 : std::clamp(orbs, reel == 2 ? 2 : 1, kMostSounds));
    }
    return marks;
  }
  std::string LandingSound(int promise) override {
    return promise > ForScatters ? "th10005_scatter" + std::to_string(promise - ForScatters)
                                 : "th10005_land" + std::to_string(promise - ForOrbs);
  }
  // In the base game, promise 0 is for orbs.
  std::string LateSound(int promise) override { return promise == 0 ? "th10005_speed_up2" : "th10005_speed_up"; }

  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter || IsStepWon()) co_return;
    co_await (HaveOrbsWon() ? ShowOrbs() : ShowScatters(this->Slot().HasBonusGame));
  }
  bool HaveOrbsWon() const { return this->View().Board().GetResultCount(SymbolType::Bonus) >= kForFeature; }
  Task<> ShowScatters(bool bringOrbs = false) {
    constexpr float kRest = 0.886F, kForOrbs = 0.86F, kDance = 3;
    co_await WaitTimeAsync(bringOrbs ? kForOrbs + kRest : kRest);
    co_await ShowBringers(this->View().Board(), {SymbolType::Scatter}, kDance);
  }

 private:
  Task<> ShowOrbs() {
    constexpr float kRest = 0.86F, kDance = 2.68F;
    co_await WaitTimeAsync(kRest);
    Theme().HostConjures();
    co_await ShowBringers(this->View().Board(), {SymbolType::Bonus}, kDance);
  }
};

class BaseSpins_10005 : public OrbSpins<BaseSpins> {
 public:
  BaseSpins_10005() { previewDelay = 2, lines.won = 1.5F; }

 private:
  // STOP works also before a result with a preview, and ends the preview.
  bool MayHurry() const override { return true; }
  void Stopped() override {
    if (Announces()) Hurry();
  }
  // Anticipation for orbs and for scatters. If a reel has both, their extra seconds are added up.
  ReelMarks Marks(const Grid& reels) override {
    constexpr float kLate = 3;
    const Promise orbs{.counts = IsOrb, .seconds = kLate},
        scatters{.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b1000, .seconds = kLate};
    ReelMarks marks = Anticipate(reels, std::array{orbs, scatters});
    const ReelMarks byOrbs = Anticipate(reels, std::array{orbs}), byScatters = Anticipate(reels, std::array{scatters});
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      marks.delay[reel] = byOrbs.delay[reel] + byScatters.delay[reel];
    marks.sound = OrbSpins::Marks(reels).sound;
    return marks;
  }
  // There is no pause for the paylines before books and map.
  float LinesFor(Moment now) const override { return HaveOrbsWon() ? BaseSpins::LinesFor(now) : 0; }
  // Orbs fly into the meter after the win's celebration. If no feature follows, the turn's end celebrates the win, and
  // they fly after that.
  Task<> AfterWin(Moment now) override {
    if (now.isReEnter) co_return;
    Theme().areOrbsPending = GetSystem<ISlotGameSystem>()->CheckIsSpinFinish();
    if (!Theme().areOrbsPending) co_await Theme().meter->Collect();
  }
};

class FreeSpins_10005 : public OrbSpins<FreeSpins> {
 public:
  FreeSpins_10005() {
    usual = {
        .dialog = "UIFreeDialog_10005",
        .behind =
            Transition{
                .effect = "Transition_10005", .sound = "th10005_freegame_transition", .covers = 2.8F, .leaves = 0.2F},
        .music = "feeegame_bgm",
        .end = {"freegame_result"},
        .begins = 1};
    lines = {.won = 1, .none = 0.5F, .large = 0};
  }

 private:
  Element<Node> moreSign{*this, "FreeMore"};
  Element<Text> textMore{*this, "TextFreeMore"};

  Task<> Open(Moment) override {
    co_await ShowBooks(true);
    co_await Cover(*usual.behind);
  }
  // Shows the number of new spins on a sign, which then flies to the counter.
  Task<> More(int spins) override {
    constexpr float kRead = 2.133F, kFlies = 0.4F, kCounts = 0.167F, kGoesOn = 0.87F, kGrows = 0.2F;
    co_await ShowScatters();
    PlaySound("Extra free game"), PlaySound("freegame_add");
    textMore->SetText("+" + std::to_string(spins) + (spins == 1 ? " FREE GAME" : " FREE GAMES"));
    moreSign->SetActive(true);
    PunchScale(*moreSign, {0.3F, 0.3F, 0}, kGrows * 2, 1);
    co_await WaitTimeAsync(kRead);
    const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
    Node* const counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
    if (counter) FlyCopy(*moreSign, moreSign->Position(), *counter, {}, kFlies);
    moreSign->SetActive(false);
    co_await WaitTimeAsync(kFlies);
    PlaySound("freegame_add_hit");
    co_await WaitTimeAsync(kCounts);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    if (counter) PunchScale(*counter, {0.4F, 0.4F, 0}, kGrows, 1);
    co_await WaitTimeAsync(kGoesOn);
  }
  void PlaySound(const std::string& name) const { SlotSound::Instance().PlaySound(View().SoundOf(name)); }

  Task<> ShowFeature(Moment now) override {
    constexpr float kRest = 1;
    if (!now.isReEnter) co_await WaitTimeAsync(kRest);
    co_await OrbSpins::ShowFeature(now);
  }
  // If the last spin has won the link bonus, its win is celebrated first.
  Task<> Close(Moment now) override {
    constexpr float kRest = 1.5F;
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) {
      co_await CelebrateBonus();
      co_await WaitTimeAsync(kRest);
    }
    co_await OrbSpins::Close(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10005>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10005>(); }

}  // namespace Theme10005
