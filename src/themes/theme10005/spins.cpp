// The base game and the free games. Both look out for orbs.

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

constexpr float kBeforeBell = 0.886F, kOrbsDance = 2.68F, kScattersDance = 3;  // seconds

// What is heard of a reel that lands; its number among the kind's sounds is added.
enum Sounds { ForOrbs = 0, ForScatters = 10 };

template <class Spins>
class OrbSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  UITheme_10005& Theme() const { return static_cast<UITheme_10005&>(this->View()); }

  // The more orbs have come, the higher they sound; lamps only while none is missing before them.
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
  // Of the base game's promises the first one is for orbs.
  std::string LateSound(int promise) override { return promise == 0 ? "th10005_speed_up2" : "th10005_speed_up"; }

  Task<> ShowFeature(Moment now) override {
    SlotSound::Instance().StopAllLoopMusic();
    if (now.isReEnter || IsStepWon()) co_return;
    const bool hasOrbs = this->View().Board().GetResultCount(SymbolType::Bonus) >= kForFeature;
    co_await MachineState::Pass(kBeforeBell);
    if (hasOrbs) Theme().HostConjures();
    co_await ShowBringers(this->View().Board(), {hasOrbs ? SymbolType::Bonus : SymbolType::Scatter},
                          hasOrbs ? kOrbsDance : kScattersDance);
  }
};

class BaseSpins_10005 : public OrbSpins<BaseSpins> {
 public:
  BaseSpins_10005() { previewDelay = 2, lines.won = 1.5F; }

 private:
  // Also a result that promises something, whose sign leaves then.
  bool MayHurry() const override { return true; }
  void Stopped() override {
    if (Announces()) Hurry();
  }
  ReelMarks Marks(const Grid& reels) override {
    constexpr float kLate = 3;
    const Promise promises[] = {
        {.counts = IsOrb, .seconds = kLate},
        {.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b1000, .seconds = kLate}};
    ReelMarks marks = Anticipate(reels, promises);
    marks.sound = OrbSpins::Marks(reels).sound;
    return marks;
  }
  // The orbs fly once the win was seen; where the turn ends with it, before its display.
  Task<> BeforeWin(Moment now) override {
    if (!now.isReEnter && GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) co_await Theme().meter->Gather();
  }
  Task<> AfterLines(Moment now) override {
    if (!now.isReEnter) co_await Theme().meter->Gather();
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
        .more = {"Extra free game", "freegame_add"},
        .end = {"freegame_result"},
        .begins = 1};
    lines.won = 1;
  }

 private:
  Task<> Open(Moment) override {
    co_await ShowBooks(true);
    co_await Cover(*usual.behind);
  }
  // The books that bring them fly to their counter before the dialog covers it.
  Task<> More(int spins) override {
    constexpr float kGrows = 0.2F;
    SlotGame& board = View().Board();
    co_await Pass(kBeforeBell);
    co_await ShowBringers(board, {SymbolType::Scatter}, kScattersDance);
    if (const auto bar = UIKit::GetPanel<UIBottomNormalNode>()) {
      Node& counter = *bar->node->FindDeep("TextFreeGame");
      board.LineAnim()->IterAnimSymbol(UILineAnimType::SymbolAfter2,
                                       [&counter](Node& book) { FlyCopy(book, book.Position(), counter); });
      co_await WaitTimeAsync(kCopyFlies);
      SlotSound::Instance().PlaySound("th10005_freegame_add_hit");
      SendCommand<UpdateBottomFreeGameTimeCommand>();
      PunchScale(counter, {0.4F, 0.4F, 0}, kGrows, 1);
      co_await WaitTimeAsync(kGrows);
    }
    co_await TellMore(spins);
  }
  Task<> Close(Moment now) override {
    co_await Pass(1);
    co_await OrbSpins::Close(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10005>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10005>(); }

}  // namespace Theme10005
