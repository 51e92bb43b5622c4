#pragma once
// Steps that the base game and all free games share.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10018/ui_theme.h"

namespace Theme10018 {

template <class Spins>
class ScarabSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  ScarabSpins() { this->stopPlaysOneSound = true; }
  UITheme_10018& Theme() const { return static_cast<UITheme_10018&>(this->View()); }
  virtual const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const = 0;

  std::ptrdiff_t Count(int symbol) const {
    std::ptrdiff_t count = 0;
    for (const auto& reel : this->View().Board().gameResult.FinalValues) count += std::ranges::count(reel, symbol);
    return count;
  }

  // After two scatters, the third and the fifth reel turn longer.
  AnticipationPlan PlanAnticipation(const typename Spins::Grid& reels) override {
    const AnticipationRule scatters{.counts = [](int symbol) { return symbol == kScatter; },
                                    .reels = 0b10100,
                                    .seconds = this->Pause("MG_ting_scatter"),
                                    .animateDelay = kWithLight};
    return Anticipate(reels, std::span(&scatters, 1));
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landingReel_ = isQuickStop ? kReels : reel + 1;
    Spins::ReelLands(reel, isQuickStop);
  }
  std::string LandingSound(int) override { return "th10018_scatter" + std::to_string(landingReel_); }
  std::string AnticipationSound(int) override { return "th10018_speed_up"; }

  Task<> TellJackpot() {
    constexpr float kShakeTime = 1.5F;
    if (Jackpots().empty()) co_return;
    const msg::Sub<Slot2::TJpWin> won = Jackpots().front();
    ShakePosition(*Theme().jackpots->node, kShakeTime, {10, 10, 0}, 20);
    Theme().jackpots->HighlightJackpot(won->jpId).Detach();
    co_await this->SkippableWait(kShakeTime);
    co_await ShowJackpot(won);
    TurnTotal::AddPart(won->jpWin);
  }

 private:
  int landingReel_ = 0;  // the reel that is landing, from 1
};

// All free games of this machine. Newly won free spins open no dialog, but the paylines are shown longer.
class ScarabGames : public ScarabSpins<FreeSpins> {
 protected:
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return SlotModel().FreeGame->jpWin; }
  Task<> Open(StepContext now) override {
    Theme().ShakePhone();
    return FreeSpins::Open(now);
  }
  float PaylineTime(StepContext) const override {
    return SlotModel().FreeGame->triggerFreeSpins > 0 ? SecondsOf(lines) : FreeLinesTime(View().Board());
  }
  Task<> More(int) override { co_return; }
};

}  // namespace Theme10018
