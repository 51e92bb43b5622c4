// What a machine can show, who plays there for long also sees. Tests and testers wish for it, and would never miss it.

#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1001.msg.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/Theme1030.msg.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using namespace Slot2;

namespace {

struct Gift {
  const char *machine, *name;
  bool (*isIn)(const Rsp_Spin& answer);
};
class EachGift : public testing::TestWithParam<Gift> {};

TEST_P(EachGift, ComesByChance) {
  constexpr std::int64_t kBet = 900'000;
  constexpr int kSpins = 60'000, kLeast = 3;
  const auto machine = SlotMachine::Load("gateway/machines/theme" + std::string(GetParam().machine) + "/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.jackpotResets.resize(machine->jackpots.size());
  round.Begin(chance);
  int gifts = 0;
  for (int i = 0; i < kSpins && gifts < kLeast; ++i)
    round.PlayTurn(kBet, {}, i, chance, [&] { gifts += GetParam().isIn(*round.last); });
  EXPECT_GE(gifts, kLeast);
}

INSTANTIATE_TEST_SUITE_P(
    , EachGift,
    testing::Values(
        Gift{"10001", "Booster",
             [](const Rsp_Spin& spin) { return Own<TPiggyBonusGame>(spin.bonusGame).wheelRes == 1; }},
        Gift{"10018", "JarOfFreeGames",
             [](const Rsp_Spin& spin) { return Own<TEgyptBonusGame>(spin.bonusGame).tbPickResult == 2001; }},
        Gift{"10030", "SuperFreeGames",
             [](const Rsp_Spin& spin) { return bool(Own<DodedFreeGame>(spin.freeGame).isSFG); }},
        Gift{"10038", "GrandRow",
             [](const Rsp_Spin& spin) { return Own<TMansionThemeInfo>(spin.themeInfo).grandRanResult != 0; }}),
    [](const auto& test) { return std::string(test.param.machine) + test.param.name; });

}  // namespace
