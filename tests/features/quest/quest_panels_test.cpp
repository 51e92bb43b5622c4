// What the journey's panels show: progress, unclaimed rewards, prices and prizes.

#include "api/account.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/ui/canvas.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_model.h"
#include "features/quest/quest_stamps.h"
#include "journey_fixture.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "ranking_rows.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

const Node& TrackOf(const Node& level, int track) { return *level.Find("track" + std::to_string(track)); }

struct JourneyPanels : IslandJourney {
  void Open(int panel, const char* name) {
    LayerManager::OpenPanel(panel);
    game.Until(name);
    game.Wait(1);
  }
  void Close(const std::string& panel, const char* cross = "CloseBtn") {
    game.Tap(panel + "/" + cross);
    game.Gone(panel);
    game.Wait(0.5);
  }
  bool IsBeside(const char* tip, const char* part) const {
    return std::abs(game.Find(tip).Position().y - game.Find(part).Position().y) < game.Find(part).Size().y;
  }
  void Wish(const std::string& events) {
    TriggerEvents(events);
    game.Wait(1.5);
  }
  void OpenIslandWithChests(int chests) {
    OpenIsland();
    for (int chest = 0; chest < chests; ++chest) CollectAward();
    game.Wait(3);
  }
};

// Three cities are finished, which makes 12 stars. Every fourth star brings a spin of the wheel and a level of the
// pass.
TEST_F(JourneyPanels, TheIslandTheMapAndTheWheelShowTheProgress) {
  LogIn("journey\ncities 3\n");
  // number of unclaimed rewards
  game.Expect("Quest/RedNum", "3");
  OpenIslandWithChests(3);
  std::set<const Sprite*> pictures;
  const std::pair<const char*, const char*> cities[] = {{"Bar FinishExtra Chest/open ", "3/3"},
                                                        {"Bar FinishExtra Chest/open ", "3/3"},
                                                        {"Bar FinishExtra Chest/open ", "6/6"},
                                                        {"Bar finger Chest/closed ", "0/3"},
                                                        {"Lock Chest/closed ", ""},
                                                        {"Lock ", ""}};
  for (int i = 0; const auto& [marks, stars] : cities) {
    const Node& city = game.Find("UIQuestIsland/City" + std::to_string(i++));
    EXPECT_EQ(Shown::Marks(city, {"Lock", "Bar", "FinishExtra", "finger", "Chest/open", "Chest/closed"}), marks) << i;
    EXPECT_EQ(Shown::Words(city, "Bar/Value"), stars) << i;
    pictures.insert(FindElement(city, "Content")->Get<Image>()->sprite.get());
  }
  EXPECT_EQ(pictures.size(), 6U) << "each city has its own machine";
  EXPECT_FALSE(game.Sees("UIQuestIsland/tv_gress"));
  game.Expect("UIQuestIsland/PassTxt", "0/4");
  game.Expect("UIQuestIsland/starRank", "No. 15");  // the player at No. 14 has as many stars, and is listed first
  game.Expect("UIQuestIsland/lProCollect", "0/10");
  EXPECT_TRUE(game.Sees("UIQuestIsland/lock"));
  EXPECT_FALSE(game.Sees("ExtarAward"));
  EXPECT_EQ(game.Text("UIQuestIsland/Pass/RedNum"), "3");  // three gifts of the pass
  EXPECT_EQ(game.Text("UIQuestIsland/Collect/RedNum"), "3");
  const std::string name = game.Text("UIQuestIsland/Title");
  game.Tap("City3/Chest");
  EXPECT_EQ(game.Text("tipGoods0"), Coins::TransSymbolValue(Journey().CurCityInfo().at(3)->goods.front()->num, 3));
  EXPECT_EQ(game.Text("tipGoods1"), "1") << "a travel case";
  EXPECT_TRUE(IsBeside("tipsGoods", "City3"));
  game.Gone("tipsGoods", 7);
  game.Tap("City0/Chest");
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("tipsGoods")) << "this chest is already open";
  const auto arrows = [this] { return Shown::Marks(game.Find("UIQuestIsland/Rank"), {"up", "down"}); };
  EXPECT_EQ(arrows(), "up ") << "the new place hasn't been seen yet";
  game.Tap("UIQuestIsland/Rank");
  game.Until("UIQuestRank");
  game.Wait(0.5);
  Close("UIQuestRank", "btn_close");
  EXPECT_EQ(arrows(), "");

  game.Tap("btn_wheel");
  game.Until("UIQuestWheel");
  game.Wait(1);
  for (int spin = 0; spin < 6; ++spin) {
    const Node& level = game.Find("UIQuestWheel/lv_" + std::to_string(spin));
    EXPECT_EQ(Shown::Words(level, "Text"), std::to_string(4 * (spin + 1)));
    EXPECT_EQ(Shown::Marks(level, {"done", "ready"}), spin < 3 ? "ready " : "") << spin;
    const Node& sector = game.Find("UIQuestWheel/award_" + std::to_string(spin));
    EXPECT_EQ(Shown::Is(sector, "Jackpot"), spin == 0);
    EXPECT_EQ(Shown::Words(sector, "Coins"),
              spin == 0 ? "" : Coins::TransSymbolValue(Journey().OpenIsland()->rouOtherCoin.at(std::size_t(spin)), 3));
  }
  EXPECT_EQ(game.Text("needCollectTv"), "COLLECT 4");
  EXPECT_TRUE(IsHeard("Quest_wheel_bgm"));
  for (const auto& [press, window, cross] :
       {std::tuple("btn_info", "InfoPop", "closeInfo"), {"btn_showSpinTip", "LockPop", "closeLock"}}) {
    game.Tap(std::string("UIQuestWheel/") + press);
    game.Until(window, 0.5);
    game.Wait(0.3);
    game.Tap(cross);
    game.Gone(window);
  }
  Close("UIQuestWheel", "btn_close");
  EXPECT_TRUE(IsHeard("Quest_bgm"));
  Close("UIQuestIsland");
  EXPECT_TRUE(IsHeard("Quest_bgm")) << "the map has the same music";

  EXPECT_EQ(game.Text("UIQuestChapter/StarValue"), "12");
  EXPECT_FALSE(game.Sees("UIQuestChapter/Revert"));
  std::set<std::string> islands;
  for (int i = 1; i <= 4; ++i) {
    const Node& island = game.Find("UIQuestChapter/Island" + std::to_string(i));
    islands.insert(Shown::Picture(island, i == 1 ? "icon" : "lockIcon"));
    EXPECT_EQ(Shown::Marks(island, {"icon", "progress", "lockIcon"}), i == 1 ? "icon progress " : "lockIcon ");
    EXPECT_EQ(Shown::Words(island, "progress/Value"), i == 1 ? "12/24" : "");
  }
  EXPECT_EQ(islands.size(), 4U) << "each looks different";
  EXPECT_EQ(game.Text("Island1/Tilte"), name);
  game.Tap("Island2/lockIcon");
  EXPECT_TRUE(game.Text("starCount").starts_with("To open it, win 12 stars"));
  EXPECT_TRUE(IsBeside("NextIslandTip", "Island2"));
  game.Wait(6);
  game.Tap("nextTipBtn");
  game.Gone("NextIslandTip");
  game.Tap("MapBtn");
  game.Until("UIQuestMap");
  game.Wait(1);
  std::set<std::string> names;
  for (const Node* const row : Shown::Rows(game.Find("UIQuestMap/Rows"))) {
    EXPECT_EQ(Shown::Marks(*row, {"Bar", "lock"}), names.empty() ? "Bar " : "lock ");
    names.insert(Shown::Words(*row, "title"));
  }
  EXPECT_EQ(names.size(), 4U);
  game.Tap("UIQuestMap/ChapterItem");
  game.Gone("UIQuestMap");
  game.Until("UIQuestIsland", 30);
}

