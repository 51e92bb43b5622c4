// The base game and its plain free games.

#include "slot/machine/collecting_spins.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10065/ui_theme.h"

namespace Theme10065 {

namespace {

// A dinosaur on the first reel makes all others late. It says at the end whether that was worth it.
class BaseSpins_10065 : public CollectingSpins<BaseSpins> {
 public:
  BaseSpins_10065() { previewDelay = 4; }

 private:
  bool HasDinosaur(const Grid& reels) const {
    return !reels.empty() && std::ranges::count(reels.front(), kDinosaur) != 0;
  }
  int cheers_ = 0;

  ReelMarks Marks(const Grid& reels) override {
    if (!HasDinosaur(reels)) return {};
    const Promise promises[] = {{.counts = [](int symbol) { return symbol == kDinosaur; },
                                 .from = 1,
                                 .seconds = Pause("MG_ting_scatter"),
                                 .keepsPace = true}};
    return Anticipate(reels, promises);
  }
  void Lands(int symbol, int) override {
    constexpr float kTogether = 0.1F;
    constexpr const char* kSounds[] = {"freegame_scatter1", "wild_land", "coin_land"};
    const int pot = Theme().PotOf(symbol);
    if (pot >= 0) SlotSound::Instance().PlaySoundWithInterval(Sound(kSounds[pot]), kTogether);
    if (symbol == kDinosaur) Play("land"), Play("20_1");
  }
  bool IsSurprise() const override {
    return !Slot().AwardPreview() && !HasDinosaur(View().Board().gameResult.FinalValues);
  }
  Task<> BeforeWin(Moment now) override {
    if (!now.isReEnter && HasDinosaur(View().Board().gameResult.FinalValues)) React(Slot().HasBonusGame);
    return CollectingSpins::BeforeWin(now);
  }
  // It cheers aloud every other time.
  void React(bool wins) {
    if (wins)
      Theme().Move(kDinosaur, "win1", "win1");
    else
      Theme().Move(kDinosaur, "lose", "loop");
    if (!wins) Play("21");
    if (wins && cheers_++ % 2 == 0) Play("22_2");
  }
  Task<> ShowFeature(Moment now) override {
    constexpr float kSeen = 2;
    if (Slot().HasFreeGame && !now.isReEnter) co_await ShowBringers(View().Board(), {SymbolType::Scatter}, kSeen);
    co_await CollectingSpins::ShowFeature(now);
  }
};

class FreeSpins_10065 : public FreeSpins {
 public:
  FreeSpins_10065() {
    previewDelay = 2.5F;
    usual = {.dialog = "UIFreeDialog_10065", .music = "freegame", .begin = {"freegame_start"}, .end = {"freegame_end"}};
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10065>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10065>(); }

}  // namespace Theme10065
