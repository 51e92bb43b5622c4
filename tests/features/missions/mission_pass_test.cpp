#include <numeric>

#include "api/game_app.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/plat_config.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "features/mail/mail_model.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "rules/bits.h"
#include "spin_once.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

using namespace PlatEvent;

namespace {

template <class T>
Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}

// Tests of the mission pass. Stars needed in all: 10 for level 1, 22 for level 2, 52 for level 4, 1,170 for the last
// level.
struct MissionPassPage : GameFixture {
  static constexpr std::int64_t kPlus = 3 * 150'000;  // plus track: coins for level 1; level 2 pays twice this amount
  static constexpr std::int64_t kFree = 90'000;       // coins on the free track for each of the first nine levels

  void Open(const std::string& events) {
    Player::newcomer.level = 10;
    GameFixture::LogIn(events);
    game.Until("Mission", 60);
    game.Wait(3);
    game.Tap("Mission/BtnItem");
    game.Until("UIMissionFramework");
    game.Wait(1);
    game.Tap("LabelPass");
    game.Until("UIPass");
    game.Wait(1);
  }
  static UserPassInfo& Progress() { return *Model<IMissionModel>()->UserPassInfo(); }

  // Compares the page with the server's data.
  void ExpectPage() {
    constexpr int kTop = 30, kForAChest = 500;
    Database base(Folders::Persistent() + "/players.db");
    const auto rows = base.Run("SELECT bytes FROM notes WHERE name = ?", {"mission pass"});
    const auto pass = msg::Parse<UserPassInfo>(std::get<std::string>(rows.at(0).at(0)));
    const auto starsFor = [](int level) { return level * (9 + level); };
    const int level = pass->lv, stars = pass->exp - starsFor(level);
    const int needed = level < kTop ? starsFor(level + 1) - starsFor(level) : (pass->chestSt + 1) * kForAChest;
    EXPECT_EQ(game.Text("Badge/passNum"), std::to_string(std::min(level + 1, kTop)));
    EXPECT_EQ(game.Text("UIPass/progressNum"), std::to_string(stars) + "/" + std::to_string(needed));
    EXPECT_FLOAT_EQ(game.Find("UIPass/progressMask").Get<Image>()->fillAmount,
                    std::min(1.F, float(stars) / float(needed)));
    int waiting = 0;
    const auto& levels = Model<IPlatConfig>()->PlatCfg()->passInfo->levelCfgs;
    for (int each = 1; each <= kTop; ++each) {
      SCOPED_TRACE(each);
      const Node& row = game.Find("level" + std::to_string(each));
      EXPECT_EQ(row.Find("Level/passNum")->Get<Text>()->GetText(), std::to_string(each));
      EXPECT_EQ(row.Find("isBig")->ActiveSelf(), each % 5 == 0);
      const struct {
        const char* side;
        bool isOwned;
        const std::vector<std::int64_t>& collected;
        const std::vector<msg::Sub<GoodsCfg>>& goods;
      } sides[] = {{"left", pass->plusFlag == 1, pass->plusStatus, levels[std::size_t(each)]->plusCfg},
                   {"right", true, pass->normalStatus, levels[std::size_t(each)]->normalCfg}};
      for (const auto& [name, isOwned, collected, goods] : sides) {
        const Node& side = *row.Find(name);
        const bool isDone = !collected.empty() && HasBit(collected[0], each),
                   isReady = isOwned && each <= level && !isDone;
        EXPECT_EQ(side.Find("Lock")->ActiveSelf(), !isOwned) << name;
        EXPECT_EQ(side.Find("Done")->ActiveSelf(), isDone) << name;
        EXPECT_EQ(side.Find("Ready")->ActiveSelf(), isReady) << name;
        waiting += isReady;
        if (goods[0]->type == 1)
          EXPECT_EQ(side.FindDeep("Info")->Get<Text>()->GetText(), Coins::TransSymbolValue(*goods[0]->num, 3)) << name;
      }
    }
    EXPECT_EQ(game.Sees("UIPass/collectButton"), waiting > 0);
    if (waiting > 0) {
      EXPECT_EQ(game.Text("UIPass/collectButton"), waiting == 1 ? "COLLECT" : "COLLECT ALL");
      game.Expect("LabelPass/RedNum", std::to_string(waiting));
    }
    EXPECT_EQ(game.Sees("UIPass/unlockButton"), pass->plusFlag == 0);
    EXPECT_EQ(game.Sees("UIPass/buyLevelButton"), level < kTop - 1);
    const std::string chest = WordsIn(game, "passFullBox/Words");
    EXPECT_EQ(chest, level < kTop      ? "Reach the top to unlock mission chest!"
                     : stars >= needed ? "Open it!"
                                       : FormatText("Get {0} / {1} Points To Unlock the chest!", stars, needed));
  }
};