TEST_F(JourneyPanels, ThePassShowsItsGiftsAndTicketsReduceItsPrice) {
  LogIn("journey\ncities 3\n");
  OpenIslandWithChests(3);
  game.Tap("UIQuestIsland/Pass");
  game.Until("UIQuestPassInfo");
  game.Wait(1);
  const auto expectLevels = [this](const char* free, const char* others) {
    for (int level = 1; level <= 20; ++level) {
      const Node& row = game.Find("UIQuestPassInfo/level" + std::to_string(level));
      EXPECT_EQ(Shown::Words(row, "Level/Number"), std::to_string(level));
      const bool isReached = level <= 3;
      EXPECT_EQ(Shown::Is(row, "Level/reached"), isReached) << level;
      const auto marks = [&row](int track) { return Shown::Marks(TrackOf(row, track), {"due", "lock", "done"}); };
      EXPECT_EQ(marks(0), isReached ? free : "") << level;
      const float light = GroupsOver(*FindElement(TrackOf(row, 0), "Goods/content")).alpha;
      EXPECT_EQ(light < 1, marks(0) == "done ") << level << " is bright until it is collected";
      EXPECT_EQ(marks(1), isReached || others == std::string("lock ") ? others : "") << level;
      EXPECT_EQ(marks(2), "lock ") << level;
    }
  };
  expectLevels("due ", "lock ");
  EXPECT_EQ(game.Text("UIQuestPassInfo/StartLv"), "4") << "the level that further stars count for";
  const auto& levels = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->newIslandPassInfo->levelCfgs;
  for (const auto& level : levels)
    for (std::size_t track = 0; track < level->allRewardCfg.size(); ++track) {
      const auto& goods = level->allRewardCfg[track]->goodsCfg;
      if (goods.empty() || goods.front()->type != 1) continue;
      EXPECT_EQ(Shown::Words(TrackOf(game.Find("UIQuestPassInfo/level" + std::to_string(*level->lv)), int(track)),
                             "Goods/Info"),
                Coins::TransSymbolValue(goods.front()->num, 3));
    }
  Changes all(game, "UIQuestPassInfo");
  game.Tap("CollectBtn");
  CollectGifts();
  expectLevels("done ", "lock ");
  EXPECT_EQ(all.ReadNew(),
            "level1/track0/due: gone\n"
            "level2/track0/due: gone\n"
            "level3/track0/due: gone\n"
            "CollectBtn: gone\n"
            "level1/track0/done: there\n"
            "level2/track0/done: there\n"
            "level3/track0/done: there\n");
  game.Tap("level2/track1");  // a gift of the gold pass, which the player doesn't own
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIQuestPassBuy"));
  const auto expectGuide = [this](const char* words) {
    GameApp::Interface().SendEvent(RspCollectGoldPassExchangeEvent{});  // the player has won a ticket
    game.Until("UIQuestBuyGuide/Words");
    EXPECT_TRUE(IsHeard("common_guide_all"));
    game.Wait(1);
    EXPECT_EQ(game.Text("UIQuestBuyGuide/Words"), words);
    game.Tap("UIQuestBuyGuide/BtnGuide");
    game.Gone("UIQuestBuyGuide");
  };
  expectGuide("Your pass ticket makes the gold pass cheaper!");
  Close("UIQuestPassBuy", "cha");

  const struct {
    int more;
    const char *price, *old;
  } tickets[] = {{0, "$4.99", ""}, {1, "$3.99", "instead of $4.99"}, {3, "$0.99", "instead of $4.99"}, {1, "FREE", ""}};
  for (const auto& [more, price, old] : tickets) {
    Open(LayerID::UIQuestPassBuy, "UIQuestPassBuy");
    // Gives the player more tickets while the page is open. Each ticket makes the pass cheaper.
    if (more > 0) Wish("pass tickets " + std::to_string(more) + "\n");
    EXPECT_EQ(game.Text("goldPrice"), price);
    if (more == 0) {
      game.Tap("btn_goldInfo");
      game.Until("GoodsInfoPopNormal");
      game.Wait(0.5);
      Close("GoodsInfoPopNormal", "btn_close");
    }
    EXPECT_EQ(game.Text("diamondPrice"), "$9.99");
    if (old[0]) EXPECT_EQ(game.Text("OldPrice"), old);
    EXPECT_EQ(game.Sees("lTickets"), old[0] || price == std::string("FREE"));
    Close("UIQuestPassBuy", "cha");
  }
  expectGuide("Your tickets open the gold pass!");
  game.Tap("BuyBtn_gold");
  game.Gone("UIQuestPassBuy");
  game.Wait(1);
  expectLevels("done ", "due ");
  Open(LayerID::UIQuestPassBuy, "UIQuestPassBuy");
  EXPECT_EQ(Shown::Marks(game.Find("UIQuestPassBuy/Gold"), {"bought_gold", "BuyBtn_gold"}), "bought_gold ");
  game.Tap("BuyBtn_diamond");
  CollectAward();
  game.Until("UITreasureFirstGet");
  LayerManager::CloseAllPanel({"UITreasureFirstGet"});
  game.Until("UIQuestPassBuyCollect");
  EXPECT_TRUE(game.Sees("UIQuestPassBuyCollect/diamond"));
  EXPECT_FALSE(game.Sees("UIQuestPassBuyCollect/gold"));
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("UIQuestPassInfo/BuyBtn")) << "there is nothing more to buy";
}

