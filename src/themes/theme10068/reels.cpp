// The base game: genies fly into their lamps, and the lamps break one after the other.

#include "themes/theme10054/collecting_spins.h"
#include "themes/theme10068/ui_theme.h"

namespace Theme10068 {

namespace {

class BaseSpins_10068 : public CollectingSpins<BaseSpins> {
 public:
  BaseSpins_10068() { previewDelay = 4; }

 private:
  void Lands(int symbol, int reel) override {
    constexpr float kTogether = 0.1F;
    if (Theme().PotOf(symbol) >= 0)
      SlotSound::Instance().PlaySoundWithInterval("th10068_special_stop" + std::to_string(reel + 1), kTogether);
  }
  // The fuller a lamp is, the sooner it breaks.
  Task<> ShowFeature(Moment now) override {
    constexpr float kBreaks[] = {2.2F, 1.533F, 0.967F}, kSeen = 1;
    if (now.isReEnter) co_return;
    const Pots::Levels levels = Theme().ThreePots().Shown();
    for (const int lamp : Theme().Opened()) {
      Theme().ThreePots().Open({lamp});
      co_await DelayManager::WaitTimeAsync(kBreaks[std::size_t(levels[std::size_t(lamp)])]);
      Play("broken");
    }
    co_await DelayManager::WaitTimeAsync(kSeen);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10068>(); }

}  // namespace Theme10068