TEST_F(MissionPassPage, ItsFreeGiftsAreCollectedOneByOneOrTogether) {
  Open("missions stars 52\n");
  ExpectPage();
  const std::int64_t before = Coins();
  game.Tap("level5/right/award/cell1");  // the player hasn't reached level 5, so a press only shows the gift's name
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIPassTip"), "5 diamond");
  const Rect gift = game.Find("level5/right/award/cell1").WorldRect(), tip = game.Find("UIPassTip").WorldRect();
  EXPECT_GE(tip.y, gift.y + gift.height);
  EXPECT_LT(tip.y, gift.y + 2 * gift.height) << "the tip is just above the gift";
  game.Tap("level4/left/award/cell0");  // this gift needs the plus pass, so a press only shows its name
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIPassTip"), "1.8B coins");
  game.Tap("level4/right/award/cell0");
  game.Until("UIPassCollect");
  game.Wait(1);
  game.Tap("UIPassCollect/unlockButton");
  game.Until("UIPassBuyPlus");
  game.Wait(1);
  game.Tap("UIPassBuyPlus/closeBtn");
  game.Gone("UIPassBuyPlus");
  game.Tap("level4/right/award/cell0");
  game.Until("UIPassCollect");
  game.Wait(1);
  game.Tap("UIPassCollect/collectButton");
  game.Gone("UIPassCollect");
  CollectAward();
  EXPECT_EQ(Coins(), before + kFree);
  ExpectPage();

  game.Tap("UIPass/collectButton");
  game.Until("UIPassCollect");
  game.Wait(1);
  game.Tap("UIPassCollect/collectButton");
  game.Gone("UIPassCollect");
  CollectAward();
  EXPECT_EQ(Coins(), before + 4 * kFree);
  ExpectPage();
}

TEST_F(MissionPassPage, APurchaseAddsTheGiftsOfLevelsAlreadyReached) {
  // The test starts in a season's last week, in which the pass costs less. A week later, the usual price applies.
  Time::SetWallMillis(Time::WallMillis() + kWeekMillis);
  Open("missions stars 22\n");
  game.Tap("UIPass/unlockButton");
  game.Until("UIPassBuyPlus");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIPassBuyPlus/Top"), "PLUS PASS, $9.99");
  EXPECT_EQ(WordsIn(game, "UIPassBuyPlus/Bottom"), "+ 10 LEVELS, $19.99");
  game.Tap("normalBuy");
  CollectAward();
  game.Until([] {  // the purchase also brings a treasure key; closes the page that shows the key
    if (const Ref<UIPanel> key = LayerManager::FindPanel("UITreasureFirstGet")) key->CloseSelf();
    return bool(LayerManager::FindPanel("UIPassBuyPlusCollect"));
  });
  game.Wait(1);
  game.Tap("check");
  game.Gone("UIPassBuyPlusCollect");
  CloseVipNews();
  ExpectPage();

  const std::int64_t before = Coins();
  game.Tap("UIPass/collectButton");
  game.Until("UIPassCollectPlus");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIPassCollectPlus"), "YOUR GIFTS, 90M, 450M, 90M, 900M, COLLECT");
  game.Tap("UIPassCollectPlus/collect");
  game.Gone("UIPassCollectPlus");
  CollectAward();
  EXPECT_EQ(Coins(), before + 2 * kFree + (1 + 2) * kPlus);
  ExpectPage();
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  EXPECT_FALSE(game.Sees("UIPassBuyLevel/unlockButton")) << "the plus pass is already bought";
  game.Wait(1);
  game.Tap("UIPassBuyLevel/closeBtn");
  TriggerEvents("missions stars 60\n");
  game.Until("UIPassLevelUp");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIPassLevelUp"), "PASS LEVEL UP, 5, You have reached a new level!, GREAT");
}