TEST_F(JourneyPanels, TheRankingShowsAllPlayersAndTheirPartsOfThePool) {
  LogIn("journey\ncities 4\n");
  const auto& list = Journey().RankLst;
  game.Until([&list] { return !list.empty(); });
  Open(LayerID::UIQuestRank, "UIQuestRank");
  Changes all(game, "UIQuestRank");
  const std::int64_t own = GameApp::Interface().GetModel<IAccountModel>()->UserID();
  const auto players = Shown::Rows(game.Find("rankNode/Rows"));
  ASSERT_EQ(players.size() + 1, list.size());
  for (std::size_t i = 0; i < players.size(); ++i)
    ExpectPlayer(*players[i], *list[i], int(i) + 1, list[i]->userID == own);
  ExpectPlayer(game.Find("myRankItem"), *list.back(), list.back()->rank, true);
  game.Tap("btn_info");
  game.Until("UIQuestRank/infoPop");
  game.Wait(0.5);
  game.Tap("btn_closeInfo");
  game.Gone("UIQuestRank/infoPop");
  EXPECT_EQ(all.ReadNew(), "");
  const auto isChosen = [this](const char* tab) { return Shown::Marks(game.Find(tab), {"show", "hide"}) == "show "; };
  EXPECT_TRUE(isChosen("btn_rank") && !isChosen("btn_rewards"));
  game.Tap("btn_rewards");
  EXPECT_EQ(Shown::Marks(game.Find("UIQuestRank"), {"rankNode", "awardNode"}), "awardNode ");
  EXPECT_TRUE(isChosen("btn_rewards") && !isChosen("btn_rank"));
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::RankIslandPointCfg>();
  const auto prizes = Shown::Rows(game.Find("awardNode/Rewards"));
  ASSERT_EQ(prizes.size(), cfg->pointsReward.size());
  for (std::size_t i = 0; i < prizes.size(); ++i) {
    const auto& tier = *cfg->pointsReward[i];
    ExpectPrize(*prizes[i], tier.rank.front(), tier.rank.back(),
                Coins::TransGoldValue(std::llround(double(*cfg->prizePool) * tier.bonusPool / 100), 4));
  }
}

