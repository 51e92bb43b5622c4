#include <regex>

#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/player_flags.h"
#include "api/purchase_scenes.h"
#include "api/shop.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/marbles/marble_events.h"
#include "features/marbles/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "rules/bits.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Common;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

struct Marbles : GameFixture {
  void LogIn(const std::string& events) {
    Player::newcomer.level = 20;
    if (!isNew) Player::newcomer.clientSt |= 1 << int(ClientStatusType::UIHalloweenMarble);
    GameFixture::LogIn("holiday 1\n" + events);

    game.Until("Mission", 60);
    game.Wait(6);
    if (game.Sees("UIHalloweenMain")) game.Tap("UIHalloweenMain/BtnClose");
    Open();
  }
  void Open() {
    LayerManager::OpenPanel(LayerID::UIHalloweenMarble);
    game.Until("UIHalloweenMarble");
    game.Wait(0.5);
  }
  void Wish(const std::string& events) {
    TriggerEvents(events);
    game.Wait(1.5);
  }
  void TurnWheel() {
    game.Tap("btn_spin");
    game.Wait(7);
    game.Expect("btn_spin/Text", "START");
  }
  void UntilItCanSpin() {
    for (int wait = 0; wait < 30 && game.Text("btn_spin/Text") != "SPIN"; ++wait) game.Wait(0.5);
    game.Expect("btn_spin/Text", "SPIN");
  }
  static auto Config() { return GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::HolidayCfg>(); }
  static auto PlayerData() {
    return GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserHolidayData>();
  }
  static bool IsRed(const Node& text) {
    const Color color = text.Get<Text>()->color;
    return color.r > 2 * color.g;
  }

  static const Sprite* PictureOf(const Node& image) { return image.Get<Image>()->sprite.get(); }

  // Returns the number of open holes. Open holes must show the multiplier `times`, and closed holes 1.
  int OpenHoles(int times) {
    const auto& all = Config()->marbleMulti;
    const std::string place = std::to_string(std::ranges::find(all, times) - all.begin());
    int open = 0;
    for (int hole = 0; hole < 8; ++hole) {
      const std::string name = "award_" + std::to_string(hole), text = Shown::Words(game.Find(name), "Text");
      const bool isOpen = game.Sees(name + "/end");
      EXPECT_EQ(std::stoi(text[0] == 'X' ? text.substr(1) : text), isOpen ? times : 1) << text;
      if (isOpen) EXPECT_EQ(PictureOf(game.Find(name + "/end")), PictureOf(game.Find("item_" + place + "/Picture")));
      open += isOpen;
    }
    return open;
  }
  int GlowingHoles() {
    int glowing = 0;
    for (int hole = 0; hole < 8; ++hole) glowing += game.Sees("award_" + std::to_string(hole) + "/addHoleEffect");
    return glowing;
  }
  void ExpectRewardsAsTold() {
    int reached = 0;
    for (std::size_t i = 0; i < Config()->goldMarbleReward.size(); ++i) {
      const Node& row = game.Find("progressAwards/item_" + std::to_string(i));
      const int goal = Config()->goldMarbleReward[i]->goldNum;
      const bool isTaken = HasBit(PlayerData()->goldStatus, std::int64_t(i) + 1);
      reached += PlayerData()->cumGoldMarble >= goal;
      EXPECT_EQ(Shown::Words(row, "Text"), std::to_string(goal));
      EXPECT_EQ(Shown::Is(row, "done"), isTaken);
      EXPECT_EQ(Shown::Is(row, "getAward"), !isTaken && PlayerData()->cumGoldMarble >= goal) << goal;
      EXPECT_EQ(Shown::Is(row, "canGet"), Shown::Is(row, "getAward"));
    }
    EXPECT_EQ(game.Text("progressAwards/cur"), std::to_string(*PlayerData()->cumGoldMarble));
    const double part = game.Find("filamount").Get<Image>()->fillAmount * double(Config()->goldMarbleReward.size());
    EXPECT_TRUE(part >= reached && part < reached + 1) << part;
  }
  // Checks all offers of the shop. `taken`: number of exchanges that the player has made, by offer.
  void ExpectOffersAsTold(std::map<int, int> taken = {}) {
    const auto& rows = game.Find("EXContent").Children();
    ASSERT_EQ(rows.size(), Config()->exchangeCfg.size());
    for (std::size_t i = 0; i < rows.size(); ++i) {
      const auto& offer = Config()->exchangeCfg[i];
      const bool isLimited = offer->limitNum >= 0;
      EXPECT_EQ(Shown::Words(*rows[i], "price"), std::to_string(*offer->point));
      EXPECT_EQ(IsRed(*rows[i]->FindDeep("price")), Gold() < offer->point) << i;
      EXPECT_EQ(Shown::Is(*rows[i], "countBg"), isLimited);
      const int left = offer->limitNum - taken[int(i)];
      if (isLimited) EXPECT_EQ(Shown::Words(*rows[i], "info"), FormatText("{0}/{1}", left, *offer->limitNum));
      if (isLimited) EXPECT_EQ(IsRed(*rows[i]->FindDeep("info")), left == 0) << i;
      EXPECT_EQ(rows[i]->FindDeep("buy")->Get<Button>()->Usable(), !isLimited || left > 0);
    }
  }
  // Checks that the page offers the store's packs `first` to `first + 2`.
  void ExpectPacksFrom(std::size_t first) {
    const auto packs = GameApp::Interface().GetSystem<IShopSystem>()->GetShopArr(
        [](const PlatEvent::ProductInfo& product) { return product.scene == int(ItemSceneID::HalloweenMarble); });
    for (std::size_t i = 0; i < 3; ++i) {
      const Node& row = game.Find("Pack" + std::to_string(i));
      const auto& pack = packs.at(first + i);
      EXPECT_EQ(Shown::Words(row, "Buy/Text"), "$" + TextOf(*pack->price));
      EXPECT_EQ(Shown::Words(row, "Marbles/Text"), std::to_string(*pack->props.at(2)->num));
      EXPECT_EQ(Shown::Words(row, "Prop1/Text"), std::to_string(*pack->props.at(1)->num));
      EXPECT_EQ(Shown::Words(row, "Prop2/Text"), Coins::TransGoldValue(pack->props.at(0)->num, 3));
    }
  }

