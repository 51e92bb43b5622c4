// The base game and the free games. Both look out for orbs.

#include "slot/machine/feature_dialog.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10005/books.h"
#include "themes/theme10005/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10005 {

namespace {

enum { ForOrbs, ForScatters };  // why a reel is late

template <class Spins>
class OrbSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  UITheme_10005& Theme() const { return static_cast<UITheme_10005&>(this->View()); }

  std::string LandingSound(int promise) override { return promise == ForOrbs ? "th10005_land1" : "th10005_scatter1"; }
  std::string LateSound(int promise) override { return promise == ForOrbs ? "th10005_speed_up2" : "th10005_speed_up"; }

  Task<> ShowFeature(Moment now) override {
    constexpr float kSeen = 2.5F;
    SlotSound::Instance().StopAllLoopMusic();
    if (IsStepWon()) co_return;
    const bool hasOrbs = this->View().Board().GetResultCount(SymbolType::Bonus) >= kForFeature;
    co_await ShowBringers(this->View().Board(), {hasOrbs ? SymbolType::Bonus : SymbolType::Scatter},
                          now.isReEnter ? 1 : kSeen);
  }
};

class BaseSpins_10005 : public OrbSpins<BaseSpins> {
  ReelMarks Marks(const Grid& reels) override {
    const Promise promises[] = {{.counts = IsOrb, .seconds = Pause("MG_ting_bonus")},
                                {.counts = [](int symbol) { return symbol == kScatter; },
                                 .reels = 0b1000,
                                 .seconds = Pause("MG_ting_scatter")}};
    return Anticipate(reels, promises);
  }
  Task<> AfterLines(Moment now) override {
    if (!now.isReEnter) co_await Theme().meter->Collect();
  }
};

class FreeSpins_10005 : public OrbSpins<FreeSpins> {
  Task<> Open(Moment) override {
    co_await ShowBooks(true);
    SlotSound::Instance().PlaySound("th10005_Free games awarded");
    co_await ShowDialog({.panel = "UIFreeDialog_10005",
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .behind = Transition{.effect = "Transition_10005", .sound = "th10005_freegame_transition"}});
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10005_feeegame_bgm");
  }
  Task<> More(int spins) override {
    SlotSound::Instance().PlaySound("th10005_freegame_add");
    return ShowDialog({.panel = "UIFreeDialog_10005", .kind = FeatureDialog::More, .spins = spins});
  }
  Task<> Close(Moment) override {
    co_await WaitTimeAsync(1);
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlaySound("th10005_freegame_result");
    co_await ShowDialog({.panel = "UIFreeDialog_10005",
                         .kind = FeatureDialog::Collect,
                         .win = Slot().GetTotalWin(),
                         .behind = Transition{.effect = "Transition_10005", .sound = "th10005_freegame_transition"}});
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10005>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10005>(); }

}  // namespace Theme10005
