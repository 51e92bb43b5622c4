#pragma once
// Begins free games and bonus games. Features wait on a stack: the one that was added last is played first.

#include <cstdint>

#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

namespace Slot2 {
struct TThemeInfo;
}  // namespace Slot2

Slot2::TFreeGame FreeGames(std::int32_t spins, std::int64_t bet);
// Also saves the current reels. The game shows them if the player comes back before the first free spin.
Slot2::TFreeGame FreeGames(std::int32_t spins, std::int64_t bet, const Slot2::TThemeInfo& shown);
void BeginFreeGames(Slot2::Rsp_Spin& answer, Slot2::TFreeGame game);
template <class Own>
void BeginFreeGames(Slot2::Rsp_Spin& answer, Slot2::TFreeGame game, const Own& own) {
  game.msgBytes = msg::Serialize(own);
  BeginFreeGames(answer, std::move(game));
}

// Returns a bonus game that shows the current values of the jackpots.
Slot2::TBonusGame BonusGame(const SlotMachine::Plan& plan, std::int64_t bet);
inline Slot2::TBonusGame BonusGame(const SlotMachine::Plan& plan) { return BonusGame(plan, plan.bet); }
void BeginBonus(Slot2::Rsp_Spin& answer, Slot2::TBonusGame game);
template <class Own>
void BeginBonus(Slot2::Rsp_Spin& answer, Slot2::TBonusGame game, const Own& own) {
  game.msgBytes = msg::Serialize(own);
  BeginBonus(answer, std::move(game));
}