TEST_F(MissionPassPage, ANewPassLevelIsShownAfterANewVipTier) {
  Player::newcomer.level = 10;
  EnterAMachine("");
  TriggerEvents("missions stars 80\nvip 4 9000\n");
  SpinOnce(game, 0);
  game.Until("UIVipLvUp");
  game.Wait(1);
  game.Tap("UIVipLvUp/Button");
  game.Until("UINewVipInfo");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIPassLevelUp"));
  game.Tap("UINewVipInfo/BtnClose");
  game.Until("UIPassLevelUp");
}

// A player logs out before a new level of the pass is celebrated. The next player must not see the celebration.
TEST_F(MissionPassPage, ANewPassLevelIsNotAnnouncedToTheNextPlayer) {
  Player::newcomer.level = 10;
  GameFixture::LogIn();
  game.Until("Mission", 60);
  game.Wait(3);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet);
  game.Until("UISet");
  TriggerEvents("missions stars 300\n");
  game.Wait(2);
  SetGuest("777");
  LogOut();
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("Mission", 60);
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIPassLevelUp"));
}

TEST_F(MissionPassPage, LevelsCostDiamondsOnceAndKeepTheStarsOnTheWay) {
  Player::newcomer.diamonds = 300;
  Open("missions stars 15\n");
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIPassBuyLevel/unlockButton"));
  EXPECT_EQ(WordsIn(game, "buyGroup0"), "REACH LEVEL 4, 4B, +30Mins, 270M, 80");
  EXPECT_EQ(WordsIn(game, "buyGroup1"), "REACH LEVEL 6, 9B, 15, 450M, 5, 125");
  EXPECT_EQ(WordsIn(game, "buyGroup2"), "REACH LEVEL 11, 29.2B, 45, 930M, 15, 230");
  game.Tap("UIPassBuyLevel/unlockButton");
  game.Until("UIPassBuyPlus");
  game.Gone("UIPassBuyLevel");
  game.Wait(1);
  game.Tap("UIPassBuyPlus/closeBtn");
  game.Gone("UIPassBuyPlus");
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  game.Wait(1);
  game.Tap("buyGroup1/buyLevel");
  game.Gone("UIPassBuyLevel");
  game.Wait(3);
  EXPECT_EQ(Progress().lv, 6);
  EXPECT_EQ(Progress().exp, 90 + 5);
  EXPECT_EQ(Model<IUserModel>()->Diamond(), 300 - 125);
  ExpectPage();
}

TEST_F(MissionPassPage, TooFewDiamondsLeadToTheStore) {
  Player::newcomer.diamonds = 100;
  Open("missions stars 15\n");
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  game.Wait(1);
  game.Tap("buyGroup1/buyLevel");
  game.Until("UILobbyShop");
}

// The player buys the next level for diamonds. The stars beyond the current level are kept.
TEST_F(MissionPassPage, TheNextLevelIsForSaleBesideTheCurrentOne) {
  Open("missions stars 15\n");
  const std::int64_t diamonds = ServerValue("diamonds");
  Changes all(game, "UIMissionFramework");
  game.Tap("UIPassUnlockTip/diamond");
  game.Until("UIPassBuyLevelOne");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIPassBuyLevelOne"), "NEXT LEVEL, LEVEL: 2, 30");
  game.Tap("UIPassBuyLevelOne/button");
  game.Gone("UIPassBuyLevelOne");
  game.Wait(3);
  EXPECT_EQ(all.ReadNew(),
            "level1: gone\n"
            "Badge/passNum: 2 -> 3\n"
            "Bar/progressMask: 42% -> 36%\n"
            "progressNum: 5/12 -> 5/14\n"
            "level2/right/Ready: there\n"
            "level2/tipNode/UIPassUnlockTip: there, +1\n"
            "level3/Line/progressMask: there\n"
            "level6: there, 2.7B +30Mins 90M 6\n"
            "collectButton/Text: COLLECT -> COLLECT ALL\n"
            "RedNum/Text: 1 -> 2\n");
  EXPECT_EQ(ServerValue("diamonds"), diamonds - 30);
  game.Tap("tipButton");
  game.Wait(1);
  EXPECT_THAT(all.ReadNew(), testing::MatchesRegex("mask: there\ntipDialog: there, Missions earn stars.*"));
  game.TapAt({20, 20});  // a press outside of the tip closes it
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(), "mask: gone\ntipDialog: gone\n");
}