// The player has six of the album's ten stamps.
TEST_F(JourneyPanels, TheAlbumShowsWhatIsFoundAndWhatItHasBrought) {
  LogIn("journey\ntravel page 0 4\ncases 0 1\ncases 3 2\ncases 1 3\n");
  OpenIsland();
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  game.Wait(1);
  const auto expectPage = [this] {
    int held = 0;
    std::set<std::string> pictures;
    for (int place = 0; place < 10; ++place) {
      const Node& stamp = game.Find("UIQuestCollectMain/Stamp" + std::to_string(place));
      const bool isHeld = GameApp::Interface().GetModel<IGoodsModel>()->GetQuestCardNum(101 + place) > 0;
      EXPECT_EQ(Shown::Marks(stamp, {"spIcon", "missing"}), isHeld ? "spIcon " : "missing ") << place;
      if (isHeld) pictures.insert(Shown::Picture(stamp, "spIcon"));
      held += isHeld;
    }
    EXPECT_EQ(int(pictures.size()), held) << "each looks different";
    EXPECT_EQ(game.Text("UIQuestCollectMain/lProgress"), std::to_string(held) + "/10");
    return held;
  };
  EXPECT_EQ(expectPage(), 6);
  for (const char* const arrow : {"BtnLeft", "BtnRight"})
    EXPECT_FALSE(game.Sees("UIQuestCollectMain/" + std::string(arrow))) << "the first round has one page";
  for (const auto& [stamp, words] : {std::pair("Stamp5", "It is in"), {"Stamp6", "Look for it"}}) {
    game.Tap(stamp);
    game.Until("UIQuestCollectInfo");
    game.Wait(0.5);
    EXPECT_TRUE(game.Text("UIQuestCollectInfo/Words").starts_with(words)) << stamp;
    Close("UIQuestCollectInfo", "BtnClose");
  }
  // 500 million coins, plus this round's gain of 20%
  EXPECT_EQ(game.Text("UIQuestCollectMain/lTotalPoint"), "600,000,000");
  EXPECT_EQ(game.Text("UIQuestCollectMain/lRound"), "ROUND.1");
  EXPECT_EQ(game.Text("UIQuestCollectMain/lGain"), "20%");
  for (int row = 0; row < 3; ++row) {
    const Node& group = game.Find("UIQuestCollectMain/Group" + std::to_string(row));
    EXPECT_EQ(Shown::Marks(group, {"open", "closed"}), "closed ");
    EXPECT_EQ(Shown::Words(group, "Coins"), "120M");
  }
  const std::pair<const char*, bool> slots[] = {{"1", true}, {"3", true}, {"0", false}, {"2", false}, {"0", false}};
  for (int slot = 0; const auto& [count, canOpen] : slots) {
    const Node& place = game.Find("UIQuestCollectMain/Slot" + std::to_string(slot++));
    EXPECT_EQ(Shown::Words(place, "Count"), count);
    EXPECT_EQ(Shown::Is(place, "dot"), canOpen) << "golden cases can be opened from the second round on";
    EXPECT_EQ(GroupsOver(*FindElement(place, "Icon")).alpha == 1, canOpen);
  }

  game.Tap("Slot3");
  game.Until("nUnLockTip2");
  game.Gone("nUnLockTip2", 6);
  EXPECT_FALSE(game.Sees("UIQuestCollectOpenAward"));
  game.Tap("Slot2");
  game.Until("UIQuestCollectRule");
  game.Wait(0.5);
  Close("UIQuestCollectRule", "Back");

  const std::int64_t before = Coins();
  const ::ExpectSounds all{"quest_case_shake", "quest_case_full", "quest_stamp_puzzle",
                           "quest_puzzle_fly", "quest_case_hit",  "quest_case_collect"};
  game.Tap("Slot1");
  game.Until("UIQuestCollectOpenAward");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("lTip"));
  EXPECT_TRUE(game.Sees("UIQuestCollectOpenAward/Case1"));
  game.Tap("UIQuestCollectOpenAward/BtnAll");
  game.Until("UIQuestCollectOpenAward/BtnSure");
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("UIQuestCollectOpenAward/BtnOne"));
  const auto found = Shown::Rows(game.Find("UIQuestCollectOpenAward/Cards"));
  EXPECT_EQ(found.size(), 6U);
  int fresh = 0, splinters = 0;
  std::set<std::string> names;
  for (const Node* const card : found) {
    if (Shown::Is(*card, "spNew")) names.insert(Shown::Words(*card, "lName"));
    EXPECT_NE(Shown::Is(*card, "spNew"), Shown::Is(*card, "splinters"));
    fresh += Shown::Is(*card, "spNew"), splinters += Shown::Is(*card, "splinters");
  }
  EXPECT_EQ(game.Text("lTip"), "YOU'VE JUST OPENED ALL TRAVEL CASES!");
  game.Tap("UIQuestCollectOpenAward/BtnSure");
  game.Gone("UIQuestCollectOpenAward");
  if (splinters > 0) game.Tap("UIGuideQuestCollectWild/BtnGuide");
  // waits until the album has paid the first row, which was full from the start
  game.Gone("UIQuestCollectMain/mask", 60);
  EXPECT_EQ(Shown(), Coins());
  EXPECT_EQ(expectPage(), 6 + fresh);
  for (int place = 0; place < 10; ++place) {
    const Node& stamp = game.Find("UIQuestCollectMain/Stamp" + std::to_string(place));
    EXPECT_EQ(Shown::Is(stamp, "spNew"), names.contains(Shown::Words(stamp, "lName"))) << place;
  }
  EXPECT_GE(Coins() - before, 120'000);
  EXPECT_EQ(game.Text("UIQuestCollectMain/Slot4/Caption"), std::to_string(splinters) + "/10");
  EXPECT_EQ(Shown::Marks(game.Find("UIQuestCollectMain/Group0"), {"open", "closed"}), "open ");

  // This slot has a single travel case, a pack of stamps. So a press opens the case at once.
  game.Tap("Slot0");
  game.Until("UIQuestCollectOpenAward");
  game.Gone("UIQuestCollectOpenAward");
  game.Expect("UIQuestCollectMain/Slot0/Count", "0");
}

