// Rare features must also come by chance, in a long play. Other tests wish for them, and wouldn't notice if they never
// came.

#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1001.msg.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/Theme1039.msg.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/Theme1054.msg.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10015/cannons.h"

using namespace Slot2;

namespace {

constexpr int kMajor = 23, kSuper = 24, kLastJackpot = 26;  // the server's numbers for these jackpots

int CountOf(const msg::Sub<TWheelInfo>& wheel, std::int32_t from, std::int32_t to) {
  std::ptrdiff_t count = 0;
  for (const auto& reel : wheel->reels)
    count += std::ranges::count_if(reel->symbols, [=](std::int32_t symbol) { return symbol >= from && symbol < to; });
  return int(count);
}
bool IsOnAny(const auto& boards, std::int32_t symbol) {
  return std::ranges::any_of(boards, [&](const auto& board) { return CountOf(board->wheel, symbol, symbol + 1) > 0; });
}
bool HasBonusAmidFreeGames(const Rsp_Spin& spin) {
  return spin.curFeature == FEATURE_FREE_GAME && spin.featureList.back() == FEATURE_BONUS_GAME;
}
int DrumsOf(const Rsp_Spin& spin) { return OwnMessage<TVuduvidAzuduBonusGame>(spin.bonusGame).type; }

struct Gift {
  const char *machine, *name;
  bool (*isIn)(const Rsp_Spin& answer);
  // changes the machine's last reply before each spin, so that the feature comes sooner
  void (*prepare)(Rsp_Spin& last) = nullptr;
};
const Gift kGifts[] = {
    {"10001", "Booster",
     [](const Rsp_Spin& spin) { return OwnMessage<TPiggyBonusGame>(spin.bonusGame).wheelRes == 1; }},
    {"10001", "CoinOfFiftyBets", [](const Rsp_Spin& spin) { return CountOf(spin.themeInfo->wheel, 2012, 2013) > 0; }},
    {"10004", "MoreFreeGames",
     [](const Rsp_Spin& spin) { return spin.curFeature == FEATURE_FREE_GAME && spin.freeGame->triggerFreeSpins > 0; }},
    {"10008", "RespinsThatBeginWithAHelper",
     [](const Rsp_Spin& spin) {
       return spin.featureList.back() == FEATURE_BONUS_GAME && CountOf(spin.themeInfo->wheel, 2001, 2007) > 0;
     }},
    {"10009", "AllRowsOpen",
     [](const Rsp_Spin& spin) { return OwnMessage<TDeVuBonusGame>(spin.bonusGame).highestRow == 6; }},
    {"10015", "ARedCoinWithMinor",
     [](const Rsp_Spin& spin) { return IsOnAny(OwnMessage<TPirateBonusGame>(spin.bonusGame).themeRespin, 4002); },
     // Several shots of a cannon open a board. Changes the last reply so that only one shot is missing.
     [](Rsp_Spin& last) {
       auto info = OwnMessage<TPirateThemeInfo>(last.themeInfo);
       for (auto& shots : info.collectStatus) shots->status = {Cannons::kShotsToOpen - 1, 0, 0};
       last.themeInfo->msgBytes = msg::Serialize(info);
     }},
    {"10018", "JarOfFreeGames",
     [](const Rsp_Spin& spin) { return OwnMessage<TEgyptBonusGame>(spin.bonusGame).tbPickResult == 2001; }},
    {"10018", "HighJackpotInABonus",
     [](const Rsp_Spin& spin) {
       const auto own = OwnMessage<TEgyptBonusGame>(spin.bonusGame);
       const auto isHigh = [](std::int32_t won) { return won >= kMajor && won <= kLastJackpot; };
       return isHigh(own.tbPickResult) || std::ranges::any_of(own.drWheelResult, isHigh);
     }},
    {"10038", "GrandRow",
     [](const Rsp_Spin& spin) { return OwnMessage<TMansionThemeInfo>(spin.themeInfo).grandRanResult != 0; }},
    {"10038", "PiledHats",
     [](const Rsp_Spin& spin) {
       return std::ranges::any_of(OwnMessage<TMansionThemeInfo>(spin.themeInfo).perReelAppHatNum,
                                  [](int hats) { return hats > 1; });
     }},
    {"10039", "ACloverThatMultipliesByMore",
     [](const Rsp_Spin& spin) { return CountOf(spin.themeInfo->wheel, 1004, 1009) > 0; }},
    {"10043", "GoldAmidFreeGames", HasBonusAmidFreeGames},
    {"10045", "TwoFigures",
     [](const Rsp_Spin& spin) { return OwnMessage<TRaziRavidirBonusGame>(spin.bonusGame).type.size() == 2; }},
    {"10052", "HighJackpotOfTheFreeGamesWheel",
     [](const Rsp_Spin& spin) {
       const std::int32_t won = OwnMessage<TFuDaiFreeGame>(spin.freeGame).wheelResult;
       return won >= kSuper && won <= kLastJackpot;
     }},
    {"10054", "AGemWithMinor",
     [](const Rsp_Spin& spin) { return IsOnAny(OwnMessage<TMummyBonusGame>(spin.bonusGame).themeReSpin, 222); }},
    {"10057", "NineQuickHits",
     [](const Rsp_Spin& spin) {
       return spin.curFeature == FEATURE_MAIN_GAME && CountOf(spin.themeInfo->wheel, 3000, 4000) == 9;
     }},
    {"10059", "BothDrums", [](const Rsp_Spin& spin) { return DrumsOf(spin) == 4; }},
    {"10059", "ADrumAndTheCoins", [](const Rsp_Spin& spin) { return DrumsOf(spin) == 5 || DrumsOf(spin) == 6; }},
    {"10059", "BonusAmidFreeGames", HasBonusAmidFreeGames},
    {"10065", "BonusAmidFreeGames", HasBonusAmidFreeGames},
    {"10068", "TwoGenies",
     [](const Rsp_Spin& spin) {
       const auto types = OwnMessage<TRirozozaDaverBonusGame>(spin.bonusGame).reSpinTypeList;
       return !types.empty() && types.front() > 3 && types.front() < 7;
     }},
};
class EachGift : public testing::TestWithParam<Gift> {};

TEST_P(EachGift, ComesByChance) {
  constexpr std::int64_t kBet = 900'000;
  constexpr int kSpins = 200'000;  // enough for the rare jackpots; nearly everything else comes within 3,000 spins
  AtMachine at(GetParam().machine);
  bool has = false;
  const auto look = [&](const Rsp_Spin& answer) { has = has || GetParam().isIn(answer); };
  for (int i = 0; i < kSpins && !has; ++i) {
    if (GetParam().prepare) GetParam().prepare(*at.session.last);
    look(at.Spin(kBet));
    at.EndTurn(look);
  }
  EXPECT_TRUE(has);
}
INSTANTIATE_TEST_SUITE_P(, EachGift, testing::ValuesIn(kGifts),
                         [](const auto& test) { return std::string(test.param.machine) + test.param.name; });

}  // namespace