  static int Count(int marbles) { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(marbles); }
  static int Gold() { return Count(GoodsID::HalloweenGoldMarble); }
  static int Silver() { return Count(GoodsID::HalloweenSliverMarble); }

  bool isNew = false;
};

TEST_F(Marbles, WinWhatTheServerDecides) {
  const ExpectSounds all{"halloween_spin_hold",        "halloween_wheel",
                         "halloween_wheel_stop",       "halloween_candy",
                         "halloween_ball_spring",      "halloween_ball_hit1",
                         "halloween_ball_hit2",        "halloween_times_change",
                         "halloween_ball_end",         "halloween_ball_reward_hit1",
                         "halloween_ball_reward_hit2", "halloween_candy_fly"};
  LogIn("marbles 50\n");
  // The numbers in `wish`: multiplier, 1 for a win or 0, number of open holes, number of holes that the ball opens.
  const struct {
    const char* wish;
    int times, holes, added, gold;
    bool ends;  // the ball ends in an open hole
  } rounds[] = {{"marble 5 1 3 0\n", 5, 3, 0, 10, true},
                {"marble 10 0 5 2\n", 10, 5, 2, 2, false},
                {"marble 2 1 1 2\n", 2, 1, 2, 4, true}};
  std::string hole;
  GameApp::Interface().RegisterEvent<HalloweenBallTouchEndEvent>(
      game.Find("UIHalloweenMarble"),
      [&](const HalloweenBallTouchEndEvent& event) { hole = "award_" + event.name.substr(event.name.size() - 1); });
  game.Tap("btn_addBet");
  for (const auto& round : rounds) {
    Wish(round.wish);
    const int gold = Gold(), silver = Silver();
    hole.clear();
    Changes all(game, "UIHalloweenMarble");
    TurnWheel();
    EXPECT_EQ(all.ReadNew(), FormatText("winNode/play: there\n"
                                        "winNode/Text: ??? -> {0}\n"
                                        "select: there\n"
                                        "loseNode/play: there\n"
                                        "loseNode/Text: ??? -> 2\n"
                                        "btn_spin/Text: SPIN -> START\n",
                                        2 * round.times));
    for (std::size_t i = 0; i < 4; ++i) {
      const std::string place = std::to_string(i);
      EXPECT_EQ(game.Text("mult_" + place), std::to_string(Config()->marbleMulti.at(i)) + "x");
      EXPECT_EQ(game.Sees("carouselRoot/item_" + place + "/select"), Config()->marbleMulti[i] == round.times);
    }
    EXPECT_EQ(OpenHoles(round.times), round.holes);
    game.Tap("btn_spin");
    for (int wait = 0; wait < 150 && hole.empty(); ++wait) game.Wait(0.1);
    ASSERT_FALSE(hole.empty());
    EXPECT_EQ(game.Text("award/Text"), std::to_string(Silver())) << "the stake is already subtracted";
    EXPECT_EQ(OpenHoles(round.times), round.holes + round.added);
    EXPECT_EQ(GlowingHoles(), round.added) << "the holes that the ball has opened";
    EXPECT_EQ(game.Sees(hole + "/end"), round.ends) << round.wish;
    EXPECT_TRUE(game.Sees(hole + (round.ends ? "/big" : "/small")));
    EXPECT_FALSE(game.Sees(hole + (round.ends ? "/small" : "/big")));
    game.Until("pbFlyItem");
    EXPECT_EQ(game.Text("pbFlyItem"), "+" + std::to_string(round.gold));
    UntilItCanSpin();
    EXPECT_EQ(OpenHoles(round.times), 0);
    EXPECT_EQ(GlowingHoles(), 0);
    EXPECT_EQ(Gold(), gold + round.gold);
    EXPECT_EQ(Silver(), silver - 2);
    // Waits until the effects of the round have disappeared from the board.
    game.Wait(0.6);
    const int won = gold + round.gold;
    const std::string after =
        // Leaves out the sparks' nodes, which show no picture.
        std::regex_replace(all.ReadNew(), std::regex("[^\n]*Effect_[^\n]*\n"), "");
    EXPECT_EQ(after, FormatText("winNode/play: gone\n"
                                "select: gone\n"
                                "loseNode/play: gone\n"
                                "prop/Text: {0} -> {1}\n"
                                "award/Text: {2} -> {3}\n"
                                "filamount: {0}% -> {1}%\n"
                                "cur/Text: {0} -> {1}\n"
                                "winNode/Text: {4} -> ???\n"
                                "loseNode/Text: 2 -> ???\n"
                                "btn_spin/Text: START -> SPIN\n",
                                gold, won, silver, silver - 2, 2 * round.times));
  }
}

