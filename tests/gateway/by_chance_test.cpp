// What a machine can show, who plays there for long also sees. Tests and testers wish for it, and would never miss it.

#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1001.msg.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

using namespace Slot2;

namespace {

struct Gift {
  const char *machine, *name;
  bool (*isIn)(const Rsp_Spin& answer);
};
class EachGift : public testing::TestWithParam<Gift> {};

TEST_P(EachGift, ComesByChance) {
  constexpr std::int64_t kBet = 900'000;
  constexpr int kSpins = 200'000;  // jackpots may take so many, and nearly all else comes in 3,000
  const auto machine = SlotMachine::Load("gateway/machines/theme" + std::string(GetParam().machine) + "/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.Begin(chance);
  bool has = false;
  for (int i = 0; i < kSpins && !has; ++i)
    round.PlayTurn(kBet, {}, i, chance, [&] { has = has || GetParam().isIn(*round.last); });
  EXPECT_TRUE(has);
}

constexpr int kMajor = 23, kSuper = 24, kLastJackpot = 26;  // as wheels tell of them

bool HasBonusAmidFreeGames(const Rsp_Spin& spin) {
  return spin.curFeature == FEATURE_FREE_GAME && spin.featureList.back() == FEATURE_BONUS_GAME;
}
int DrumsOf(const Rsp_Spin& spin) { return Own<TVuduvidAzuduBonusGame>(spin.bonusGame).type; }
int CountOf(const msg::Sub<TWheelInfo>& wheel, std::int32_t from, std::int32_t to) {
  std::ptrdiff_t count = 0;
  for (const auto& reel : wheel->reels)
    count += std::ranges::count_if(reel->symbols, [=](std::int32_t symbol) { return symbol >= from && symbol < to; });
  return int(count);
}

INSTANTIATE_TEST_SUITE_P(
    , EachGift,
    testing::Values(
        Gift{"10001", "Booster",
             [](const Rsp_Spin& spin) { return Own<TPiggyBonusGame>(spin.bonusGame).wheelRes == 1; }},
        Gift{"10001", "CoinOfFiftyBets",
             [](const Rsp_Spin& spin) { return CountOf(spin.themeInfo->wheel, 2012, 2013) > 0; }},
        Gift{"10018", "JarOfFreeGames",
             [](const Rsp_Spin& spin) { return Own<TEgyptBonusGame>(spin.bonusGame).tbPickResult == 2001; }},
        Gift{"10018", "HighJackpotInABonus",
             [](const Rsp_Spin& spin) {
               const auto own = Own<TEgyptBonusGame>(spin.bonusGame);
               const auto isHigh = [](std::int32_t won) { return won >= kMajor && won <= kLastJackpot; };
               return isHigh(own.tbPickResult) || std::ranges::any_of(own.drWheelResult, isHigh);
             }},
        Gift{"10038", "GrandRow",
             [](const Rsp_Spin& spin) { return Own<TMansionThemeInfo>(spin.themeInfo).grandRanResult != 0; }},
        Gift{"10045", "TwoFigures",
             [](const Rsp_Spin& spin) { return Own<TRaziRavidirBonusGame>(spin.bonusGame).type.size() == 2; }},
        Gift{"10052", "HighJackpotOfTheFreeGamesWheel",
             [](const Rsp_Spin& spin) {
               const std::int32_t won = Own<TFuDaiFreeGame>(spin.freeGame).wheelResult;
               return won >= kSuper && won <= kLastJackpot;
             }},
        Gift{"10057", "NineQuickHits",
             [](const Rsp_Spin& spin) {
               return spin.curFeature == FEATURE_MAIN_GAME && CountOf(spin.themeInfo->wheel, 3000, 4000) == 9;
             }},
        Gift{"10059", "BothDrums", [](const Rsp_Spin& spin) { return DrumsOf(spin) == 4; }},
        Gift{"10059", "ADrumAndTheCoins",
             [](const Rsp_Spin& spin) { return DrumsOf(spin) == 5 || DrumsOf(spin) == 6; }},
        Gift{"10059", "BonusAmidFreeGames", HasBonusAmidFreeGames},
        Gift{"10065", "BonusAmidFreeGames", HasBonusAmidFreeGames},
        Gift{"10068", "TwoGenies",
             [](const Rsp_Spin& spin) {
               const auto types = Own<TRirozozaDaverBonusGame>(spin.bonusGame).reSpinTypeList;
               return !types.empty() && types.front() > 3 && types.front() < 7;
             }}),
    [](const auto& test) { return std::string(test.param.machine) + test.param.name; });

}  // namespace
