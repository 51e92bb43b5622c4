// Free games in which a tall wild fills its whole reel, and stays until the end.

#include "engine/frame.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/saved_progress.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/scarab_spins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {

class WildGames : public ScarabGames {
 public:
  WildGames() {
    presentation = {.dialog = "UIWildFreeStartDialog_10018",
                    .endDialog = "UIWildFreeEndDialog_10018",
                    .music = "freegame2_bg",
                    .begin = {"freegame2_star"},
                    .end = {"freegame2_end"},
                    .startDelay = 1,
                    .reopensOnReturn = false};
  }

 private:
  Element<Node> announced{*this, "wildFreeEffect"}, wildStrip{*this, "wildStrip"};
  // numbers of the reels that a tall wild fills, saved for a re-entry
  SavedProgress<std::vector<int>> taken_{"wildFree"};
  // seconds from the press that closes a dialog until the machine goes on
  static constexpr float kContinueDelay = 0.1F;

  int BoardNumber() override { return WildBoard; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = ScarabGames::DialogOf(kind);
    dialog.exitTime = kind == FeatureDialog::Start ? 0.7F : 0.933F;
    dialog.continueDelay = kContinueDelay;
    return dialog;
  }

  // --- Start and end of the free games ---

  Task<> Open(StepContext now) override {
    constexpr float kShowTime = 2;
    if (!now.isReEnter) {
      SlotSound::Instance().PlayCommonBell();
      FadeIn(*announced);
      co_await WaitTimeAsync(kShowTime);
      FadeOut(*announced);
    }
    Play("freegame2_transition");
    SlideAway();
    co_await ScarabGames::Open(now);
    SlideBack(0.5F, "freegame2_transition");
  }
  void SlideAway() {
    constexpr float kDistance = 800, kSlideTime = 0.3F;
    Theme().Slide(kDistance, kDistance, kSlideTime);
  }
  // Slides everything back into place. `seconds`: delay after the press that has closed the dialog.
  void SlideBack(float seconds, const char* sound = nullptr) {
    constexpr float kSlideTime = 0.5F;
    ::After(*this, seconds - kContinueDelay, [this, sound] {
      if (sound) Play(sound);
      Theme().Slide(0, 0, kSlideTime);
    });
  }
  Task<> Enter(StepContext now) override {
    constexpr float kMusicDelay = 1;
    presentation.musicDelay = now.isReEnter ? 0 : kMusicDelay;
    Theme().Wilds().Clear();
    if (now.isReEnter)
      for (const int reel : taken_.Get()) Theme().Wilds().Put(reel);
    co_await FreeSpins::Enter(now);
  }
  Task<> Close(StepContext now) override {
    SlideAway();
    co_await FreeSpins::Close(now);
    SlideBack(0.3F);
    Theme().Wilds().Clear();
  }

  // --- A spin ---

  Task<> BeforeWin(StepContext now) override {
    constexpr float kShowTime = 1;
    const auto reels = View().Board().gameResult.FinalValues;
    TallWilds& wilds = Theme().Wilds();
    std::vector<Task<>> coming;
    std::vector<int> taken;
    bool slides = false;
    for (int reel = 0; reel < int(reels.size()); ++reel) {
      const int lowest = LowestPart(reels[std::size_t(reel)], kTallWild);
      if (lowest < 0 || wilds.IsOn(reel)) continue;
      taken.push_back(reel);
      slides = slides || lowest != kRows - 1;
      coming.push_back(wilds.Put(reel, now.isReEnter ? kRows - 1 : lowest));
    }
    if (!now.isReEnter && slides) Play("wild_transition");
    for (Task<>& wild : coming) co_await wild;
    taken_.Set(wilds.Reels());
    if (now.isReEnter) co_return;
    if (slides) co_await WaitTimeAsync(kShowTime);
    if (!taken.empty()) co_await AddGames(taken);
    co_await TellJackpot();
  }
  // Each new tall wild adds a free spin, which flies to the counter.
  Task<> AddGames(const std::vector<int>& reels) {
    constexpr float kGrowTime = 0.5F, kFlightTime = 0.5F, kShowTime = 0.5F;
    const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
    const Ref<Node> counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
    for (const int reel : reels)
      if (Node* const wild = View().Board().LineAnim()->GetAnim(reel, 0, UILineAnimType::SymbolAfter3))
        PunchScale(*wild, {0.2F, 0.2F, 0}, kGrowTime, 1);
    co_await WaitTimeAsync(kGrowTime);
    Play("spin_fly");
    const Node& wild = *wildStrip->FindDeep("Figure");
    for (const int reel : reels)
      if (counter)
        FlyCopy(wild, View().Board().Reels[std::size_t(reel)]->GetCellPos(kRows / 2), *counter, {}, kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    Play("times_hit");
    if (counter) PunchScale(*counter, {0.4F, 0.4F, 0}, 0.4F, 1);
    // The spin that has just landed is counted before the new ones are added.
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(presentation.barStatus), .CanUpdateFreeGameTime = false});
    ShowSpinsLeft();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await WaitTimeAsync(kShowTime);
  }
};

}  // namespace

MachineState* AddWildGames(Node& on) { return on.Add<WildGames>(); }

}  // namespace Theme10018
