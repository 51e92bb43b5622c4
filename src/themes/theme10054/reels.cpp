// The base game and the free games.

#include "slot/machine/collecting_spins.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "themes/theme10054/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10054 {

namespace {

template <class Spins>
class StoneSpins : public CollectingSpins<Spins> {
  // A stone on any reel causes an anticipation, and so do two scatters.
  AnticipationPlan PlanAnticipation(const typename Spins::Grid& landed) override {
    const auto isStone = [](int symbol) { return symbol == kStone; };
    typename Spins::Grid reels = landed;
    if (std::ranges::any_of(reels, [&](const auto& reel) { return std::ranges::any_of(reel, isStone); }))
      reels.front().push_back(kStone);
    const float seconds = this->Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {{.counts = isStone, .from = 1, .seconds = seconds, .ignoresStop = true},
                                      {.counts = [](int symbol) { return symbol == kScatter; }, .seconds = seconds}};
    return Anticipate(reels, rules);
  }
  void Lands(int symbol, int reel) override {
    constexpr float kSoundInterval = 0.1F;
    if (this->View().State() == E_FEATURE_GAME::FeatureFreeGame) return;
    const int pot = this->Theme().PotOf(symbol);
    const std::string sounds[] = {"freegame_scatter" + std::to_string(reel + 1), "coin_land", "wild_land"};
    if (pot >= 0) SlotSound::Instance().PlaySoundWithInterval(this->Sound(sounds[pot]), kSoundInterval);
    if (symbol == kStone) this->Play("land"), this->Play("1_mummy");
  }
};

class BaseSpins_10054 : public StoneSpins<BaseSpins> {
 public:
  BaseSpins_10054() { lines = {.won = 0, .none = 0}; }

 private:
  void SpinStart() override {
    BaseSpins::SpinStart();
    if (const int voice = Random::Int(0, 4); voice > 0) Play(std::to_string(voice + 1));
  }
};

class FreeSpins_10054 : public StoneSpins<FreeSpins> {
 public:
  FreeSpins_10054() {
    previewDelay = 3;
    lines = {.won = 3, .none = 0.6F, .large = 0};
    presentation = {.dialog = "UIFGDialog_10054",
                    .boardTransition = kStartTransition,
                    .back = kBackTransition,
                    .music = "freegame_bgm",
                    .begin = {"freegame_star"},
                    .more = {"freegame_add"},
                    .end = {"freegame_end"},
                    .pressMore = false,
                    .moreDialogTime = 3.45F - kMoreExitTime,
                    .musicDelay = kStartTransition.exitTime,
                    .startDelay = kStartTransition.exitTime,
                    .bell = Bell::Never,
                    .paysAtPress = true};
  }

 private:
  // The board changes as soon as the transition's picture has faded in.
  static inline const Transition kStartTransition = {
      .effect = "Effect_10054_ZC1_purple", .sound = "th10054_diamond_transition", .coverTime = 0.2F, .exitTime = 1.8F};

  static constexpr float kMoreExitTime = 0.3F;
  bool isReEntry_ = false;

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = StoneSpins::DialogOf(kind);
    if (kind == FeatureDialog::More) dialog.exitTime = kMoreExitTime;
    return dialog;
  }
  Task<> Open(StepContext now) override {
    co_await WaitTimeAsync(kPauseAfterBell);
    co_await StoneSpins::Open(now);
  }
  Task<> SpinEnd(StepContext now) override {
    isReEntry_ = now.isReEnter;
    return StoneSpins::SpinEnd(now);
  }
  Task<> More(int spins) override {
    constexpr float kPause = 2;
    if (!isReEntry_) {
      co_await WaitTimeAsync(kPause);
      co_await Cover(kStartTransition);
      Theme().ThreePots().Show(Theme().Levels());
      co_await AfterTransition();
    }
    co_await ShowMoreSpins(spins);
  }
  Task<> Close(StepContext now) override {
    constexpr float kPause = 1;
    co_await WaitTimeAsync(kPause);
    co_await StoneSpins::Close(now);
    View().ShowBaseGame();
    co_await AfterTransition();
  }
  // Returns 0, because the bonus has already celebrated its own win.
  std::int64_t WinWithBonus() override { return 0; }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10054>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10054>(); }

}  // namespace Theme10054
