// The base game and the free games.

#include "slot/machine/collecting_spins.h"
#include "slot/machine/free_spins.h"
#include "themes/theme10065/ui_theme.h"

namespace Theme10065 {

namespace {

bool HasDinosaur(const std::vector<int>& reel) { return std::ranges::count(reel, kDinosaur) != 0; }

// The base game. A dinosaur on the first reel causes an anticipation on all others.
class BaseSpins_10065 : public CollectingSpins<BaseSpins> {
 public:
  BaseSpins_10065() { previewDelay = 4, rings = false; }

 private:
  int cheers_ = 0;
  // true while the sound for a landed dinosaur is playing
  bool isDinosaurHeard_ = false;

  UITheme_10065& View() const { return static_cast<UITheme_10065&>(BaseSpins::View()); }
  const Grid& Reels() const { return View().Board().gameResult.FinalValues; }
  bool HasAnticipation() const {
    return !SlotModel().AwardPreview() && !Reels().empty() && HasDinosaur(Reels().front());
  }

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    if (reels.empty() || !HasDinosaur(reels.front())) return {};
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kDinosaur; },
                                       .from = 1,
                                       .seconds = Pause("MG_ting_scatter"),
                                       .ignoresStop = true}};
    return Anticipate(reels, rules);
  }
  void Lands(int symbol, int) override {
    constexpr float kSoundInterval = 0.1F;
    constexpr const char* kSounds[] = {"freegame_scatter1", "wild_land", "coin_land"};
    constexpr int kFirstCoins = 1000;  // eggs with a jackpot have lower numbers, and land silently
    if (const int pot = Theme().PotOf(symbol); pot >= 0 && symbol >= kFirstCoins)
      SlotSound::Instance().PlaySoundWithInterval(Sound(kSounds[pot]), kSoundInterval);
    if (symbol == kDinosaur) Play("land"), Play("20_1");
  }
  void ReelLands(int reel, bool isQuickStop) override;
  bool IsSurprise() const override { return !SlotModel().AwardPreview() && !HasAnticipation(); }
  Task<> BeforeWin(StepContext now) override {
    if (!now.isReEnter && std::ranges::any_of(Reels(), HasDinosaur)) ShowDinosaurs(SlotModel().HasBonusGame);
    return CollectingSpins::BeforeWin(now);
  }

  // Dinosaurs on the reels cheer if this spin has won the bonus. Otherwise they hang their heads.
  void ShowDinosaurs(bool hasWon) {
    if (hasWon)
      View().Move(kDinosaur, "win1", "win1");
    else
      View().Move(kDinosaur, "lose", "loop");
    if (!hasWon) Play("21");
    if (hasWon && cheers_++ % 2 == 0) Play("22_2");
  }
};

// Lights each reel on which a dinosaur has landed, until the last reel lands.
void BaseSpins_10065::ReelLands(int reel, bool isQuickStop) {
  CollectingSpins::ReelLands(reel, isQuickStop);
  SlotSound& sound = SlotSound::Instance();
  const bool isLast = std::size_t(reel + 1) >= Reels().size();
  if (isLast || isQuickStop) {
    View().DarkenDinosaurs();
    if (!std::exchange(isDinosaurHeard_, false)) return;
    sound.StopSound(AnticipationSound(0));
    sound.DealMusic_OutMuteLoopMusic();
  } else if (HasDinosaur(Reels()[std::size_t(reel)])) {
    View().LightDinosaur(reel);
    if (HasAnticipation() || std::exchange(isDinosaurHeard_, true)) return;
    sound.DealMusic_MuteLoopMusic();
    sound.PlaySound(AnticipationSound(0));
  }
}

// Free games without landing sounds and without dialogs.
class FreeSpins_10065 : public FreeSpins {
  std::string ReelSound(int) override { return kSilent; }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const std::vector<int> none(reels.size(), -1);
    AnticipationPlan plan{.delay = std::vector<float>(reels.size()), .light = none, .sound = none};
    if (reels.empty() || !HasDinosaur(reels.front())) return plan;
    plan.ignoresStop = true;
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      plan.delay[reel] = float(reel + 1) * Pause("MG_ting_scatter");
    return plan;
  }
  Task<> Open(StepContext) override {
    SlotSound::Instance().StopAllLoopMusic();
    co_return;
  }
  Task<> More(int) override { co_return; }
  Task<> Close(StepContext now) override {
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateBonus();
  }

 public:
  FreeSpins_10065() {
    previewDelay = 2.5F;
    presentation.reopensOnReturn = false;
    presentation.ownReels = true;
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10065>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10065>(); }

}  // namespace Theme10065