// The album has six of ten stamps. The player chooses one of the four empty places for a wild stamp.
TEST_F(JourneyPanels, AWildStampFillsTheChosenPlace) {
  LogIn("journey\ntravel page 0 4\ncases 4 1\n");
  OpenIsland();
  EXPECT_EQ(game.Text("UIQuestIsland/Collect/RedNum"), "1");
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  game.Wait(1);
  Changes all(game, "UIQuestCollectMain");
  game.Tap("Slot4");
  game.Until("Choice109");
  game.Wait(1);
  EXPECT_FALSE(game.Find("UIQuestWildSelect/BtnSure").Get<Button>()->Interactable()) << "nothing is chosen yet";
  const std::string stamp = game.Text("Choice109/lName");
  game.Tap("Choice108");
  game.Tap("Choice109");
  for (const int place : {107, 108, 109, 110})
    EXPECT_EQ(Shown::Is(game.Find("UIQuestWildSelect/Choice" + std::to_string(place)), "nSelect"), place == 109)
        << place;
  game.Tap("UIQuestWildSelect/BtnSure");
  for (const std::string dialog : {"UIQuestWildExchangeDialog", "UIQuestWildAwardDialog"}) {
    game.Until(dialog);
    game.Wait(1);
    EXPECT_EQ(game.Text(dialog + "/lName"), stamp);
    game.Tap(dialog + "/BtnSure");
    game.Gone(dialog);
  }
  // waits until the album has paid the first row, which was full from the start
  game.Gone("UIQuestCollectMain/mask", 60);
  for (int place = 0; place < 10; ++place) {
    const Node& shown = game.Find("UIQuestCollectMain/Stamp" + std::to_string(place));
    EXPECT_EQ(Shown::Marks(shown, {"spIcon", "missing", "spNew"}), place == 8  ? "spIcon spNew "
                                                                   : place < 6 ? "spIcon "
                                                                               : "missing ")
        << place;
  }
  EXPECT_EQ(all.ReadNew(),
            "Group0/closed: gone\n"
            "Stamp8/missing: gone\n"
            "dot: gone\n"
            "lProgress: 6/10 -> 7/10\n"
            "open: there\n"
            "Stamp8/spIcon: there\n"
            "Stamp8/lName: there, Bonfire\n"
            "spNew: there, NEW\n"
            "Slot4/Count: 1 -> 0\n");
}

TEST_F(JourneyPanels, AWildStampIsInTheAlbumEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  LogIn("journey\ntravel page 0 4\ncases 4 1\n");
  OpenIsland();
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  game.Wait(1);
  game.Tap("Slot4");
  game.Until("Choice109");
  game.Wait(1);
  game.Tap("Choice109");
  game.Tap("UIQuestWildSelect/BtnSure");
  game.Until("UIQuestWildExchangeDialog");
  game.Wait(1);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("UIQuestWildExchangeDialog/BtnSure");
  game.Until([this] { return Shown::Is(game.Find("UIQuestCollectMain/Stamp8"), "spIcon"); });
  EXPECT_TRUE(Shown::Is(game.Find("UIQuestCollectMain/Group0"), "open"));
  EXPECT_EQ(game.Text("UIQuestCollectMain/Slot4/Count"), "0");
}

// Every fourth star of an island brings a spin of its wheel.
TEST_F(JourneyPanels, TheWheelsButtonShowsTheProgressToItsNextSpin) {
  WinTheCityAndStay();
  game.Until("UIQuestTool/lWheel");
  const auto island = Journey().OpenIsland();
  for (const auto& [stars, words] :
       {std::pair(4, "0%"), {5, "25%"}, {7, "75%"}, {8, "0%"}, {22, "50%"}, {24, "100%"}}) {
    island->userIslandStar = stars;
    GameApp::Interface().SendEvent<NotiffyFlushWheelEvent>();
    EXPECT_EQ(game.Text("UIQuestTool/lWheel"), words) << stars;
  }
}

// The city's missions lie over the machine, so they are hidden while a bonus fills the screen.
TEST_F(JourneyPanels, ACitysMissionsAreHiddenInABonusAlsoOnReturn) {
  LogIn("journey\ncities 5\n");
  OpenIslandWithChests(5);
  EnterCity("City5");
  game.Until("UIQuestTool/Mission0");
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "book 2\n");
  game.Tap("ButtonSpin");
  game.Until("UIPickDialog_10005", 60);
  EXPECT_FALSE(game.Sees("UIQuestTool/Mission0"));
  LogOut();
  game.Tap("BtnLater");
  game.Until("Quest", 60);
  OpenIsland();
  game.Tap("City5/btn");
  game.Until("UIPickDialog_10005", 60);
  EXPECT_FALSE(game.Sees("UIQuestTool/Mission0"));
}

