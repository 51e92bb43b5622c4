// Tests that the panels of both hunts show what the server has sent.

#include "api/account.h"
#include "api/hunts.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/theme_tools.h"
#include "base/texts.h"
#include "changes.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/panel_ids.h"
#include "hunts_fixture.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "ranking_rows.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

struct HuntPanels : Hunts {
  static const PlatEvent::HuntCfg& Config() {
    return *GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::HuntCfg>();
  }
  static const PlatEvent::TreaSureHuntInfo& Progress() {
    return *GameApp::Interface().GetModel<IWorldHuntModel>()->TreaHuntInfo();
  }
  static const PlatEvent::RisingFortuneInfo& Fortune() {
    return *GameApp::Interface().GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo();
  }
  void Open(int panel, const char* name) {
    LayerManager::OpenPanel(panel);
    game.Until(name);
    game.Wait(1);
  }
  bool CanPress(const char* button) { return game.Find(button).Get<Button>()->Usable(); }
  // The golden slot is a small slot machine, also called extra bet. Plays it, and collects the prize.
  void WinInTheGoldenSlot() {
    TakePart("ToolThreeDExtraBet");
    game.Tap("ButtonSpin");
    game.Until("UIThreeDExtraBetNormalPop", 40);
    game.Wait(3);
    game.Tap("collect");
    game.Gone("UIThreeDExtraBetSlot");
    game.Wait(1);
  }

  void ExpectBook(std::size_t page) {
    const auto& rules = *Config().treaCfg->codex.at(page);
    const auto& book = *Progress().codexInfo.at(page);
    const auto cards = Shown::Rows(game.Find("UIWorldHuntMain/nPage"));
    ASSERT_EQ(cards.size(), rules.cards.size());
    constexpr const char* kPictures[] = {"ch_", "aiji_", "xila_", "maya_"};
    for (std::size_t i = 0; i < cards.size(); ++i) {
      const bool isHeld = std::ranges::count(book.cardIDs, *rules.cards[i]->cardID) > 0;
      EXPECT_EQ(cards[i]->FindDeep("spIcon")->Get<Image>()->color.a == 1, isHeld) << i;
      EXPECT_EQ(Shown::Rows(*cards[i]->FindDeep("nStar")).size(), *rules.cards[i]->star) << i;
      EXPECT_EQ(Shown::Picture(*cards[i], "spIcon"),
                SpriteAtlasManager::Instance()
                    .GetSprite("UIWorldHuntCollect", kPictures[page] + std::to_string(i + 1))
                    ->name);
    }
    EXPECT_EQ(game.Text("lBaseTimes"), std::to_string(rules.freeSpin + book.extraSpin));
    EXPECT_EQ(game.Text("lDoubles"), FormatText("{0}/{1}", *book.process, *rules.process));
    EXPECT_FLOAT_EQ(game.Find("SliderExtraPro").Get<Image>()->fillAmount, float(book.process) / float(rules.process));
    EXPECT_EQ(game.Text("lExtraTimes"), FormatText("FREE SPIN+{0}", *rules.extraSpin));
  }
};

TEST_F(HuntPanels, EachBookShowsItsCardsAndWhatTheyBring) {
  Enter(10, "full book 1\nhunt points 1230\n");
  TakePart("ToolWorldHunt");
  Spin();
  // The book's state after twelve duplicate cards. Every five duplicates bring two more free spins.
  Progress().codexInfo[3]->process = 2, Progress().codexInfo[3]->extraSpin = 4;
  Open(LayerID::UIWorldHuntMain, "UIWorldHuntMain");
  EXPECT_EQ(game.Text("UIWorldHuntMain/lTotalPoint"), "1,230");
  EXPECT_TRUE(CanPress("BtnPoint"));
  EXPECT_TRUE(game.Sees("UIWorldHuntMain/nFinger")) << "there are enough points for cards";
  EXPECT_EQ(game.Text("UIWorldHuntMain/lBet"), "FEATURE BET: 60M");
  std::set<std::string> names;
  for (std::size_t page = 0; page < 4; ++page) {
    if (page > 0) game.Tap("BtnRight");
    ExpectBook(page);
    names.insert(game.Text("UIWorldHuntMain/lBook"));
    EXPECT_EQ(game.Sees("BtnLeft"), page > 0);
    EXPECT_EQ(game.Sees("BtnRight"), page < 3);
    for (std::size_t book = 0; book < 4; ++book) {
      const Node& button = game.Find("UIWorldHuntMain/Page" + std::to_string(book));
      EXPECT_EQ(Shown::Is(button, "chosen"), book == page);
      EXPECT_EQ(Shown::Words(button, "lNum"), book == 1 ? "7/8" : "0/8");
    }
  }
  EXPECT_EQ(names.size(), 4U);
  game.Tap("Page1");
  ExpectBook(1);
  game.Tap("BtnLeft");
  ExpectBook(0);
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIWorldHuntMain/nFinger"));
}

