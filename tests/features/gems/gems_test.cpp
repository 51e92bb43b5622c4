#include "api/bets.h"
#include "api/game_app.h"
#include "api/machine.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/slot.h"
#include "api/user.h"
#include "changes.h"
#include "engine/course.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/gems.msg.h"
#include "rules/wish_gems.h"
#include "shown.h"
#include "spin_once.h"
#include "words_in.h"

namespace {

TEST(WishGems, GetCheaperWhileTheyOpen) {
  constexpr std::int64_t kLock = 1000, kStep = 100, kEnd = 5000;
  const struct {
    std::int64_t end, now;
    int price;
  } cases[] = {
      {0, 9999, 10}, {kEnd, kEnd - kLock, 10}, {kEnd, kEnd - 501, 6}, {kEnd, kEnd - 1, 1}, {kEnd, kEnd + 9, 0}};
  for (const auto& c : cases) EXPECT_EQ(WishGems::PriceOf(10, kLock, kStep, c.end, c.now), c.price) << c.now;
}

struct Gems : GameFixture {
  ExpectSounds sounds;
  std::int64_t diamonds = 100;
  Gems() { game.balance.isExact = game.numbers.countsCoins = true; }
  void Enter(const std::string& events, bool wasGuided = true, int level = 10) {
    constexpr int kGuides = 0xf << 16;
    Player::newcomer.level = level, Player::newcomer.coins = 10'000'000, Player::newcomer.diamonds = diamonds;
    if (wasGuided) Player::newcomer.clientSt |= kGuides;
    EnterAMachine(events);
  }
  void SpinOnce() {
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
    const std::int64_t before = Coins();
    ::SpinOnce(game, 4);
    EXPECT_EQ(Coins(), before - GameApp::Interface().GetSystem<IBetSystem>()->GetCurBet());
  }
  void TakeGems(int count) {  // wins and accepts `count` gems, one with each spin
    for (int i = 0; i < count; ++i) {
      game.Tap("ButtonSpin");
      game.Until("UIWishGemGet");
      game.Settle();
      game.Tap("btn_accpet");
      game.Gone("UIWishGemGet");
      game.Wait(5);
    }
  }
  void MakeGemsReady(const std::string& events = "") {
    TriggerEvents("gems ready\n" + events);
    game.Wait(2);
    GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
    game.Wait(1);
  }
  void CollectGem(TestLine line = TestLine::current()) {
    const CalledFrom caller(line);
    game.Until("UIWishGemGetAward/btn_collect");
    game.Settle();
    game.Tap("UIWishGemGetAward/btn_collect");
    game.Gone("UIWishGemGetAward");
  }
  static auto Held() {
    return GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserWinBoxInfo>()->winBoxData;
  }
};

TEST_F(Gems, AGemIsAcceptedOpensAndPays) {
  Enter("gem 1\n");
  Changes tab(game, "UIThemeWishTool/Entry");
  game.Tap("ButtonSpin");
  game.Until("UIWishGemGet");
  game.Settle();
  game.Tap("btn_accpet");
  game.Gone("UIWishGemGet");
  game.Until("UIThemeWishTool/flying");
  Vec3 last;
  for (; game.Sees("UIThemeWishTool/flying"); game.Wait(0.02)) last = game.Find("UIThemeWishTool/flying").Position();
  const Node& place = game.Find("UIThemeWishTool/item0");
  EXPECT_LT(Distance(Vec2{last.x, last.y}, FindElement(place, "gem")->WorldRect().Center()),
            place.WorldRect().width / 4)
      << "the gem flies to its place";
  game.Wait(10);
  EXPECT_EQ(tab.ReadNew(),
            "none: gone\n"
            "gem: there\n");
  ASSERT_EQ(Held().size(), 1U);
  EXPECT_GT(Held().front()->endTime, 0);
  const std::int64_t least = Held().front()->minCoin, before = Coins();
  game.Tap("item0/BtnCollect");
  game.Until("UIWishGemUnlock");
  game.Settle();
  game.Tap("UIWishGemUnlock/Button");
  CollectGem();
  game.Wait(2);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Diamond(), 90);
  EXPECT_GE(Coins(), before + least);
  EXPECT_TRUE(Held().empty());
  EXPECT_EQ(tab.ReadNew(),
            "gem: gone\n"
            "none: there\n");
  sounds.Expect({"wishGem_transition"});
  SpinOnce();
}