TEST_F(Marbles, TheStakeCanBeTypedOrChangedByButtons) {
  LogIn("marbles 20\n");
  EXPECT_EQ(game.Text("UIHalloweenMarble/timeLabel"), "Ends in 13 Days") << "the event lasts fourteen days";
  const auto canPress = [this](const char* button) { return game.Find(button).Get<Button>()->Usable(); };
  const struct {
    const char *typed, *stake;
    bool isLess, isMore, isEnough;
  } rows[] = {{"1", "1", false, true, true},
              {"20", "20", true, true, true},
              {"21", "21", true, true, false},
              {"99", "99", true, false, false}};
  Changes stake(game, "Stake");
  game.Tap("btn_inputTx");
  EXPECT_EQ(stake.ReadNew(),
            "btn_inputTx: gone\n"
            "InputField: there, 1\n"
            "btn_CloseInputTx: there, OK\n");
  game.Tap("btn_CloseInputTx");
  for (const auto& row : rows) {
    game.Tap("btn_inputTx");
    game.Type("UIHalloweenMarble/InputField", row.typed);
    game.Tap("btn_CloseInputTx");
    EXPECT_EQ(game.Text("bet"), row.stake);
    EXPECT_EQ(canPress("btn_subBet"), row.isLess) << row.typed;
    EXPECT_EQ(canPress("btn_addBet"), row.isMore) << row.typed;
    EXPECT_EQ(IsRed(game.Find("award/Text")), !row.isEnough) << row.typed;
  }
  game.Tap("btn_subBet");
  EXPECT_EQ(game.Text("bet"), "98");
}

