#pragma once
// Spins whose symbols fly into the pots. While the win is counted the pots take them in; then they rise, or the ones
// whose features were won open.

#include "engine/random.h"
#include "slot/machine/pots_view.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

template <class Spins>
class CollectingSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  PotsView& Theme() const { return static_cast<PotsView&>(this->View()); }
  std::string Sound(const std::string& name) const { return "th" + Theme().Number() + "_" + name; }
  void Play(const std::string& name) const { SlotSound::Instance().PlaySound(Sound(name)); }

  virtual void Lands(int /*symbol*/, int /*reel*/) {}  // it can be heard
  virtual bool IsSurprise() const { return true; }     // a voice may tell him that he has won a feature
  std::string LateSound(int) override { return Sound("round_s"); }
  bool BringsAny() const {
    const auto isOne = [this](int symbol) { return Theme().PotOf(symbol) >= 0; };
    return std::ranges::any_of(this->View().Board().gameResult.FinalValues,
                               [&](const std::vector<int>& reel) { return std::ranges::any_of(reel, isOne); });
  }

  void ReelLands(int reel, bool isHurried) override {
    Spins::ReelLands(reel, isHurried);
    SlotGame& board = this->View().Board();
    const auto at = std::size_t(reel);
    if (at >= board.gameResult.FinalValues.size()) return;
    for (const int symbol : board.gameResult.FinalValues[at]) {
      if (Theme().PotOf(symbol) >= 0 && at < board.landed.size()) board.landed[at] = 0;  // it brings something
      Lands(symbol, reel);
    }
  }
  Task<> BeforeWin(Moment now) override {
    constexpr float kSeen = 0.4F;
    if (now.isReEnter) co_return;
    const bool isCovered =  // by what comes next
        BringsAny() && (!Theme().Opened().empty() || SpinWin::Of(TurnTotal::Outstanding()).HasDisplay());
    Task<> collecting = Collect();
    if (!isCovered) co_return std::move(collecting).Detach();
    co_await collecting;
    co_await DelayManager::WaitTimeAsync(kSeen);
  }
  Task<> ShowFeature(Moment now) override {
    constexpr float kBell = 3, kLeast = 1;  // until the player has seen which pot it is
    const std::vector<int> opened = Theme().Opened();
    if (now.isReEnter || opened.empty()) co_return;
    if (IsSurprise() && Random::Int(0, 2) == 0) Play("5_feature");
    Theme().ThreePots().Open(opened);
    co_await DelayManager::WaitTimeAsync(kLeast);
    co_await MachineState::Pass(kBell - kLeast);
  }

 private:
  Task<> Collect() {
    const bool rise = Theme().Opened().empty();
    const FeaturePots::Levels levels = Theme().Levels();
    co_await Theme().ThreePots().Collect(this->View().Board());
    if (rise) co_await Theme().ThreePots().Rise(levels);
  }
};