TEST_F(Gems, TheGuideLeadsToTheFirstGemsCoinsByItself) {
  Enter("gem 3\n", false);
  game.Tap("ButtonSpin");
  for (const auto& [guide, told] : {std::pair("UIWishGemAcceptGuide", "Your spin"),
                                    {"UIWishGemThemeGuide", "Your gems"},
                                    {"UIWishGemMainGuide", "Let the gem"},
                                    {"UIWishGemUnlockGuide", "Your first gem"}}) {
    game.Until(guide, 20);
    EXPECT_THAT(game.Text(std::string(guide) + "/Words"), testing::StartsWith(told));
    game.Gone(guide, 20);
  }
  game.Until("UIWishGemGetAward/btn_collect", 20);
  game.Wait(1);
  EXPECT_THAT(WordsIn(game, "awardContent"), testing::MatchesRegex("10, .*M")) << "diamonds come before coins";
  CollectGem();
  EXPECT_TRUE(Held().empty());
  // The first gem was free, and contained 10 diamonds.
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Diamond(), 100 + 10);
  game.Wait(1);
  game.Tap("UIWishGem/btn_info");
  game.Until("Rule1/Words");
  game.Tap("UIWishGemInfo/Back");
  game.Gone("UIWishGemInfo");
  game.Tap("UIWishGem/btn_close");
  game.Gone("UIWishGem");
  SpinOnce();
}

TEST_F(Gems, AutomaticPlayContinuesAfterTheGuide) {
  Enter("gem 3\n", false);
  ForceLosingSpins();
  PlayByItself();
  game.Until("UIWishGemAcceptGuide", 30);
  const std::int64_t spins = ServerValue("totalSpin");
  for (const char* const guide : {"UIWishGemThemeGuide", "UIWishGemMainGuide", "UIWishGemUnlockGuide"})
    game.Until(guide, 20);
  CollectGem();
  game.Wait(1);
  EXPECT_EQ(ServerValue("totalSpin"), spins);
  game.Tap("UIWishGem/btn_close");
  game.Until([spins] { return ServerValue("totalSpin") > spins; }, 20);
}

// After getting the first gem, the player presses SPIN at once. The guide must open instead.
TEST_F(Gems, NoSpinStartsBeforeTheGuideHasShownWhereGemsAreKept) {
  Enter("gem 3\n", false);
  game.Tap("ButtonSpin");
  game.Until("UIWishGemAcceptGuide", 20);
  game.Settle();
  game.Tap("btn_accpet");
  game.Gone("UIWishGemGet");
  game.TapAt(Input::WorldToScreen(game.Find("ButtonSpin").WorldRect().Center()));
  game.Until("UIWishGemThemeGuide", 3);
  EXPECT_FALSE(GameApp::Interface().GetModel<ISlotGameModel>()->IsInTurn());
}

TEST_F(Gems, AnOfferAfterTheFirstGemDelaysTheGuide) {
  AllowOffers({11});
  constexpr int kOfferLevel = 45;
  Enter("gem 3\ngift boost\n", false, kOfferLevel);
  game.Tap("ButtonSpin");
  game.Until("UIWishGemAcceptGuide", 20);
  game.Settle();
  game.Tap("btn_accpet");
  game.Until("UISpeedGift");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIWishGemThemeGuide"));
  game.Tap("UISpeedGift/btn_close");
  game.Until("UIWishGemThemeGuide", 3);
}

