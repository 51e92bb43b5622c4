#pragma once
// Spins whose symbols fly into the pots above the reels.

#include "engine/random.h"
#include "slot/machine/pots_view.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"

template <class Spins>
class CollectingSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  PotsView& Theme() const { return static_cast<PotsView&>(this->View()); }
  std::string Sound(const std::string& name) const { return "th" + Theme().Number() + "_" + name; }
  void Play(const std::string& name) const { SlotSound::Instance().PlaySound(Sound(name)); }

  virtual void Lands(int /*symbol*/, int /*reel*/) {}  // called for each landed symbol, for its sound
  virtual bool IsSurprise() const { return true; }     // true: a voice may announce a won feature
  bool rings = true;  // true: the bell rings when a pot opens; false: when the won feature begins
  std::string AnticipationSound(int) override { return Sound("round_s"); }

  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    SlotGame& board = this->View().Board();
    const auto at = std::size_t(reel);
    if (at >= board.gameResult.FinalValues.size()) return;
    for (const int symbol : board.gameResult.FinalValues[at]) {
      // 0 lets the board animate the landed symbol; -1 would not.
      if (Theme().PotOf(symbol) >= 0 && at < board.landed.size()) board.landed[at] = 0;
      Lands(symbol, reel);
    }
  }
  Task<> BeforeWin(StepContext now) override {
    if (!now.isReEnter) this->StartRoutine(Collect());
    co_return;
  }

 private:
  Task<> Collect() {
    FeaturePots& pots = Theme().ThreePots();
    const std::vector<int> opened = Theme().Opened();
    const FeaturePots::Levels levels = Theme().Levels();
    co_await pots.Collect(this->View().Board());
    if (opened.empty()) co_return co_await pots.Rise(levels);
    if (IsSurprise() && Random::Int(0, 2) == 0) Play("5_feature");
    rings ? pots.Open(opened) : pots.Wake(opened);
  }
};
