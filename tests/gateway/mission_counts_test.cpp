#include "gateway/features/mission_counts.h"
#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

#include <gtest/gtest.h>

namespace {

using namespace MissionCounts;

// Replies to free spins still contain the win of the spin that started them. That win must not count again.
TEST(MissionCounts, FreeSpinsCountEachWinButOnlyTheirTotalAsABigWin) {
  const SlotMachine machine;
  Slot2::Rsp_Spin spin{.betCoin = 100, .curFeature = Slot2::FEATURE_MAIN_GAME};
  spin.themeInfo = Slot2::TThemeInfo{.baseWin = 1000};
  EXPECT_EQ(Of(machine, spin).at(kWinCoins), 1000);
  EXPECT_EQ(Of(machine, spin).at(kBigWin), 1);

  spin.curFeature = Slot2::FEATURE_FREE_GAME;
  spin.freeGame = Slot2::TFreeGame{.freeSpins = 1, .baseWin = 300, .fgWin = 300};
  EXPECT_EQ(Of(machine, spin).at(kWinCoins), 300);
  EXPECT_EQ(Of(machine, spin).at(kBigWin), 0);

  spin.freeGame = Slot2::TFreeGame{.freeSpins = 0, .baseWin = 250, .fgWin = 550};
  EXPECT_EQ(Of(machine, spin).at(kWinCoins), 250);
  EXPECT_EQ(Of(machine, spin).at(kBigWin), 1);
}

TEST(MissionCounts, ChosenFreeGamesCountAsThoseThatTheReelsBring) {
  Slot2::Rsp_Spin chosen{.betCoin = 100, .curFeature = Slot2::FEATURE_PICK_GAME};
  chosen.featureList = {Slot2::FEATURE_FREE_GAME};
  chosen.themeInfo = Slot2::TThemeInfo{.baseWin = 1000};  // already counted with the spin
  const auto did = Of(SlotMachine(), chosen);
  EXPECT_EQ(did.at(kFreeGames), 1);
  EXPECT_EQ(did.at(kSpin), 0);
  EXPECT_EQ(did.at(kWinCoins), 0);
}

// Some machines send jackpots separately from the wins on paylines. Missions must count both.
TEST(MissionCounts, AJackpotIsABigWin) {
  SlotMachine machine;
  machine.jackpotsApart = true;
  Slot2::Rsp_Spin spin{.betCoin = 100, .curFeature = Slot2::FEATURE_MAIN_GAME};
  spin.themeInfo = Slot2::TThemeInfo{.baseWin = 50};
  spin.themeInfo->jpWin.push_back(Slot2::TJpWin{.jpWin = 1000});
  EXPECT_EQ(Of(machine, spin).at(kWinCoins), 1050);
  EXPECT_EQ(Of(machine, spin).at(kBigWin), 1);
}

}  // namespace