// The player has four gems, and no place for a fifth one. So the new gem can only be opened at once, for diamonds.
TEST_F(Gems, AFifthGemCanOnlyBeOpenedAtOnce) {
  Enter("gem 1\ngem 1\ngem 1\ngem 1\n");
  TakeGems(4);
  MakeGemsReady("gem 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIWishGemGet");
  game.Settle();
  EXPECT_EQ(game.Text("UIWishGemGet/tip"), "NEW WISH GEM AWARDED\nBUT ALL SPOTS ARE TAKEN\nYOU CAN CHOOSE TO");
  EXPECT_EQ(game.Text("btn_accpet/diamon/tv_diamon"), "10");
  EXPECT_FALSE(game.Sees("btn_accpet/Text"));
  game.Tap("btn_accpet");
  game.Until("UIWishGemUnlock");
  game.Settle();
  game.Tap("UIWishGemUnlock/Button");
  CollectGem();
  game.Gone("UIWishGemGet");
  game.Wait(2);
  EXPECT_EQ(Held().size(), 4U);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Diamond(), 90);
  SpinOnce();
}

TEST_F(Gems, TooFewDiamondsLeadToTheStore) {
  diamonds = 9;  // opening a gem costs ten
  Enter("gem 1\n");
  TakeGems(1);
  game.Tap("item0/BtnCollect");
  game.Until("UIWishGemUnlock");
  game.Settle();
  for (const char* const button : {"btn_diamon", "Button"}) {
    game.Tap(std::string("UIWishGemUnlock/") + button);
    game.Until("UILobbyShop");
    game.Settle();
    game.Tap("UILobbyShop/btn_close");
    game.Gone("UILobbyShop");
    game.Settle();
  }
  EXPECT_EQ(Held().size(), 1U);
}

// Accepts the first two gems, and declines the others. Only one gem opens at a time.
TEST_F(Gems, EachKindShowsItsValueAndOpeningTime) {
  Enter("gem 1\ngem 2\ngem 3\ngem 4\n");
  std::set<std::string> pictures;
  for (const auto& [kind, coins, time, answer] :
       {std::tuple("COMMON GEM", "From 150M coins", "60 MINUTES", "btn_accpet"),
        {"RARE GEM", "From 210M coins", "3 HOURS", "btn_accpet"},
        {"EPIC GEM", "From 300M coins", "8 HOURS", "btn_pass"},
        {"LEGENDRARY GEM", "From 480M coins", "12 HOURS", "btn_pass"}}) {
    game.Tap("ButtonSpin");
    game.Until("UIWishGemGet");
    game.Settle();
    EXPECT_EQ(game.Text("gemType"), kind);
    EXPECT_EQ(game.Sees("UIWishGemGet/auto"), pictures.empty()) << "only the first gem starts to open by itself";
    pictures.insert(Shown::Picture(game.Find("UIWishGemGet"), "gem"));
    EXPECT_EQ(game.Text("tv_coin"), coins);
    EXPECT_EQ(game.Text("UIWishGemGet/tip"), std::string("OPEN IN ") + time + ". YOU CAN CHOOSE TO");
    game.Tap(answer);
    game.Gone("UIWishGemGet");
    game.Wait(5);
  }
  EXPECT_EQ(pictures.size(), 4U);
  EXPECT_EQ(Held().size(), 2U);
}

// The player has a common and a rare gem. Only one gem opens at a time, and the common one takes an hour.
struct TwoGems : Gems {
  TwoGems() {
    Enter("gem 1\ngem 2\n");
    TakeGems(2);
  }
  void OpenThePage() {
    game.Tap("UIThemeWishTool/BtnInfo");
    game.Until("UIWishGem");
    game.Wait(1);
  }
  std::string Picture(const std::string& image) const { return game.Find(image).Get<Image>()->sprite->name; }
};

TEST_F(TwoGems, TheStripBesideTheReelsTellsTimesAndPricesInTurn) {
  const auto look = [this](int place) {
    const Node& item = game.Find("UIThemeWishTool/item" + std::to_string(place));
    return Shown::Marks(item, {"gem", "nEmpty"}) + Shown::Words(item, "lTime") + Shown::Words(item, "nPrice");
  };
  std::set<std::string> seen[4];
  for (int looks = 0; looks < 2; ++looks, game.Wait(3))
    for (int place = 0; place < 4; ++place) seen[place].insert(look(place));
  EXPECT_THAT(seen[0], testing::ElementsAre(testing::StartsWith("gem 00:59:"), "gem 10"));
  EXPECT_THAT(seen[1], testing::ElementsAre("gem 3 HOURS", "gem 30"));
  for (const int place : {2, 3}) EXPECT_THAT(seen[place], testing::ElementsAre("nEmpty "));
  MakeGemsReady();
  EXPECT_TRUE(game.Sees("UIThemeWishTool/Entry/ready"));
  EXPECT_EQ(look(0), "gem COLLECT");
  EXPECT_EQ(look(1), "gem START");
  EXPECT_EQ(Picture("UIThemeWishTool/Entry/gem"), Picture("UIThemeWishTool/item1/gem")) << "the tab shows the best gem";
  SpinOnce();
  EXPECT_FALSE(game.Sees("UIThemeWishTool/item0")) << "a spin closes the strip";
}

