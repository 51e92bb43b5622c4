// The base game and its plain free games.

#include "slot/machine/collecting_spins.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10065/ui_theme.h"

namespace Theme10065 {

namespace {

// A dinosaur on the first reel makes all others late. Wherever one lands, it says at the end whether that was worth it.
template <class Spins>
class DinosaurSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  static bool HasDinosaur(const std::vector<int>& reel) { return std::ranges::count(reel, kDinosaur) != 0; }
  const typename Spins::Grid& Reels() const { return this->View().Board().gameResult.FinalValues; }
  void Play(const std::string& name) const { SlotSound::Instance().PlaySound("th10065_" + name); }

  ReelMarks Marks(const typename Spins::Grid& reels) override {
    if (reels.empty() || !HasDinosaur(reels.front())) return {};
    const Promise promises[] = {{.counts = [](int symbol) { return symbol == kDinosaur; },
                                 .from = 1,
                                 .seconds = this->Pause("MG_ting_scatter"),
                                 .keepsPace = true}};
    return Anticipate(reels, promises);
  }
  void ReelLands(int reel, bool isHurried) override {
    Spins::ReelLands(reel, isHurried);
    if (std::size_t(reel) < Reels().size() && HasDinosaur(Reels()[std::size_t(reel)])) Play("land"), Play("20_1");
  }
  Task<> BeforeWin(Moment now) override {
    if (!now.isReEnter && std::ranges::any_of(Reels(), HasDinosaur)) React(this->Slot().HasBonusGame);
    return Spins::BeforeWin(now);
  }

 private:
  int cheers_ = 0;

  // It cheers aloud every other time.
  void React(bool wins) {
    auto& theme = static_cast<UITheme_10065&>(this->View());
    if (wins)
      theme.Move(kDinosaur, "win1", "win1");
    else
      theme.Move(kDinosaur, "lose", "loop");
    if (!wins) Play("21");
    if (wins && cheers_++ % 2 == 0) Play("22_2");
  }
};

class BaseSpins_10065 : public DinosaurSpins<CollectingSpins<BaseSpins>> {
 public:
  BaseSpins_10065() { previewDelay = 4; }

 private:
  void Lands(int symbol, int) override {
    constexpr float kTogether = 0.1F;
    constexpr const char* kSounds[] = {"freegame_scatter1", "wild_land", "coin_land"};
    const int pot = Theme().PotOf(symbol);
    if (pot >= 0) SlotSound::Instance().PlaySoundWithInterval(Sound(kSounds[pot]), kTogether);
  }
  bool IsSurprise() const override { return !Slot().AwardPreview() && std::ranges::none_of(Reels(), HasDinosaur); }
  Task<> ShowFeature(Moment now) override {
    constexpr float kSeen = 2;
    if (Slot().HasFreeGame && !now.isReEnter) co_await ShowBringers(View().Board(), {SymbolType::Scatter}, kSeen);
    co_await CollectingSpins::ShowFeature(now);
  }
};

class FreeSpins_10065 : public DinosaurSpins<FreeSpins> {
  std::string LateSound(int) override { return "th10065_round_s"; }
  Task<> ShowFeature(Moment now) override {
    constexpr float kBell = 3;
    if (now.isReEnter) co_return;
    SlotSound::Instance().PlayCommonBell();
    co_await Pass(kBell);
  }

 public:
  FreeSpins_10065() {
    previewDelay = 2.5F;
    usual = {.dialog = "UIFreeDialog_10065",
             .music = "freegame",
             .begin = {"cash_collection_star"},
             .end = {"cash_collection_end"}};
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10065>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10065>(); }

}  // namespace Theme10065