TEST_F(JourneyPanels, ACityShowsItsMissionsAndTicketsSkipThem) {
  LogIn("journey\ncities near 1\nskips 2\n");
  OpenIsland();
  game.Tap("City0/btn");
  game.Until("UIQuestMissionDialog", 60);
  game.Wait(1);
  EXPECT_EQ(game.Text("Mission0/Stars"), "1");
  EXPECT_EQ(game.Text("Mission1/Stars"), "2");
  EXPECT_FALSE(game.Sees("UIQuestMissionDialog/Mission2"));
  const std::string words = game.Text("Mission1/TipsTxt");
  EXPECT_NE(words, game.Text("Mission0/TipsTxt"));
  std::string icons[2];
  for (const int mission : {0, 1})
    icons[mission] = Shown::Picture(game.Find("UIQuestMissionDialog/Mission" + std::to_string(mission)), "Icon");
  EXPECT_NE(icons[0], icons[1]);
  game.Tap("UIQuestMissionDialog/Button");
  game.Gone("UIQuestMissionDialog");
  game.Wait(1);
  EXPECT_FALSE(game.Find("UIThemeTool/Board").WorldRect().Overlaps(game.Find("UIQuestTool/Tool").WorldRect()));
  EXPECT_EQ(game.Text("UIQuestTool/Tickets"), "2");
  EXPECT_FALSE(game.Sees("UIQuestTool/Mission2"));
  const auto row = [this](int mission) -> const Node& {
    return game.Find("UIQuestTool/Mission" + std::to_string(mission));
  };
  EXPECT_EQ(Shown::Words(row(1), "TipsTxt"), words);
  for (const int mission : {0, 1}) EXPECT_EQ(Shown::Picture(row(mission), "Icon"), icons[mission]);
  EXPECT_EQ(Shown::Words(row(0), "Bar/Value"), "93%");  // 14 of 15 spins
  EXPECT_EQ(Shown::Words(row(1), "Bar/Value"), "0%");
  EXPECT_EQ(Shown::Marks(row(1), {"Bar", "done", "Skip"}), "Bar Skip ");
  EXPECT_EQ(Shown::Words(row(1), "Skip/SkipTxt"), "2");
  game.Tap("UIQuestTool/Mission1/Skip");
  game.Until("UIQuestBuyPropDialog");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UIQuestBuyPropDialog/Value"), "2");
  EXPECT_EQ(game.Text("UIQuestBuyPropDialog/Remain"), "You have 2") << "just enough";
  game.Tap("UIQuestBuyPropDialog/Btn");
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  EXPECT_EQ(game.Text("UIQuestBackDialog/Title"), "NEXT CITY OPEN!");
  EXPECT_EQ(game.Text("UIQuestBackDialog/Words"), "Your first stars here have opened a chest and the next city.");
  game.Tap("KeepBtn");
  game.Gone("UIQuestBackDialog");
  EXPECT_EQ(Shown::Marks(row(1), {"Bar", "done", "Skip"}), "done ");
  EXPECT_EQ(Shown::Marks(row(0), {"Bar", "done", "Skip"}), "Bar Skip ");
  EXPECT_FALSE(game.Sees("UIQuestTool/Tool/Wheel")) << "there are five more cities";
  game.Tap("UIQuestTool/Btn");
  EXPECT_EQ(game.Text("UIQuestTool/Count"), "1/2");
  game.Wait(0.6);
  EXPECT_NEAR(double(Shown::Fill(game.Find("UIQuestTool/Entry"), "Fill")), 50, 1) << "one of both missions is done";
  game.Tap("UIQuestTool/Entry");
  game.Wait(1);
  game.Expect("UIQuestTool/Tickets", "BUY");
  if (!game.Sees("UIQuestTool/Mission0/Skip")) game.Tap("UIQuestTool/Mission0");
  game.Wait(1);
  game.Tap("UIQuestTool/Mission0/Skip");
  game.Until("UIQuestShop");
  game.Wait(1);
  Close("UIQuestShop");
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  EXPECT_EQ(game.Text("UIQuestBackDialog/Title"), "ALL DONE!");
  EXPECT_TRUE(game.Text("UIQuestBackDialog/Words").ends_with("Its treasure waits on the island."));
  const std::string machine = Shown::Picture(game.Find("UIQuestBackDialog"), "Icon");
  game.Tap("BackBtn");
  game.Until("UIQuestIsland", 60);
  EXPECT_EQ(Shown::Picture(game.Find("City0"), "Content"), machine);
  EXPECT_EQ(game.Text("City0/Value"), "0/3") << "the new stars haven't flown yet";
  game.Expect("City0/Value", "3/3");
  CollectAward();
  game.Expect("UIQuestIsland/PassTxt", "3/4");
}

// If the mission stayed open after a lost reply, the player would pay a second time to skip it.
TEST_F(JourneyPanels, ASkippedMissionIsDoneEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  LogIn("journey\nskips 5\n");
  OpenIsland();
  EnterCity("City0");
  game.Wait(1);
  const auto isDone = [this] { return Shown::Is(game.Find("UIQuestTool/Mission1"), "done"); };
  EXPECT_FALSE(isDone());
  game.Tap("UIQuestTool/Mission1/Skip");
  game.Until("UIQuestBuyPropDialog");
  game.Wait(1);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("UIQuestBuyPropDialog/Btn");
  game.Until(isDone);
}

// Until the reply, the game still counts the tickets that the first mission has used up.
TEST_F(JourneyPanels, NoOtherMissionCanBeSkippedBeforeTheReply) {
  InjectNetworkFaults();
  LogIn("journey\nskips 2\n");
  OpenIsland();
  EnterCity("City0");
  game.Wait(1);
  game.Tap("UIQuestTool/Mission1/Skip");
  game.Until("UIQuestBuyPropDialog");
  game.Wait(1);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("UIQuestBuyPropDialog/Btn");
  game.Gone("UIQuestBuyPropDialog");
  game.Tap("UIQuestTool/Mission0/Skip");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIQuestBuyPropDialog"));
}

