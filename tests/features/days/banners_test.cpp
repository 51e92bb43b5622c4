// Tests which banners the lobby shows, and in which order.

#include "engine/ui.h"
#include "features/lobby/ui_lobby_notice.h"
#include "framework/ui_kit.h"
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
  std::vector<int> news, offers;
};
void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.name; }

enum Banner {
  kChallenge = 2000,
  kStarJourney = 3000,
  kTrail,
  kWheel = 3004,
  kLottery,
  kLegend = 3016,
  kPiggyParty,
  kRepeatWin = 3020,
  kSpecialPack = 5001,
  kCoinSale,
  kOtherCoinSale,  // another banner for the sale of coins; the two banners take turns every three days
  kNewMachine = 5005,
  kMachinePass,
  kComingSoon,
  kGoldenSlot,
  kQuest,
  kHolidayPig,
  kTown = 6001
};

struct Banners : GameFixture, testing::WithParamInterface<Visit> {};

// Some promotions are open only on certain weekdays. In these tests, it is a Thursday.
INSTANTIATE_TEST_SUITE_P(
    , Banners,
    testing::Values(
        Visit{"Beginner", 6, "", {kNewMachine, kGoldenSlot, kQuest, kMachinePass, kComingSoon}, {kChallenge}},
        Visit{"Offers",
              60,
              "age 10\nactivity 1\nactivity 4\nactivity 17\nactivity 20\n",
              {kNewMachine, kGoldenSlot, kMachinePass, kComingSoon},
              {kTrail, kSpecialPack, kRepeatWin, kPiggyParty, kOtherCoinSale, kWheel, kChallenge}},
        Visit{"Events",  // the pyramid has no banner, as it is played in the machines
              60,
              "age 13\nactivity 0\nactivity 5\nactivity 15\nactivity 16\n",
              {kNewMachine, kGoldenSlot, kMachinePass, kComingSoon},
              {kStarJourney, kSpecialPack, kLegend, kCoinSale, kLottery, kChallenge}},
        Visit{"Holiday",
              60,
              "age 1\ndream begins\nholiday 2\n",
              {kNewMachine, kGoldenSlot, kQuest, kMachinePass, kComingSoon},
              {kTown, kSpecialPack, kHolidayPig, kCoinSale, kChallenge}}),
    [](const auto& visit) { return std::string(visit.param.name); });

// News and offers have separate strips. Each strip also has copies of its first and last banner, so that it scrolls
// endlessly.
TEST_P(Banners, ShowOffersAndNewThings) {
  Player::newcomer.level = GetParam().level;
  LogIn(GetParam().events);
  game.Until("UILobbySubNotice5005");
  game.Wait(3);
  constexpr std::string_view kName = "UILobbySubNotice";
  std::vector<std::vector<int>> strips;
  for (const UILobbyNotice* const strip : UIKit::Root().node->GetAllBelow<UILobbyNotice>()) {
    strips.emplace_back();
    for (const Node* const banner : strip->node->FindDeep("ScrollView")->Get<ScrollView>()->content->Children())
      strips.back().push_back(std::stoi(banner->name.substr(kName.size())));
  }
  std::vector<std::vector<int>> expected = {GetParam().news, GetParam().offers};
  for (std::vector<int>& strip : expected)
    if (strip.size() > 1) {
      const int first = strip.front(), last = strip.back();
      strip.push_back(first);
      strip.insert(strip.begin(), last);
    }
  EXPECT_EQ(strips, expected);
}

struct NewerServer : GameFixture {};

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