// Until the reply, the page offers the same level again.
TEST_F(MissionPassPage, ALevelIsBoughtOnceEvenIfTheReplyIsLate) {
  InjectNetworkFaults();
  Open("missions stars 15\n");
  const std::int64_t diamonds = ServerValue("diamonds");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (int i = 0; i < 2; ++i) {
    game.Tap("UIPassUnlockTip/diamond");
    game.Until("UIPassBuyLevelOne");
    game.Tap("UIPassBuyLevelOne/button");
    game.Gone("UIPassBuyLevelOne");
  }
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  game.Tap("buyGroup0/buyLevel");
  game.Gone("UIPassBuyLevel");
  game.Wait(3);
  EXPECT_EQ(Progress().lv, 2);
  EXPECT_EQ(ServerValue("diamonds"), diamonds - 30);
}

// The player closes the gifts before the reply, and opens them again. They would be refused now.
TEST_F(MissionPassPage, GiftsAreNotOfferedOnceTheLateReplyHasPaidThem) {
  InjectNetworkFaults();
  Open("missions stars 52\n");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("UIPass/collectButton");
  game.Tap("UIPassCollect/collectButton");
  game.Tap("UIPassCollect/CloseBtn");
  game.Gone("UIPassCollect");
  game.Tap("UIPass/collectButton");
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("UIPassCollect"));
}

// The player has 200 stars. The tenth level needs 190.
TEST_F(MissionPassPage, OpensAtTheCurrentLevelAndShowsTheNextLargeGift) {
  Open("missions stars 200\n");
  const auto isSeen = [this](int level) {
    const Node& row = game.Find("level" + std::to_string(level));
    return row.GetAbove<ScrollView>()->node->WorldRect().Contains(row.WorldRect().Center());
  };
  EXPECT_FALSE(isSeen(9));
  EXPECT_TRUE(isSeen(10));
  EXPECT_EQ(WordsIn(game, "PreBig"), "COMING UP, 6.7B, 45, +30Mins, 150M, 15, 15");
  game.DragAt(Input::WorldToScreen(game.Find("level12").WorldRect().Center()), {0, 400});
  game.Wait(2);
  int last = 30;
  while (!isSeen(last)) --last;
  EXPECT_GT(last, 15);
  EXPECT_THAT(WordsIn(game, "PreBig"), testing::EndsWith(", " + std::to_string((last / 5 + 1) * 5)));
}

TEST_F(MissionPassPage, SellsNoMoreLevelsThanThereAre) {
  Open("missions stars 860\n");
  game.Tap("UIPass/unlockButton");
  game.Until("UIPassBuyPlus");
  EXPECT_EQ(Progress().lv, 25);
  EXPECT_EQ(WordsIn(game, "UIPassBuyPlus/Top"), "PLUS PASS, $9.99, $4.99");
  EXPECT_EQ(WordsIn(game, "UIPassBuyPlus/Bottom"), "+ 5 LEVELS, $19.99, $9.99");
  EXPECT_TRUE(game.Sees("UIPass/buyLevelButton"));
  TriggerEvents("missions stars 400\n");
  game.Until([] { return Progress().lv == 30; });
  EXPECT_FALSE(game.Sees("addBuy"));
  EXPECT_TRUE(game.Sees("normalBuy"));
  EXPECT_FALSE(game.Sees("UIPass/buyLevelButton"));
  EXPECT_TRUE(game.Sees("UIPass/buyLevelButtonFull"));
}

