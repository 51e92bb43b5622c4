#include "gateway/play/begin_features.h"

#include "gateway/play/player_jackpots.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"

using namespace Slot2;

TFreeGame FreeGames(std::int32_t spins, std::int64_t bet) {
  return {.triggerFreeSpins = spins, .freeSpins = spins, .totalFreeSpins = spins, .baseWin = 0, .fgWin = 0, .bet = bet};
}

TFreeGame FreeGames(std::int32_t spins, std::int64_t bet, const TThemeInfo& shown) {
  TFreeGame game = FreeGames(spins, bet);
  game.wheel = shown.wheel, game.upWheel = shown.upWheel, game.downWheel = shown.downWheel;
  return game;
}

void BeginFreeGames(Rsp_Spin& answer, TFreeGame game) {
  answer.featureList.push_back(FEATURE_FREE_GAME);
  answer.freeGame = std::move(game);
}

TBonusGame BonusGame(const SlotMachine::Plan& plan, std::int64_t bet) {
  TBonusGame game{.bonusWin = 0, .bet = bet};
  game.jpShow = plan.jackpots->Shown(bet);
  return game;
}

void BeginBonus(Rsp_Spin& answer, TBonusGame game) {
  answer.featureList.push_back(FEATURE_BONUS_GAME);
  answer.bonusGame = std::move(game);
}
