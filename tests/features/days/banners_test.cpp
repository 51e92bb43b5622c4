// What the lobby's strip tells of, in its order.

#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "sdk/modules/gfw_game_private.h"

namespace {

struct Visit {
  const char* name;
  std::int64_t level;
  std::string events;
  std::vector<int> banners;
};
void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.name; }

enum Banner {
  kChallenge = 2000,
  kStarJourney = 3000,
  kTrail,
  kWheel = 3004,
  kLottery,
  kPyramid = 3015,
  kLegend,
  kPiggyParty,
  kRepeatWin = 3020,
  kSpecialPack = 5001,
  kCoinSale,
  kOtherCoinSale,  // it changes every three days
  kNewMachine = 5005,
  kMachinePass,
  kComingSoon,
  kGoldenSlot,
  kQuest,
  kHolidayPig,
  kTown = 6001
};

struct Banners : WholeGame, testing::WithParamInterface<Visit> {};

// It is a Thursday, whose own offer is the trail.
INSTANTIATE_TEST_SUITE_P(
    , Banners,
    testing::Values(Visit{"Beginner", 6, "", {kGoldenSlot, kQuest, kMachinePass, kComingSoon, kChallenge, kNewMachine}},
                    Visit{"Offers",
                          60,
                          "age 10\nactivity 1\nactivity 4\nactivity 17\nactivity 20\n",
                          {kTrail, kSpecialPack, kRepeatWin, kPiggyParty, kOtherCoinSale, kGoldenSlot, kMachinePass,
                           kComingSoon, kWheel, kChallenge, kNewMachine}},
                    Visit{"Events",
                          60,
                          "age 13\nactivity 0\nactivity 5\nactivity 15\nactivity 16\n",
                          {kStarJourney, kSpecialPack, kLegend, kCoinSale, kGoldenSlot, kMachinePass, kComingSoon,
                           kLottery, kChallenge, kPyramid, kNewMachine}},
                    Visit{"Holiday",
                          60,
                          "age 1\ndream begins\nholiday 2\n",
                          {kTown, kSpecialPack, kHolidayPig, kCoinSale, kGoldenSlot, kQuest, kMachinePass, kComingSoon,
                           kChallenge, kNewMachine}}),
    [](const auto& visit) { return std::string(visit.param.name); });

// Its ends are there twice: it turns for ever.
TEST_P(Banners, TellWhatRunsAndWhatIsNew) {
  Player::newcomer.level = GetParam().level;
  LogIn(GetParam().events);
  game.Until("UILobbySubNotice5005");
  game.Wait(3);
  constexpr std::string_view kName = "UILobbySubNotice";
  std::vector<int> banners;
  for (const Node* const banner : game.Find("UILobbySubNotice5005").Parent()->Children())
    if (banner->name.starts_with(kName)) banners.push_back(std::stoi(banner->name.substr(kName.size())));
  std::vector<int> expected = GetParam().banners;
  expected.push_back(expected.front());
  expected.insert(expected.begin(), kNewMachine);
  EXPECT_EQ(banners, expected);
}

struct NewerServer : WholeGame {};

TEST_F(NewerServer, LeavesNoGapForABannerThatThisGameDoesNotHave) {
  LogIn();
  game.Until("UILobbySubNotice5005");
  game.Wait(3);
  PlatEvent::Rsp_GetAdvertisement today;
  today.ad = {PlatEvent::TodayAdvertisement{.adID = 9999, .group = 1, .order = 1}};
  GFW_GamePrivate::gamePrivateMsgEvent(PlatEvent::GET_TODAY_ADVERTISEMENT, msg::Serialize(today));
  game.Wait(3);
  EXPECT_THAT(game.Tree("UILobby"), testing::Not(testing::HasSubstr("UILobbySubNotice9999")));
}

}  // namespace