TEST_F(MissionPassPage, AfterTheLastLevelThereIsAChest) {
  Open("missions stars 2000\n");
  const std::int64_t before = Coins();
  const std::int64_t diamonds = ServerValue("diamonds");
  EXPECT_EQ(Progress().lv, 30);
  EXPECT_EQ(game.Text("LabelPass/RedNum"), "31") << "the chest counts like the levels";
  game.Tap("passFullBox/box");
  CollectAward();
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 1'000'000);
  EXPECT_EQ(ServerValue("diamonds"), diamonds + 50);
  EXPECT_EQ(Progress().chestSt, 1);
  ExpectPage();
}

TEST_F(MissionPassPage, UnclaimedGiftsComeByMailAtTheSeasonsEnd) {
  constexpr std::int64_t kUser = 123'456;
  Database base(Folders::Persistent() + "/players.db");
  const auto keep = [&](const std::string& name, const std::string& note) {
    base.Run("REPLACE INTO notes VALUES (?, ?, ?)", {kUser, name, note});
  };
  keep("mission pass", msg::Serialize(UserPassInfo{.lv = 3, .exp = 36, .plusFlag = 0}));
  keep("mission pass season", "1700000000");
  Open("");
  EXPECT_EQ(Progress().lv, 0);
  EXPECT_EQ(Coins(), Player::newcomer.coins);
  const auto* const mail = Model<MailModel>()->Mails.Find(2);  // mail 2; the first mail welcomes the player
  ASSERT_TRUE(mail);
  EXPECT_EQ(*(*mail)->title, "Mission pass");
  EXPECT_EQ((*mail)->packages.at(0)->num, 3 * kFree);
}

TEST_F(MissionPassPage, ListsUnclaimedGifts) {
  Open("missions stars 52\n");
  const auto goods = [](int kind, int num) { return GoodsCfg{.type = kind, .num = num}; };
  auto& levels = Model<IPlatConfig>()->PlatCfg()->passInfo->levelCfgs;
  levels[1]->normalCfg = {goods(1, 10), goods(2, 3)};
  levels[2]->normalCfg = {goods(1, 20)};
  levels[3]->normalCfg = {goods(1, 40)};
  levels[3]->normalGoods = {Pro_GoodsInfo{.id = 100001, .type = 1, .num = 2}, Pro_GoodsInfo{.id = 5, .type = 1}};
  levels[3]->plusCfg = {goods(1, 80)};
  levels[4]->normalCfg.clear();
  levels[4]->normalGoods = {Pro_GoodsInfo{.id = 100001, .type = 1, .num = 5}, Pro_GoodsInfo{.type = 2, .num = 60}};
  GameApp::Interface().GetSystem<IMissionSystem>()->ReadOlderGoods(*Model<IPlatConfig>()->PlatCfg()->passInfo);
  Progress().normalStatus = {1 << 2};
  const struct {
    int from, to;
    bool free, plus, sum;
    std::vector<std::pair<int, int>> found;
  } cases[] = {
      {1, 3, true, false, false, {{1, 10}, {2, 3}, {100001, 2}, {1, 40}}},
      {1, 3, true, false, true, {{1, 50}, {2, 3}, {100001, 2}}},
      {3, 3, true, true, true, {{1, 120}, {100001, 2}}},
      {2, 2, true, false, false, {}},
      {4, 4, true, false, false, {{100001, 5}, {1, 60}}},
      {31, 99, true, true, false, {}},
  };
  for (const auto& c : cases) {
    std::vector<std::pair<int, int>> found;
    for (const auto& thing : GameApp::Interface().GetSystem<IMissionSystem>()->GetSomePassLevelReward(
             c.from, c.to, c.free, c.plus, c.sum, 1, 0))
      found.emplace_back(*thing->type, int(*thing->num));
    EXPECT_EQ(found, c.found) << c.from << " to " << c.to;
  }
}

}  // namespace