// The first of a city's three stars opens the city's chest and the next city.
TEST_F(JourneyPanels, TheFirstStarChangesOnlyWhatItOpens) {
  WinTheFirstStars();
  game.Tap("BackBtn");
  game.Until("UIQuestIsland", 60);
  game.Wait(0.3);
  Changes all(game, "UIQuestIsland");
  game.Until("starPrefab");
  const Vec3 from = game.Find("starPrefab").Position();
  Vec3 to;
  for (; game.Sees("starPrefab"); game.Wait(0.01)) to = game.Find("starPrefab").Position();
  const auto isAt = [this](Vec3 place, const char* part) {
    const Rect there = game.Find(part).WorldRect();
    return Distance(Vec2{place.x, place.y}, there.Center()) < there.width;
  };
  EXPECT_TRUE(isAt(from, "City0/Star"));
  EXPECT_TRUE(isAt(to, "passStar"));
  CollectAward();
  game.Wait(4);
  EXPECT_EQ(all.ReadNew(),
            "City0/Chest/closed: gone\n"
            "City1/Lock: gone\n"
            "addStarMask: gone\n"  // this mask has blocked all buttons while the star was flying
            "City0/Bar/Fill: 0% -> 33%\n"
            "City0/Bar/Value: 0/3 -> 1/3\n"
            "open: there\n"
            "City1/Bar: there, 0/3\n"
            "City1/Star: there\n"
            "finger: there\n"
            "passFill: 0% -> 25%\n"
            "PassTxt: 0/4 -> 1/4\n"
            // the album's button has a new mark, because the city's chest contained stamps
            "RedTips: there, 1\n");
}

TEST_F(JourneyPanels, TheMissionsStayBesideTheReelsUntilTheyAreClosed) {
  LogIn("journey\n");
  OpenIsland();
  EnterCity("City0");
  // One button shows the number of tickets and the number of double spins alternately.
  std::set<std::string> faces;
  for (int look = 0; look < 2; ++look, game.Wait(5))
    faces.insert(Shown::Marks(game.Find("UIQuestTool/Prop"), {"Face0", "Face1"}));
  EXPECT_EQ(faces, (std::set<std::string>{"Face0 ", "Face1 "}));
  EXPECT_FALSE(game.Sees("UIQuestTool/Mission0/Tips")) << "the texts close after a while";
  game.Tap("UIQuestTool/Mission1");
  game.Until("UIQuestTool/Mission0/Tips");
  game.Wait(10);
  EXPECT_TRUE(game.Sees("UIQuestTool/Mission0/Tips"));
  game.Tap("UIQuestTool/Mission0");
  game.Gone("UIQuestTool/Mission0/Tips", 1);

  game.Tap("ButtonSpin");
  game.Tap("UIQuestTool/Btn");  // ignored: the spin has no result yet
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIQuestTool/Mission0"));
  EXPECT_FALSE(game.Sees("UIQuestTool/Entry"));
  game.Tap("UIQuestTool/Btn");
  game.Gone("UIQuestTool/Tool");
  game.Tap("UIQuestTool/Entry");
  game.Until("UIQuestTool/Mission0");
}

TEST_F(JourneyPanels, EachButtonLeadsToItsPage) {
  LogIn("journey\n");
  OpenIsland();
  const auto leads = [this](const std::string& button, const std::string& page, const char* cross,
                            const char* part = nullptr) {
    game.Tap(button);
    game.Until(page);
    game.Wait(1);
    if (part) EXPECT_EQ(Shown::Marks(game.Find(page), {"Island", "Pass"}), part);
    Close(page, cross);
  };
  game.Tap("UIQuestIsland/Pass");
  game.Until("UIQuestPassInfo");
  game.Wait(1);
  leads("UIQuestPassInfo/Info", "UIQuestInfoDialog", "Btn", "Pass ");
  Close("UIQuestPassInfo");
  leads("UIQuestIsland/Rank", "UIQuestRank", "btn_close");
  leads("UIQuestIsland/Collect", "UIQuestCollectMain", "BtnClose");
  leads("UIQuestIsland/Sale", "UIQuestShop", "CloseBtn");
  EXPECT_FALSE(game.Sees("UIQuestIsland/CLevelBtn")) << "no star journey runs";
  EXPECT_EQ(game.Text("UIQuestIsland/starRank"), "RANKING") << "the player has no star yet";
  Close("UIQuestIsland");
  leads("UIQuestChapter/TipsBtn", "UIQuestInfoDialog", "Btn", "Island ");
}

TEST_F(JourneyPanels, TheFourthStarOpensTheFirstLevelOfThePass) {
  LogIn("journey\ncities 1\ncities near 1\n");
  OpenIslandWithChests(1);
  EnterCity("City1");
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  game.Tap("BackBtn");
  game.Until("UIQuestPassInfo", 60);
  game.Wait(0.2);
  Changes all(game, "UIQuestPassInfo");
  game.Until("UIQuestPassInfo/CloseBtn");
  game.Wait(1);
  EXPECT_EQ(all.ReadNew(),
            "CloseBtn: there\n"
            "LevelRays: there\n"
            "StartLv: 1 -> 2\n"
            "startProgress: 100% -> 0%\n"
            "StarValue: 4/4 -> 0/4\n"
            "reached: there\n"
            "due: there\n"
            "CollectBtn: there, COLLECT ALL\n");
  Close("UIQuestPassInfo");
  game.Expect("UIQuestIsland/PassTxt", "0/4");
  CollectAward();  // after the pass's new level, the island shows the award of the city's chest
}