TEST_F(HuntPanels, NewCardsAppearInTheirBooks) {
  Enter(10, "hunt points 3770\n");
  TakePart("ToolWorldHunt");
  Spin();
  game.Tap("WorldHuntTips/BtnEnter");
  game.Until("UIWorldHuntOpen");
  game.Wait(0.5);
  msg::Sub<PlatEvent::Rsp_OpenHuntTreasure> won;
  GameApp::Interface().RegisterEvent<RspOpenHuntTreasureEvent>(
      game.Find("UIWorldHuntOpen"), [&won](const RspOpenHuntTreasureEvent& event) { won = event.msg; });
  std::optional<Vec3> place;  // position of the first card
  for (int turn = 1; turn <= 4; ++turn) {
    constexpr int kOffer = 3;  // the turn in which an extra card is offered
    const std::int64_t diamonds = GameApp::Interface().GetModel<IUserModel>()->Diamond();
    won = {};
    EXPECT_EQ(game.Text("UIWorldHuntOpen/lTotalPoint"),
              (std::vector<std::string>{"3,770", "2,840", "1,910", "980"})[std::size_t(turn - 1)]);
    game.Tap("BtnExchange");
    if (turn == kOffer) {
      game.Until("UIWorldHuntLuckyTip");
      game.Wait(0.5);
      EXPECT_EQ(game.Text("UIWorldHuntLuckyTip/lPoint"), "5");
      EXPECT_EQ(game.Text("UIWorldHuntLuckyTip/lDiamond"), std::to_string(diamonds));
      game.Tap("UIWorldHuntLuckyTip/BtnOk");
    }
    const int count = turn == kOffer ? 8 : 7;
    game.Until("jiangli" + std::to_string(count));
    game.Wait(0.4);
    EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Diamond(), turn == kOffer ? diamonds - 5 : diamonds);
    const Vec3 now = game.Find("jiangli1").LocalPosition();
    if (!place) place = now;
    EXPECT_EQ(now.x, place->x);
    EXPECT_EQ(now.y, place->y) << "the last turn's cards have flown away";
    std::size_t shown = 0, fresh = 0, stars = 0, promised = 0;
    for (int card = 1; card <= 8; ++card)
      if (const std::string name = "jiangli" + std::to_string(card); game.Sees(name)) {
        ++shown, fresh += Shown::Is(game.Find(name), "nNew");
        stars += Shown::Rows(*game.Find(name).FindDeep("nStar")).size();
      }
    for (const auto* const cards : {&won->cards, &won->repeatCards})
      for (const int id : *cards)
        for (const auto& book : Config().treaCfg->codex)
          for (const auto& card : book->cards)
            if (card->cardID == id) promised += std::size_t(*card->star);
    EXPECT_EQ(stars, promised);
    EXPECT_EQ(shown, count);
    EXPECT_GE(fresh, won->cards.size());
    game.Until([this] { return CanPress("BtnExchange") || Progress().treaPoint < 930; });
    game.Wait(5);
    for (std::size_t book = 0; book < 4; ++book) {
      const Node& row = game.Find("UIWorldHuntOpen/k" + std::to_string(book + 1));
      EXPECT_EQ(Shown::Words(row, "lNum"), FormatText("{0}/8", Progress().codexInfo[book]->cardIDs.size()));
      EXPECT_EQ(Shown::Words(row, "lDup"), FormatText("{0}/5", *Progress().codexInfo[book]->process));
    }
  }
  EXPECT_FALSE(CanPress("BtnExchange")) << "50 points are too few";
}