TEST_F(TwoGems, ThePageTellsWhatTheyAreWorthAndCost) {
  OpenThePage();
  EXPECT_THAT(WordsIn(game, "place0"), testing::MatchesRegex("COMMON, From 150M, 00:59:.., 10"));
  EXPECT_EQ(WordsIn(game, "place1"), "RARE, From 210M, 3 HOURS, 30");
  for (const char* const place : {"place2", "place3"}) EXPECT_TRUE(game.Sees(std::string(place) + "/none"));
  EXPECT_NE(Picture("place0/gem/Image"), Picture("place1/gem/Image"));
  Changes all(game, "UIWishGem");
  MakeGemsReady();
  EXPECT_EQ(all.ReadNew(),
            "place0/gem/Button/open: gone\n"
            "place1/gem/state: gone\n"
            "place1/gem/Button/open: gone\n"
            "glow: there\n"
            "place0/gem/state:  -> READY!\n"
            "place0/gem/Button/tv_collect: there, COLLECT\n"
            "place1/gem/Button/tv_collect: there, START\n");
}

TEST_F(TwoGems, OpeningAGemAtOnceHasAPrice) {
  OpenThePage();
  game.Tap("place0/gem/Button");
  game.Until("UIWishGemUnlock");
  game.Settle();
  EXPECT_THAT(game.Text("UIWishGemUnlock/lHow"), testing::StartsWith("The price falls"));
  EXPECT_THAT(game.Text("UIWishGemUnlock/timeLabel"), testing::StartsWith("00:59:"));
  EXPECT_EQ(Picture("UIWishGemUnlock/gem"), Picture("place0/gem/Image"));
  game.Tap("UIWishGemUnlock/btn_close");
  game.Gone("UIWishGemUnlock");
  game.Tap("place1/gem/Button");
  game.Until("UIWishGemUnlock");
  game.Settle();
  for (const auto& [part, text] :
       {std::pair("tv_diamon", "30"), {"DiomondValue", "100"}, {"lHow", "Another gem is opening now."}})
    EXPECT_EQ(game.Text(std::string("UIWishGemUnlock/") + part), text);
  EXPECT_FALSE(game.Sees("UIWishGemUnlock/timeLabel"));
  EXPECT_EQ(Picture("UIWishGemUnlock/gem"), Picture("place1/gem/Image"));
}

TEST_F(TwoGems, TheSecondGemStartsToOpenAfterTheFirstAndTakesItsPlace) {
  OpenThePage();
  MakeGemsReady();
  const std::string common = Picture("place0/gem/Image"), rare = Picture("place1/gem/Image");
  game.Tap("place1/gem/Button");
  game.Wait(1);
  EXPECT_THAT(WordsIn(game, "place1"), testing::HasSubstr("02:59:5"));
  game.Tap("place0/gem/Button");
  game.Until("UIWishGemGetAward");
  game.Settle();
  EXPECT_EQ(Picture("UIWishGemGetAward/gem"), common);
  CollectGem();
  game.Wait(1);
  EXPECT_EQ(Picture("place0/gem/Image"), rare);
  EXPECT_TRUE(game.Sees("place1/none"));
}

TEST_F(Gems, AGemLeftBehindIsOfferedAtTheNextMachine) {
  Enter("gem 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIWishGemGet");
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1009/BtnEntry");
  game.Gone("UILoadingTable");
  game.Wait(2);
  game.Tap("GameEntry_1009/BtnEntry");
  game.Until("UIWishGemGet", 60);
}

}  // namespace