TEST_F(JourneyPanels, TheShopShowsTheContentOfItsPacks) {
  LogIn("journey\n");
  Open(LayerID::UIQuestShop, "UIQuestShop");
  const std::array<const char*, 4> packs[] = {
      {"20", "150", "40B", "$9.99"}, {"8", "60", "15B", "$4.99"}, {"3", "20", "5B", "$1.99"}};
  for (int i = 0; const auto& [skips, doubles, coins, price] : packs) {
    const Node& pack = game.Find("UIQuestShop/Pack" + std::to_string(i++));
    EXPECT_EQ(Shown::Words(pack, "Prop1/Count"), skips);
    EXPECT_EQ(Shown::Words(pack, "Prop2/Count"), doubles);
    EXPECT_EQ(Shown::Words(pack, "Prop3/Count"), coins);
    EXPECT_EQ(Shown::Words(pack, "Buy/Text"), price);
  }
  for (const auto& [prop, words] : {std::pair("Prop1", "SKIP ONE MISSION"), {"Prop2", ">20</color> SPINS"}}) {
    game.Tap(std::string("Pack2/") + prop);
    game.Until("UIQuestShop/lTip");
    EXPECT_NE(game.Text("UIQuestShop/lTip").find(words), std::string::npos) << game.Text("UIQuestShop/lTip");
    game.Tap("UIQuestShop/Tips");
    game.Gone("UIQuestShop/Tips");
  }
  game.Tap("Pack2/Info");
  game.Until("GoodsInfoPopNormal");
  game.Wait(1);
  Close("GoodsInfoPopNormal", "btn_close");
  const std::int64_t before = ServerValue();
  game.Tap("Pack2/Buy");
  CollectAward();
  EXPECT_EQ(Coins::TransGoldValue(ServerValue() - before, 3), "5B");
  namespace GoodsID = Define::C_Common::GoodsID;
  for (const auto& [prop, count] : {std::pair(int(GoodsID::Skip), 3), {int(GoodsID::DoubleSpin), 20}})
    EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(prop), count);
}

// Each of the city's three missions brings a star. The first star opens nothing yet.
TEST_F(JourneyPanels, TheFirstStarsOfANewPlayerOpenNothingYet) {
  LogIn("cities near 1\n");
  game.Tap("GameEntry_1038/BtnEntry");
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  game.Wait(2);
  OpenTools(game);
  game.Wait(1);
  EXPECT_EQ(game.Text("ToolQuestRookie/ProTxt"), "30%");
  game.Tap("ToolQuestRookie");
  game.Until("UINewQuestRookie", 60);
  game.Until("City0/finger");
  EXPECT_EQ(Shown::Marks(game.Find("UINewQuestRookie/City0"), {"Lock", "Bar", "FinishExtra", "finger"}), "Bar finger ");
  EnterCity("City0");
  SpinOnce(game, 6);
  EXPECT_FALSE(game.Sees("UIQuestBackDialog"));
  game.Tap("UIQuestTool/Btn");
  EXPECT_EQ(game.Text("UIQuestTool/Count"), "1/3");
}

TEST_F(JourneyPanels, EachBoxShowsItsPrizeAndOpensTheNextCity) {
  LogIn("cities 1\n");
  game.Tap("Quest/BtnItem");
  game.Until("UINewQuestPlayerBox", 30);
  game.Wait(3);
  EXPECT_EQ(game.Text("Tx_coin"), "300,000,000");
  EXPECT_TRUE(IsHeard("questnew_bgm"));
  Changes all(game, "UINewQuestRookie");
  game.Tap("collect");
  game.Gone("UINewQuestPlayerBox");
  game.Wait(3);
  EXPECT_EQ(all.ReadNew(),
            "bx_0/closed: gone\n"
            "City1/Lock: gone\n"
            "mask: gone\n"
            "tx_time: there, 6 Days left\n"  // the deadline, which is hidden while a won box is closed
            "open: there\n"
            "done: there\n"
            "City1/Bar: there, 0/6\n"
            "City1/Star: there\n"
            "finger: there\n"
            "Tip: there, 600,000,000\n");  // the coins in the next city's box
  const std::pair<const char*, const char*> cities[] = {
      {"open done ", "Bar FinishExtra "}, {"closed ", "Bar finger "}, {"closed ", "Lock "}};
  for (int i = 0; const auto& [box, city] : cities) {
    const std::string place = std::to_string(i++);
    const Node& coins = game.Find("UINewQuestRookie/bx_" + place);
    EXPECT_EQ(Shown::Marks(coins, {"open", "closed", "done"}), box) << place;
    EXPECT_EQ(Shown::Marks(game.Find("UINewQuestRookie/City" + place), {"Lock", "Bar", "FinishExtra", "finger"}), city)
        << place;
  }
  game.Tap("UINewQuestRookie/bx_2");
  Hears("questnew_click_box");
  game.Expect("bx_2/Coins", "900,000,000");
  game.Tap("UINewQuestRookie/bx_2");
  game.Gone("bx_2/Coins");
  game.Tap("UINewQuestRookie/btn_info");
  game.Until("infoNode");
  game.Wait(0.5);
  game.Tap("btn_closeInfo");
  game.Gone("infoNode");
  EXPECT_EQ(game.Text("UINewQuestRookie/CoinTxt"), "900,000,000");
}

}  // namespace
