// What a machine shows comes to who plays there, without any wish.

#include "gateway/play/boards.h"
#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1005.msg.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/Theme1039.msg.h"
#include "protocol/Theme1053.msg.h"
#include "protocol/Theme1054.msg.h"
#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10005/witch.h"
#include "rules/theme10015/cannons.h"

#include <gtest/gtest.h>

using namespace Slot2;

namespace {

struct Seat {
  explicit Seat(const std::string& number)
      : machine(SlotMachine::Load("gateway/machines/theme" + number + "/rules.json")) {
    round.machine = machine.get();
    round.Begin(chance);
  }
  void Spin(std::int64_t bet) { round.Spin(bet, {}, 1, chance); }
  void Wish(const char* what, std::int64_t bet) { round.Spin(bet, ::Wish(what), 1, chance); }
  // What is still to come of the turn, with a look at each answer.
  void EndTurn(const std::function<void(const Rsp_Spin&)>& look = {}) {
    while (round.Pending() != FEATURE_MAIN_GAME) {
      if (!round.HasFreeSpin()) {
        round.Collect();
        continue;
      }
      round.FreeSpin({}, 1, chance);
      if (look) look(*round.last);
    }
  }

  std::unique_ptr<SlotMachine> machine;
  Chance chance{1};
  Round round;
};

bool IsOn(const msg::Sub<TWheelInfo>& wheel, std::initializer_list<int> symbols) {
  return std::ranges::any_of(wheel->reels, [&](const auto& reel) {
    return std::ranges::find_first_of(reel->symbols, symbols) != reel->symbols.end();
  });
}
bool IsOnAny(const auto& boards, int symbol) {
  return std::ranges::any_of(boards, [&](const auto& board) { return IsOn(board->wheel, {symbol}); });
}
bool Begins(const Rsp_Spin& spin, std::int32_t feature) { return spin.featureList.back() == feature; }

struct Thing {
  const char *machine, *name;
  bool (*isIt)(const Rsp_Spin& answer);
  void (*prepare)(Rsp_Spin& last) = nullptr;  // each spin, so that it takes fewer of them
};
class ByChance : public testing::TestWithParam<Thing> {};

const Thing kThings[] = {
    {"10004", "MoreFreeGames",
     [](const Rsp_Spin& spin) { return spin.curFeature == FEATURE_FREE_GAME && spin.freeGame->triggerFreeSpins > 0; }},
    {"10008", "RespinsThatBeginWithAHelper",
     [](const Rsp_Spin& spin) {
       return Begins(spin, FEATURE_BONUS_GAME) && IsOn(spin.themeInfo->wheel, {2001, 2002, 2003, 2004, 2005, 2006});
     }},
    {"10009", "AllRowsOpen", [](const Rsp_Spin& spin) { return Own<TDeVuBonusGame>(spin.bonusGame).highestRow == 6; }},
    {"10015", "ARedCoinWithMinor",
     [](const Rsp_Spin& spin) { return IsOnAny(Own<TPirateBonusGame>(spin.bonusGame).themeRespin, 4002); },
     [](Rsp_Spin& last) {  // the next red cannon opens its board
       auto info = Own<TPirateThemeInfo>(last.themeInfo);
       for (auto& shots : info.collectStatus) shots->status = {Cannons::kToOpen - 1, 0, 0};
       last.themeInfo->msgBytes = msg::Serialize(info);
     }},
    {"10038", "TheGrandRow",
     [](const Rsp_Spin& spin) { return Own<TMansionThemeInfo>(spin.themeInfo).grandRanResult > 0; }},
    {"10038", "PiledHats",
     [](const Rsp_Spin& spin) {
       return std::ranges::any_of(Own<TMansionThemeInfo>(spin.themeInfo).perReelAppHatNum,
                                  [](int hats) { return hats > 1; });
     }},
    {"10039", "ACloverThatMultipliesByMore",
     [](const Rsp_Spin& spin) {
       return IsOn(spin.themeInfo->wheel, {1004, 1005, 1006, 1007, 1008});
     }},
    {"10043", "GoldAmidFreeGames",
     [](const Rsp_Spin& spin) { return spin.curFeature == FEATURE_FREE_GAME && Begins(spin, FEATURE_BONUS_GAME); }},
    {"10054", "AGemWithMinor",
     [](const Rsp_Spin& spin) { return IsOnAny(Own<TMummyBonusGame>(spin.bonusGame).themeReSpin, 222); }},
};

}  // namespace