TEST_F(HuntPanels, TheGoldenSlotShowsItsPrizesAndItsCost) {
  Enter(10, "hunt points 130\nboss 4\n");
  WinInTheGoldenSlot();
  Open(LayerID::UIThreeDExtraBetSlot, "UIThreeDExtraBetSlot");
  for (std::size_t line = 0; line < Fortune().lineCoin.size(); ++line) {
    const Node& row = game.Find("line_" + std::to_string(line));
    EXPECT_EQ(Shown::Words(row, "mult"), ::Coins::TransGoldValue(Fortune().lineCoin[line], 3));
    EXPECT_EQ(row.Get<CanvasGroup>()->alpha < 1, line == 1) << "the first spin has used up its symbol: " << line;
  }
  EXPECT_EQ(game.Text("progressBg/num"), "30/100 points");
  game.Tap("btn_rule");
  game.Until("ruleNode");
  game.Wait(0.5);
  game.Tap("btn_closeRule");
  game.Gone("ruleNode");
  EXPECT_FALSE(game.Sees("NotOpen"));
  game.Tap("UIThreeDExtraBetSlot/btn_close");
  game.Gone("UIThreeDExtraBetSlot");

  Unfold("ToolThreeDExtraBet");
  game.Tap("ToolThreeDExtraBet/BtnOff");
  for (const auto& [world, total] : {std::pair("", "75,000K"), {"3,000K", "78,000K"}}) {
    const bool isInBoth = *world;
    if (isInBoth) TakePart("ToolWorldHunt");
    game.Wait(1);
    Open(LayerID::UIThreeDExtraBetSlot, "UIThreeDExtraBetSlot");
    EXPECT_FALSE(game.Sees("btn_spin"));
    EXPECT_EQ(game.Text("UIThreeDExtraBetSlot/lBase"), "60,000K");
    EXPECT_EQ(game.Text("UIThreeDExtraBetSlot/lExtra"), "15,000K");
    EXPECT_EQ(game.Text("UIThreeDExtraBetSlot/lTotal"), total);
    EXPECT_EQ(game.Sees("UIThreeDExtraBetSlot/Other"), isInBoth);
    if (isInBoth) EXPECT_EQ(game.Text("UIThreeDExtraBetSlot/lOther"), world);
    if (isInBoth) break;
    game.Tap("UIThreeDExtraBetSlot/btn_close");
    game.Tap("UIThreeDExtraBetThemeTip/BtnCancel");
    game.Gone("UIThreeDExtraBetThemeTip");
  }
  game.Tap("btn_open");
  game.Gone("UIThreeDExtraBetSlot");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIThreeDExtraBetThemeTip")) << "the player takes part";
}

// The buttons beside the reels show the points. After a change of the bet, a tip shows the bet's level.
TEST_F(HuntPanels, TheButtonsInAMachineShowPointsAndBets) {
  Enter(10);
  TakePart("ToolWorldHunt");
  TakePart("ToolThreeDExtraBet");
  game.Tap("ButtonSpin");
  game.Until("UIThemeThreeDExBetFly");
  game.Wait(0.3);
  // For each hunt: the sum of its flying labels, such as "+3". The key is the labels' name.
  std::map<std::string, int> flying;
  const Rect reels = GameApp::Interface().GetSystem<IThemeToolSystem>()->GetRankFlyArea()->WorldRect();
  for (const Node* const label : Shown::Rows(*GameApp::Interface().GetSystem<IThemeToolSystem>()->NodeTip()))
    if (const auto* const text = label->GetBelow<Text>(); text && text->GetText().starts_with('+')) {
      flying[label->name] += std::stoi(text->GetText());
      EXPECT_TRUE(reels.Contains(label->Position()));
    }
  EXPECT_EQ(flying, (std::map<std::string, int>{{"UIThemeThreeDExBetFly", Fortune().pt},
                                                {"UIThemeWorldHuntFly", Progress().treaPoint}}));
  game.Wait(6);
  sounds.Expect({"worldhunt_collection", "worldhunt_hit", "extra3D_collect", "extra3D_fly", "extra3D_hit"});
  OpenTools(game);
  game.Wait(0.5);
  const auto points = [](int all) { return "<color=#FFEA00>" + std::to_string(all) + "/</color>100"; };
  EXPECT_GT(Progress().treaPoint, 0);
  EXPECT_EQ(game.Text("ToolWorldHunt/Points"), std::to_string(*Progress().treaPoint));
  EXPECT_EQ(game.Text("ToolThreeDExtraBet/Points"), points(Fortune().pt));
  const auto& steps = Config().treaCfg->showGear;
  for (int press = 0; press < 4; ++press) {
    const int place = GameApp::Interface().GetSystem<IBetSystem>()->GetBetIndex();
    game.Tap("ButtonReduceBet");
    game.Wait(0.3);
    const int now = GameApp::Interface().GetSystem<IBetSystem>()->GetBetIndex();
    EXPECT_NE(now, place);
    const auto all = double(GameApp::Interface().GetSystem<IBetSystem>()->BetList().size());
    const auto passed = double(std::ranges::count_if(steps, [now](int from) { return from <= now; }));
    const Node& world = game.Find("ToolBetChangeTip");
    EXPECT_NEAR(world.FindDeep("betLv")->Get<Image>()->fillAmount, (now + 1) / all, 0.01);
    EXPECT_NEAR(world.FindDeep("systemLv")->Get<Image>()->fillAmount, std::min(1.0, (passed + 1) / 3), 0.01);
  }
}

