#pragma once
// Base class of the spins in the base game and in free games.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10056/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10056 {

// Plans an anticipation for a reel once at least `least` reels have landed, all with a scatter or a wild.
AnticipationPlan AnticipationAfter(const Grid& reels, int least, float seconds);

template <class Spins>
class ParadeSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  ParadeSpins() { this->previewDelay = this->Pause("MG_win_bonus"), this->stopPlaysOneSound = true; }
  UITheme_10056& Theme() const { return static_cast<UITheme_10056&>(this->View()); }

  std::string LandingSound(int reel) override {
    return "th10056_land" + std::to_string(this->View().WasQuickStopped() ? 1 : reel + 1);
  }
  std::string ReelSound(int) override { return "th10056_reel_stop"; }
  std::string AnticipationSound(int) override { return "th10056_round_s"; }
  void SpinStart() override {
    Spins::SpinStart();
    Theme().SpinStarts();
  }
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    if (this->IsLast(reel)) UITheme_10056::EndVoice();
    SlotGame& board = this->View().Board();
    for (int row = 0; row < board.RowCount; ++row) {
      const Node* const cell = IsWild(board.gameResult.GetSymbolValue(reel, row)) ? board.GetCell(reel, row) : nullptr;
      if (cell) Theme().drum->CollectWild(cell->Position());
    }
  }
  // Returns for how many seconds the paylines are shown.
  float PaylineTime(StepContext) const override {
    constexpr float kFillTime = 1.8F;
    ReelSpins::LineTimes seen = this->lines;
    if (this->SlotModel().HasBonusGame && !this->SlotModel().HasPickGame) seen.none += kFillTime;
    return this->SecondsOf(seen);
  }
  Task<> OpenDrum() {
    constexpr float kShowTime = 2.15F;
    Theme().drum->ShowFull();
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }
};

}  // namespace Theme10056