TEST_F(Marbles, EachButtonLeadsToItsPage) {
  LogIn("");
  const auto leads = [this](const std::string& button, const std::string& page) {
    game.Tap(button);
    game.Until(page);
    game.Wait(1);
    if (page == "UIHalloweenGift") {
      game.Tap("Pack1/Info");
      game.Until("GoodsInfoPopNormal");
      game.Wait(0.5);
      EXPECT_EQ(game.Text("GoodsInfoPopNormal/price"), game.Text("Pack1/Buy"));
      game.Tap("GoodsInfoPopNormal/btn_close");
      game.Gone("GoodsInfoPopNormal");
    }
    game.Tap(page + "/btn_close");
    game.Gone(page);
  };
  leads("UIHalloweenMarble/btn_info", "UIHalloweenMarbleRule");
  leads("UIHalloweenMarble/btn_rank", "UIHalloweenRank");
  leads("btn_shop", "UIHalloweenEXShop");
  leads("btn_pack", "UIHalloweenGift");
}

TEST_F(Marbles, ReentryContinuesTheRound) {
  LogIn("marbles 50\n");
  Wish("marble 5 1 3 0\n");
  TurnWheel();
  const auto comeBack = [this] {
    game.Tap("UIHalloweenMarble/btn_close");
    game.Gone("UIHalloweenMarble");
    Open();
  };
  comeBack();
  game.Expect("btn_spin/Text", "START");
  game.Expect("winNode/Text", "5");
  game.Tap("btn_spin");
  game.Wait(1.5);
  comeBack();
  UntilItCanSpin();
  EXPECT_EQ(Gold(), 5);
  EXPECT_EQ(Silver(), 49);
}

TEST_F(Marbles, WithoutSilverMarblesPacksAreOffered) {
  LogIn("vip 11 9000000\n");  // the highest VIP tier, so that no purchase raises it
  game.Wait(0.5);
  EXPECT_EQ(Silver(), 0) << "only players in the guide start with some";
  TurnWheel();
  game.Tap("btn_spin");
  game.Until("UIHalloweenGift");
  game.Wait(1);
  ExpectPacksFrom(0);
  const std::string marbles = game.Text("Pack1/Marbles/Text");
  game.Tap("Pack1/Buy");
  CollectAward();
  game.Gone("UIHalloweenGift");
  EXPECT_EQ(std::to_string(Silver()), marbles);
  game.Expect("award/Text", marbles);
  LayerManager::OpenPanel(LayerID::UIHalloweenGift);
  game.Until("UIHalloweenGift");
  ExpectPacksFrom(1);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Wait(1);
  game.Tap("Pack1/Info");
  game.Tap("GoodsInfoPopNormal/buy");
  CollectAward();
  game.Gone("UIHalloweenGift");
  game.Expect("award/Text", std::to_string(Silver()));

  constexpr int kCoins = 341;  // a pack of coins, which was ordered before this page opened
  LayerManager::OpenPanel(LayerID::UIHalloweenGift);
  game.Until("UIHalloweenGift");
  game.Wait(1);
  const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
  GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(shop->GetShopInfo(kCoins), "Store", 1);
  CollectAward();
  EXPECT_TRUE(game.Sees("UIHalloweenGift"));
}