TEST_F(HuntPanels, TheInvitationLeadsToAMachine) {
  Player::newcomer.level = 10;
  LogIn();
  game.Until("GameEntry_1000", 60);
  game.Wait(3);
  LayerManager::CloseAllPanel(UILevel::System);
  game.Wait(0.5);
  Changes slot(game, "UIThreeDExtraBetSlot"), offer(game, "UIThreeDExtraBetPop");
  Open(LayerID::UIThreeDExtraBetSlot, "UIThreeDExtraBetSlot");
  EXPECT_THAT(slot.ReadNew(),
              testing::MatchesRegex(
                  "UIThreeDExtraBetSlot: there, GOLDEN SLOT ([1-6] Days? Left|[0-9:]+) ANY 30M x3 60M x3 90M x3 120M "
                  "x3 150M x3 180M x3 240M x3 360M x3 450M x3 540M 0/100 points Each spin .* "
                  "Take part\\? Spins in all machines will cost 25% more and earn points. TAKE PART\n"));
  game.Tap("UIThreeDExtraBetSlot/btn_close");
  game.Gone("UIThreeDExtraBetSlot");
  Open(LayerID::UIThreeDExtraBetPop, "UIThreeDExtraBetPop");
  EXPECT_THAT(
      offer.ReadNew(),
      testing::MatchesRegex("UIThreeDExtraBetPop: there, GOLDEN SLOT ([1-6] Days? Left|[0-9:]+) Play it .* PLAY\n"));
  game.Tap("anniu");
  game.Until("UIThreeDExtraBetThemeTip", 60);
  game.Tap("BtnOk");
  game.Until("ToolThreeDExtraBet/BtnOff");
}

TEST_F(HuntPanels, TheRankingShowsAllPlayersAndTheirPrizes) {
  Enter(10, "boss week 0\nhunt points 100\nboss 4\n");
  Open(LayerID::UIThreeDRank, "UIThreeDRank");
  EXPECT_EQ(Shown::Rows(game.Find("nRank/Rows")).size(), 9) << "players without points aren't listed";
  EXPECT_FALSE(game.Sees("myRankItem"));
  game.Tap("UIThreeDRank/btn_close");
  WinInTheGoldenSlot();
  msg::Sub<PlatEvent::Rsp_GetRankList> list;
  Object owner;
  GameApp::Interface().RegisterEvent<RspGetRankListEvent>(owner, [&list](const RspGetRankListEvent& event) {
    if (event.type == 105) list = event.msg;
  });
  Open(LayerID::UIThreeDRank, "UIThreeDRank");
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType(105), 0);
  game.Wait(1);  // until the list has arrived again
  const std::int64_t own = GameApp::Interface().GetModel<IAccountModel>()->UserID();
  const auto players = Shown::Rows(game.Find("nRank/Rows"));
  ASSERT_EQ(players.size(), list->rankInfoList.size());
  for (std::size_t i = 0; i < players.size(); ++i)
    ExpectPlayer(*players[i], *list->rankInfoList[i], int(i) + 1, list->rankInfoList[i]->userID == own);
  game.Drag("nRank/Rows", {0, 900});
  game.Wait(1);
  EXPECT_FALSE(game.Sees("myRankItem")) << "the list shows the player, in the last row";
  Changes page(game, "UIThreeDRank");
  game.Tap("tabReward");
  game.Wait(0.5);
  EXPECT_EQ(page.ReadNew(),
            "tabRank/show: gone\n"
            "tabReward/hide: gone\n"
            "nRank: gone\n"
            "tabRank/hide: there, RANKING\n"
            "tabReward/show: there, PRIZES\n"
            "nReward: there, 3B 2B 1B 4-10 300M\n"
            "myRankItem: there, 10 Guest 10 points\n");
  const auto prizes = Shown::Rows(game.Find("nReward/Rewards"));
  const auto& awards = Config().risiCfg->awardCfg;
  ASSERT_EQ(prizes.size(), awards.size());
  for (std::size_t i = 0; i < prizes.size(); ++i)
    ExpectPrize(*prizes[i], i == 0 ? 1 : awards[i - 1]->rank + 1, awards[i]->rank,
                ::Coins::TransSymbolValue(awards[i]->goods.front()->num, 3));
  game.Tap("UIThreeDRank/btn_info");
  game.Until("UIThreeDRankInfo");
  for (std::size_t boss = 0; boss < 3; ++boss)
    EXPECT_EQ(game.Text("UIThreeDRankInfo/num" + std::to_string(boss)),
              "+" + std::to_string(Config().risiCfg->bossAdd.at(boss)));
}

}  // namespace