TEST_P(ByChance, Comes) {
  constexpr int kSpins = 50'000;
  Seat seat(GetParam().machine);
  bool hasCome = false;
  const auto look = [&](const Rsp_Spin& answer) { hasCome = hasCome || GetParam().isIt(answer); };
  for (int i = 0; i < kSpins && !hasCome; ++i) {
    if (GetParam().prepare) GetParam().prepare(*seat.round.last);
    seat.Spin(seat.machine->bets.back());
    look(*seat.round.last);
    seat.EndTurn(look);
  }
  EXPECT_TRUE(hasCome);
}
INSTANTIATE_TEST_SUITE_P(, ByChance, testing::ValuesIn(kThings),
                         [](const auto& test) { return std::string(test.param.machine) + test.param.name; });

// The match is played at the bet that woke the dragons, and the bar opens the jackpots of that one.
TEST(DragonMachine, WhoLowersHisBetBeforeTheLastCoinKeepsTheLargeJackpots) {
  constexpr int kMatches = 2000, kMajor = 2;
  Seat seat("10006");
  const std::int64_t high = seat.machine->bets.back(), low = seat.machine->bets.front();
  int large = 0;
  for (int match = 0; match < kMatches && large == 0;) {
    seat.round.last->themeInfo->msgBytes = msg::Serialize(TDragonFireThemeInfo{.waterLv = 5, .colBonusNum = 29});
    seat.round.last->mapInfo = TMapInfo{.msgBytes = msg::Serialize(TDragonFireBonusGame{.totalBet = high})};
    seat.Spin(low);
    const auto& jackpots = seat.round.last->bonusGame->jpWin;
    match += !jackpots.empty();
    large += !jackpots.empty() && jackpots.front()->jpId >= kMajor;
    seat.EndTurn();
  }
  EXPECT_GT(large, 0);
}

// All orbs fly into the meter, also those that bring something else.
TEST(WitchMachine, OrbsThatBringALinkFillTheMeter) {
  constexpr int kLinks = 10, kForLink = 3;
  Seat seat("10005");
  const auto map = [&] { return Own<TWitchMapInfo>(seat.round.last->mapInfo); };
  for (int links = 0; links < kLinks; seat.EndTurn()) {
    const int before = map().mapCredits, most = map().mapNeedCredits - 1;
    seat.Spin(seat.machine->bets.back());
    int orbs = 0;
    for (const auto& reel : seat.round.last->themeInfo->wheel->reels)
      orbs += int(std::ranges::count_if(reel->symbols, Witch::IsOrb));
    if (orbs < kForLink) continue;
    EXPECT_EQ(map().mapCredits, std::min(before + orbs, most));
    ++links;
  }
}

// Five at a high bet and the last at a low one: what he has gathered isn't lost.
TEST(TrainMachine, SuperFreeGamesArePlayedAtTheAverageBet) {
  Seat seat("10053");
  const std::int64_t high = seat.machine->bets.back(), low = high / 2;
  for (const std::int64_t bet : {high, high, high, high, low, low}) {
    seat.Wish("free game", bet);
    if (seat.round.last->freeGame->avgBet) break;
    seat.EndTurn();
  }
  ASSERT_TRUE(seat.round.last->freeGame->avgBet);
  EXPECT_EQ(seat.round.last->freeGame->bet, (4 * high + 2 * low) / 6);
}

TEST(ZombieMachine, EachPowerRaisesAPrize) {
  constexpr int kSpins = 5000;
  Seat seat("10062");
  int powers = 0;
  for (int i = 0; i < kSpins; ++i) {
    seat.Spin(seat.machine->bets.back());
    if (IsOn(seat.round.last->themeInfo->wheel, {32})) {
      const auto raised = Own<TRererudEzaveThemeInfo>(seat.round.last->themeInfo).powerUpDeltas;
      ASSERT_EQ(raised.size(), 1);
      EXPECT_GT(raised.front()->delta, 0);
      ++powers;
    }
    seat.EndTurn();
  }
  EXPECT_GT(powers, kSpins / 100);
}
