#include "slot/machine/turn_total.h"

#include "api/game_app.h"
#include "api/slot.h"
#include "slot/commands.h"
#include "slot/events/wins.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

// Returns the part of the turn's win that the bar doesn't show yet.
std::int64_t TurnTotal::Outstanding() {
  IArchitecture& game = GameApp::Interface();
  const Ref<ISlotGameModel> slot = game.GetModel<ISlotGameModel>();
  const E_FEATURE_GAME state = game.GetSystem<ISlotGameSystem>()->LocalCurStatus();
  std::int64_t won = slot->FeatureTotalWin(FeatureMainGame);
  if (slot->HasFreeGame) won += slot->FeatureTotalWin(FeatureFreeGame);
  if (slot->HasBonusGame && state == FeatureBonusGame) won += slot->FeatureBaseWin(FeatureBonusGame);
  return std::max<std::int64_t>(won - slot->GetTotalWin(), 0);
}

static void Add(std::int64_t coins, AddTotalWin how) {
  const std::int64_t outstanding = TurnTotal::Outstanding();
  if (coins > outstanding)
    LogError("a win of " + std::to_string(coins) + " is shown, and " + std::to_string(outstanding) +
             " are outstanding");
  how.type = AddTotalWinType::CUSTOM_WIN;
  how.addWin = std::min(coins, outstanding);
  if (how.addWin > 0) GameApp::Interface().SendCommand<AddTotalWinCommand>(how);
}
void TurnTotal::AddPart(std::int64_t coins, bool rolls, float seconds) {
  Add(coins, {.winType = -1, .rollingTime = seconds, .isBottomRolling = rolls});
}
void TurnTotal::JoinSmallWin(std::int64_t coins, float seconds, bool fadesMusic) {
  Add(coins, {.winType = int(UIBigWinType::SMALL), .rollingTime = seconds, .needFadeMusic = fadesMusic});
}
void TurnTotal::AddRemaining(bool rolls, float seconds) { AddPart(Outstanding(), rolls, seconds); }

void TurnTotal::Restore(std::int64_t coins) {
  IArchitecture& game = GameApp::Interface();
  const Ref<ISlotGameModel> slot = game.GetModel<ISlotGameModel>();
  coins = std::max(coins, -slot->GetTotalWin());
  if (coins == 0) return;
  slot->AddTotalWin(coins);
  game.SendEvent(AddTotalWinEvent{.AddTotalWinType = AddTotalWinType::CUSTOM_WIN, .AddWin = coins, .WinType = -1});
}
void TurnTotal::Withhold(std::int64_t coins) { Restore(-std::max<std::int64_t>(coins, 0)); }
