#include "themes/theme10045/ui_theme.h"
#include "themes/theme10054/collecting_spins.h"

namespace Theme10045 {

namespace {

class BaseSpins_10045 : public CollectingSpins<BaseSpins> {
  void Lands(int symbol, int) override {
    constexpr float kTogether = 0.1F;
    if (Theme().PotOf(symbol) >= 0) SlotSound::Instance().PlaySoundWithInterval("th10045_coin", kTogether);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10045>(); }

}  // namespace Theme10045
