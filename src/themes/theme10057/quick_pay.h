#pragma once
// Base class of the spins in the base game and in free games.

#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/reel_spins.h"
#include "themes/theme10057/ui_theme.h"

namespace Theme10057 {

// Pays for quick hits, symbols that pay by how many land.
Task<> PayQuickHits(UITheme_10057& theme, std::vector<msg::Sub<Slot2::TJpWin>> jackpots);

// Returns a copy of the reply in which `symbols` replace those on the reels.
template <class Game>
msg::Sub<Game> WithSymbols(const msg::Sub<Game>& game, const std::vector<msg::Sub<Slot2::TPosValInfo>>& symbols) {
  auto changed = msg::Clone(*game);
  for (const auto& symbol : symbols) {
    if (std::size_t(*symbol->pos->x) >= changed->wheel->reels.size()) continue;
    auto& reel = changed->wheel->reels[std::size_t(*symbol->pos->x)]->symbols;
    if (std::size_t(*symbol->pos->y) < reel.size()) reel[std::size_t(*symbol->pos->y)] = symbol->value;
  }
  return changed;
}
// Replaces a symbol, with animation.
void TurnInto(SlotGame& board, Cell at, int symbol);

template <class Spins>
class RobotSpins : public Spins {
 protected:
  RobotSpins() {
    this->alwaysPlaysReelSound = true;
    this->largeRolls = 0.6F;
  }
  using StepContext = MachineState::StepContext;
  UITheme_10057& Theme() const { return static_cast<UITheme_10057&>(this->View()); }

  using Grid = std::vector<std::vector<int>>;
  // Sets the landing sounds of quick hits, symbols that pay by how many land. Each reel has its own sound.
  static void MarkQuickHits(const Grid& reels, AnticipationPlan& plan) {
    plan.sound.assign(reels.size(), -1);
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      if (std::ranges::any_of(reels[reel], IsQuick)) plan.sound[reel] = int(reel);
  }
  std::string LandingSound(int reel) override { return "th10057_s01_stop" + std::to_string(reel + 1); }
  std::string AnticipationSound(int) override { return "th10057_s01_draw"; }
  void SpinStart() override {
    Spins::SpinStart();
    Theme().prizes->ClearWin();
  }
};

}  // namespace Theme10057