TEST_F(Marbles, GoldMarblesAreExchangedAndEarnRewards) {
  LogIn("marbles 50 700\n");
  game.Tap("btn_shop");
  game.Until("UIHalloweenEXShop");
  game.Wait(1);
  ExpectOffersAsTold();
  EXPECT_EQ(game.Text("UIHalloweenEXShop/prop/Text"), std::to_string(Gold()));
  std::map<int, int> taken;
  for (const auto& [offer, price, most] : {std::tuple(0, 10, 70), {1, 30, 20}, {8, 500, 1}}) {
    const int gold = Gold(), count = std::min(2, most);
    game.Find("EXContent").Children()[std::size_t(offer)]->name = "Wanted" + std::to_string(offer);
    game.Tap("Wanted" + std::to_string(offer) + "/buy");
    game.Until("UIHalloweenExchangePop");
    game.Wait(1);
    EXPECT_FALSE(game.Sees("UIHalloweenExchangePop/tip"));
    EXPECT_EQ(game.Text("UIHalloweenExchangePop/count_max"), std::to_string(most));
    EXPECT_FALSE(game.Find("UIHalloweenExchangePop/btn_sub").Get<Button>()->Usable());
    EXPECT_EQ(game.Find("UIHalloweenExchangePop/btn_add").Get<Button>()->Usable(), most > 1);
    EXPECT_EQ(game.Text("UIHalloweenExchangePop/price"), std::to_string(price));
    if (count > 1) game.Tap("UIHalloweenExchangePop/btn_add");
    EXPECT_EQ(game.Text("UIHalloweenExchangePop/count"), std::to_string(count));
    EXPECT_EQ(game.Text("UIHalloweenExchangePop/price"), std::to_string(count * price));
    game.Tap("btn_ex");
    game.Gone("UIHalloweenExchangePop");
    CollectAward();
    game.Wait(1);
    taken[offer] = count;
    EXPECT_EQ(Gold(), gold - count * price);
    game.Expect("UIHalloweenEXShop/prop/Text", std::to_string(Gold()));
    ExpectOffersAsTold(taken);
  }
  Wish("marbles 0 600\n");
  game.Tap("Wanted1/buy");
  game.Until("UIHalloweenExchangePop");
  EXPECT_EQ(game.Text("count_max"), "18") << "two of twenty are taken";
  game.Tap("UIHalloweenExchangePop/btn_close");
  game.Gone("UIHalloweenExchangePop");
  game.Tap("UIHalloweenEXShop/btn_close");
  game.Gone("UIHalloweenEXShop");

  Wish("marble 10 1 3 0\n");
  TurnWheel();
  for (int more = 0; more < 9; ++more) game.Tap("btn_addBet");
  game.Tap("btn_spin");
  UntilItCanSpin();
  ExpectRewardsAsTold();
  const std::int64_t coins = Coins();
  game.Tap("progressAwards/item_0/getAward");
  CollectAward();
  game.Wait(1);
  ExpectRewardsAsTold();
  EXPECT_GT(Coins(), coins);
  EXPECT_TRUE(game.Sees("progressAwards/item_0/done"));
  EXPECT_FALSE(game.Sees("progressAwards/item_0/getAward"));
}

TEST_F(Marbles, ARewardWithALostReplyIsShownAsCollected) {
  InjectNetworkFaults();
  LogIn("marbles 50\n");
  Wish("marble 10 1 3 0\n");
  TurnWheel();
  for (int more = 0; more < 9; ++more) game.Tap("btn_addBet");
  game.Tap("btn_spin");
  UntilItCanSpin();
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("progressAwards/item_0/getAward");
  game.Wait(15);
  EXPECT_TRUE(game.Sees("progressAwards/item_0/done"));
  EXPECT_FALSE(game.Sees("progressAwards/item_0/getAward"));
}

TEST_F(Marbles, TheGuideLeadsToTheFirstShot) {
  isNew = true;
  LogIn("");
  game.Until("UIHalloweenFirstStep");
  game.Wait(1);
  EXPECT_GT(Silver(), 0);
  game.Tap("UIHalloweenFirstStep/btn_spin");
  const auto isToldOf = [this](const std::string& step, const char* part) {
    game.Until(step, 10);
    game.Wait(1);
    const Vec2 lit = game.Find(step + "/Button").WorldRect().Center(), told = game.Find(part).WorldRect().Center();
    return (lit - told).Length() < 1;
  };
  EXPECT_TRUE(isToldOf("UIHalloweenSceondStep", "carouselRoot"));
  game.Tap("UIHalloweenSceondStep/Button");
  EXPECT_TRUE(isToldOf("UIHalloweenThirdStep", "Stake"));
  EXPECT_TRUE(isToldOf("UIHalloweenFourthStep", "UIHalloweenMarble/btn_spin")) << "this step opens by itself";
  game.Gone("UIHalloweenFourthStep", 10);
  game.Expect("btn_spin/Text", "START");
  game.Tap("btn_spin");
  UntilItCanSpin();
  EXPECT_GT(Gold(), 0);
  game.Tap("UIHalloweenMarble/btn_close");
  game.Gone("UIHalloweenMarble");
  Open();
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIHalloweenFirstStep"));
}

}  // namespace
