#include "api/game_app.h"
#include "api/goods.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/town_config.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "words_in.h"

namespace {

struct DreamTown : GameFixture {
  ExpectSounds sounds;
  DreamTown() {
    Player::newcomer.level = 30;
    game.balance.isExact = true;
  }
  void LogIn(const std::string& events) {
    GameFixture::LogIn("lounge 36\n" + events);
    game.Until("UILoungeFull", 60);
    game.Wait(0.5);
    game.Tap("UILoungeFull/BtnGo");
    game.Until("UILoungeMain");
    game.Tap("UILoungeMain/btn_close");
    game.Gone("UILoungeFull");
    game.Wait(2);
  }
  void Enter(const std::string& events = "dream guide 3\n") {
    LogIn(events);
    TapLobbyButton("BuildDream");
    game.Until("UIBuildDreamMain");
    game.Wait(1);
  }
  // Waits until all panels that a reply opens have been shown.
  void SeeItThrough() {
    game.Wait(1);
    game.Until([] { return !IsShowing(); }, 120);
    game.Wait(0.5);
  }
  static bool IsShowing() {
    return Node::FindActive("UIBuildDreamOpenBox1") || Node::FindActive("UIBuildDreamOpenBox2") ||
           Node::FindActive("UIBuildDreamOpenBox3") || Node::FindActive("UIBuildDreamOpenBox4");
  }
  static PlatEvent::UserDreamTownData& Town() {
    return *GameApp::Interface().GetModel<BuildDreamModel>()->UserDreamData();
  }
  static int RankPoints() { return int(BuildDreamModel::Instance().RankInfo->score); }
  int Page() {
    const auto points = game.Find("UIBuildDreamMain/Points").Children();
    const auto isLit = [](const Node* point) { return point->Child(0)->ActiveSelf(); };
    return int(std::ranges::find_if(points, isLit) - points.begin());
  }
  static int Boxes(int kind) { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(100010 + kind); }
};

TEST_F(DreamTown, OpensFromItsInvitationBeforeOtherPopUps) {
  AllowOffers({46});
  LogIn("dream guide 3\ndream begins\n");
  game.Until("UIBuildDreamPop");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIBuildDreamPop"),
            "BUILD DREAM, A new season has begun: build six towns, and win the grand prize!, BUILD");
  game.Tap("UIBuildDreamPop/btn_daily");
  SeesFirst("UIBuildDreamMain", "btn_close", "UIBuildDreamPop");
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIBuildDreamPop")) << "the invitation opens once a day";
}

TEST_F(DreamTown, TheGuideGivesTheFirstBoxAndBoxesBuild) {
  Enter("");
  for (const char* const step : {"UIBuildDreamGuide1", "UIBuildDreamGuide2", "UIBuildDreamGuide3"}) {
    game.Until(step);
    game.Wait(1);
    game.Tap(std::string(step) + "/BtnGuide");
    if (step == std::string_view("UIBuildDreamGuide2")) {
      game.Wait(0.62);
      const Vec3 box = game.Find("UIBuildDreamGuide2/spIcon").Position(),
                 place = game.Find("buildBox/box_1").Position();
      EXPECT_LT(std::hypot(box.x - place.x, box.y - place.y), 5) << "the box flies to its place";
      game.Wait(0.3);
      EXPECT_FALSE(game.Sees("UIBuildDreamGuide2/spIcon"));
    }
    game.Gone(step);
  }
  EXPECT_EQ(Boxes(1), 1);
  game.Tap("btn_openAll");
  SeeItThrough();
  EXPECT_EQ(Boxes(1), 0);
  EXPECT_EQ(std::accumulate(Town().bookExp.begin(), Town().bookExp.end(), 0), 15);
  EXPECT_EQ(Town().guideBit, 3);
}

// --- Buttons without effect ---

TEST_F(DreamTown, ButtonsWithoutEffectSayWhy) {
  Changes page(game, "UIBuildDreamMain");
  Enter("dream guide 3\ndream town 2 1\n");
  EXPECT_THAT(page.ReadNew(),
              testing::MatchesRegex("UIBuildDreamMain: there, Harbor Town NEXT STAR 0/20 40M ▼ THIS TOWN'S TAXES "
                                    "COLLECT ALL BASIC FINE MASTER LEGEND WILD FREE 1 OPEN ALL SHOP BUILD DREAM "
                                    "SEASON [0-9]+ ≡ GRAND PRIZE 10,000,000K [0-9/]+-[0-9/]+\n"));
  const auto says = [this](const std::string& pressed, const char* tip) {
    game.Tap(pressed);
    game.Until(tip);
    for (const char* const other : {"noneTip", "noneWildTip", "dailyTip", "dailyLockTip", "dailyRankTip"})
      EXPECT_EQ(game.Sees(other), other == std::string(tip)) << pressed << " " << other;
  };
  for (const char* const box : {"box_1", "box_4"}) says("buildBox/" + std::string(box), "noneTip");
  says("buildBox/box_5", "noneWildTip");
  says("dailyBox", "dailyLockTip");
  game.Tap("btn_daily");
  game.Until("UIBuildDreamIdleAward");
  game.Gone("UIBuildDreamIdleAward");
  game.Tap("UIBuildDreamMain/Right");
  game.Wait(1);
  says("dailyBox", "dailyTip");
  game.Tap("UIBuildDreamMain/Left");
  game.Tap("UIBuildDreamMain/Left");
  game.Wait(1);
  says("dailyBox", "dailyRankTip");
  EXPECT_TRUE(game.Sees("dreamRank/lock"));
  game.Wait(4);
  page.ReadNew();
  game.Tap("Town_7/Button");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(), "dreamRank/lock: gone\ndetail: there, The best builders meet here.\n");
  game.Tap("Town_7/Button");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(), "detail: gone\ndreamRank/lock: there, Finish all six towns to join the best builders!\n");
}

// Every four hours, a free box is ready. The open page counts down to this box, and then shows it.
TEST_F(DreamTown, AFreeBoxIsKeptAndTheNextOneIsCountedDown) {
  Enter();
  Changes page(game, "UIBuildDreamMain");
  game.Tap("buildBox/box_6");
  game.Until("UIBuildDreamRandomBox");
  int kind = 0;
  for (int each = 1; each <= 4; ++each)
    if (Boxes(each) == 1) kind = each;
  ASSERT_GT(kind, 0);
  game.Wait(0.5);
  EXPECT_EQ(game.Find("BoxIcon").Get<Image>()->sprite->name, "goods_6_" + std::to_string(100010 + kind));
  game.Tap("UIBuildDreamRandomBox/Btn");
  game.Gone("UIBuildDreamRandomBox");
  EXPECT_TRUE(game.Text("randomBoxTime").starts_with("03:59:")) << game.Text("randomBoxTime");
  EXPECT_EQ(page.ReadNew(), FormatText("box_6/red: gone\n"
                                       "box_{0}/red: there, 1\n"
                                       "randomTime: there, \n"
                                       "btn_openAll: off -> usable\n",
                                       kind));
  Town().bookRBTime = Time::WallMillis() + 10'000;
  GameApp::Interface().SendEvent(Rsp_GetDreamTownDataEvent{});
  game.Wait(5);
  EXPECT_FALSE(game.Sees("box_6/red"));
  game.Until("box_6/red", 10);
  EXPECT_FALSE(game.Sees("randomTime"));
}

// --- Pages show what the server has sent ---

constexpr const char* kTowns[] = {"Harbor Town", "Flower Valley", "Oasis",       "Snow Village",
                                  "Jungle Camp", "Sky City",      "Crown Square"};

struct DreamPages : DreamTown {
  static const PlatEvent::DreamTownCfg& Cfg() {
    return *GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::DreamTownCfg>();
  }
  static const Node& Part(const std::string& name, const std::string& path = "") {
    const Node* const part = Node::FindActive("UIBuildDreamMain")->FindDeep(name);
    return path.empty() ? *part : *part->Find(path);
  }
  static std::string Says(const Node& part) { return part.Get<Text>()->GetText(); }
  static std::string Number(int number) { return std::to_string(number); }
  static int CrownAbove(int points) {
    int crown = 0;
    for (const int each : {3, 8, 15, 25, 40, 60, 85, 110, 135, 160, 185, 210, 235, 260, 285, 310, 335, 360})
      if (crown <= points) crown = each;
    return crown;
  }
  static int Lit(const std::string& row) {
    return int(std::ranges::count_if(Part(row).Children(), [](Node* star) { return star->Child(0)->ActiveSelf(); }));
  }

  void LooksAsTold(int page) const {
    SCOPED_TRACE(kTowns[page]);
    const int stars = Town().bookLevel[std::size_t(page)], points = Town().bookExp[std::size_t(page)];
    const auto& town = *Cfg().bookCfg[std::size_t(page)];
    const LocalBuildDreamCfg& texts = *BuildDreamModel::Instance().GetLocalBuildDreamCfg(page + 1);
    EXPECT_EQ(Says(Part("topStar", "Text")), kTowns[page]);
    EXPECT_EQ(Says(Part("lDetail")), texts.details);
    EXPECT_EQ(Lit("starts"), stars);
    const Node& view = Part("Town_" + Number(page + 1));
    EXPECT_TRUE(view.ActiveSelf());
    for (int star = 1; star <= 5; ++star) {
      const Node& row = Part("coinMask", "start_" + Number(star));
      EXPECT_EQ(Says(*row.Find("normal/coinAward")),
                Coins::TransGoldValue(town.lvReward[std::size_t(star) - 1]->num, 9));
      for (const char* const list : {"coinMask", "buildDetail"})
        EXPECT_EQ(Says(Part(list, "start_" + Number(star) + "/Text")), texts.cardNameLst.at(std::size_t(star) - 1));
      EXPECT_EQ(row.Find("collect")->ActiveSelf(), star <= stars) << star;
      EXPECT_EQ(row.Find("normal")->ActiveSelf(), star > stars) << star;
      EXPECT_EQ(Part("buildDetail", "start_" + Number(star) + "/start/img").ActiveSelf(), star <= stars) << star;
      EXPECT_EQ(view.Find("miwu/build_" + Number(star))->ActiveSelf(), star > stars) << star;
    }
    const int needed = town.lvExp[std::size_t(stars)];
    EXPECT_EQ(Says(Part("dreamBuild", "Caption")), stars < 5 ? "NEXT STAR" : "NEXT WILD BOX");
    EXPECT_EQ(Says(Part("dreamBuild", "progressBg/Text")), Number(points) + "/" + Number(needed));
    EXPECT_FLOAT_EQ(Part("dreamBuild", "progressBg/progress").Get<Image>()->fillAmount, float(points) / float(needed));
    const std::int64_t prize = *town.lvReward[std::size_t(stars)]->num;
    EXPECT_EQ(Says(Part("dreamBuild", "goods/Text")), stars < 5 ? Coins::TransSymbolValue(prize, 3) : "x1");
    // Checks the town's daily box, which can be ready, not ready yet, or missing.
    const std::int64_t readyAt = Town().bookRFRTime[std::size_t(page)], now = Time::WallMillis();
    EXPECT_EQ(Part("dailyTime").ActiveSelf(), readyAt > now);
    for (int look = 1; look <= 3; ++look)
      EXPECT_EQ(Part("dailyGift", "daily_box" + Number(look)).ActiveSelf(),
                stars > 0 && readyAt <= now && look == page / 2 + 1);
  }
  void AllLookAsTold() {
    for (int page = 0; page < 6; ++page) {
      LooksAsTold(page);
      game.Tap("UIBuildDreamMain/Right");
      game.Wait(0.1);
    }
    EXPECT_EQ(Page(), 6);
    EXPECT_TRUE(game.Sees("dreamRank/lock"));
    EXPECT_TRUE(Part("Town_7").FindDeep("bottom")->FindDeep("lock")->Active());
    EXPECT_FALSE(Part("Town_7").FindDeep("mid")->Active());
    game.Tap("UIBuildDreamMain/Right");
    game.Wait(0.1);
    for (int kind = 1; kind <= 5; ++kind) {
      const Node& badge = Part("buildBox", "box_" + Number(kind) + "/red");
      EXPECT_EQ(badge.ActiveSelf(), Boxes(kind) > 0) << kind;
      EXPECT_EQ(Part("buildBox", "box_" + Number(kind) + "/icon").Get<Image>()->color.r > 0.9F, Boxes(kind) > 0)
          << kind;
      if (badge.ActiveSelf()) EXPECT_EQ(Says(*badge.Find("Text")), Number(Boxes(kind)));
    }
  }
};

TEST_F(DreamPages, BoxesCanBePressedAgainAfterTwoSecondsWithoutReply) {
  InjectNetworkFaults();
  Enter("dream guide 3\ndream box 2 5\n");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (const double pause : {1.0, 1.5, 3.0}) {
    game.Tap("buildBox/box_2");
    game.Wait(pause);
  }
  SeeItThrough();
  SeeItThrough();
  EXPECT_EQ(Boxes(2), 3);
}

TEST_F(DreamPages, ShowTheTownsAsTheServerHasThem) {
  Enter(
      "dream guide 3\ndream town 1 2\ndream town 4 5\ndream town 5 4\ndream box 2 3\ndream box 3 1\ndream box 4 "
      "4\ndream box 5 2\n");
  EXPECT_EQ(game.Text("label_season"), "SEASON " + Number(Cfg().season));
  EXPECT_EQ(game.Text("coinAward"), Coins::TransGoldValue(Cfg().finalReward.front()->num, 9));
  const auto date = [](std::int64_t millis) {
    const std::time_t seconds = millis / 1000;
    char text[16];
    std::strftime(text, sizeof text, "%Y/%m/%d", std::gmtime(&seconds));
    return std::string(text);
  };
  EXPECT_EQ(game.Text("timeLabel"), date(Cfg().startTime) + "-" + date(Cfg().endTime));
  EXPECT_EQ(BuildDreamSystem::Instance().Waiting(), 3 + 1 + 4 + 2 + 3 + 1) << "boxes, taxes and the free box";
  AllLookAsTold();
  game.Tap("btn_daily");
  game.Until("UIBuildDreamIdleAward");
  game.Gone("UIBuildDreamIdleAward");
  game.Wait(1);
  EXPECT_FALSE(game.Find("btn_daily").Get<Button>()->Interactable());
  game.Tap("buildBox/box_2");
  SeeItThrough();
  EXPECT_EQ(Boxes(2), 2);
  EXPECT_EQ(Boxes(4), 4);
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox1");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIBuildDreamOpenBox1"), "YOUR BOXES, 2, 1, 4");
  const auto place = [this](const char* box) {
    return game.Find(std::string("UIBuildDreamOpenBox1/") + box).WorldRect().Center();
  };
  const Vec2 left = place("nItem1"), right = place("nItem2"), below = place("nItem3");
  EXPECT_TRUE(right.x > left.x + 200 && right.y == left.y);
  EXPECT_TRUE(below.x > left.x + 100 && below.x < right.x - 100 && below.y < left.y - 200);
  for (const int kind : {2, 3, 4})
    EXPECT_EQ(game.Text("nItem" + Number(kind - 1) + "/num"), Number(kind == 2 ? 2 : kind == 3 ? 1 : 4));
  SeeItThrough();
  if (game.Sees("UIAward")) CollectAward();
  game.Wait(1);
  EXPECT_EQ(Boxes(4), 0);
  EXPECT_FALSE(game.Find("btn_openAll").Get<Button>()->Interactable());
  AllLookAsTold();
}

TEST_F(DreamPages, TheMapLeadsToEachTownAndAWildBoxOffersThem) {
  Enter("dream guide 3\ndream town 3 2\ndream box 5 1\n");
  for (const int page : {3, 6, 1}) {
    game.Tap("btn_preview");
    game.Until("UIBuildDreamMap");
    game.Wait(0.5);
    EXPECT_EQ(WordsIn(game, "UIBuildDreamMap"),
              "THE MAP, Harbor Town, Flower Valley, Oasis, Snow Village, Jungle Camp, Sky City, Crown Square");
    const std::string place = "UIBuildDreamMap/nItem" + Number(page);
    EXPECT_EQ(game.Text(place + "/lName"), kTowns[page]);
    game.Tap(place);
    game.Gone("UIBuildDreamMap");
    EXPECT_EQ(Page(), page);
  }
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  EXPECT_FALSE(game.Find("BtnSure").Get<Button>()->Interactable());
  for (int town = 0; town < 6; ++town) {
    const std::string item = "UIBuildDreamWildSelect/nItem" + Number(town);
    EXPECT_EQ(game.Text(item + "/lName"), kTowns[town]);
    const std::string points = game.Text(item + "/Bar/lExp");
    EXPECT_THAT(points, testing::HasSubstr("+60"));
    EXPECT_TRUE(points.ends_with(town == 2 ? "/60" : "/20")) << points;
  }
}

TEST_F(DreamPages, BoxesEarnRankingPointsOnceAllTownsAreBuilt) {
  Enter("dream guide 3\ndream rank 40\ndream box 4 4\n");
  const int before = RankPoints();
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox4", 60);
  const std::string was = game.Text("lOld"), is = game.Text("lNew"), words = WordsIn(game, "UIBuildDreamOpenBox4");
  SeeItThrough();
  EXPECT_EQ(words, FormatText("TOWN RANKING, Your ranking points, {0}, {1}, To the next crown, {0}/{2}, 300M", was, is,
                              CrownAbove(before)));
  EXPECT_EQ(was, Number(before));
  EXPECT_EQ(is, Number(RankPoints()));
  EXPECT_GT(RankPoints(), before);
}

TEST_F(DreamPages, TheRankingShowsPlacesPointsAndPrizes) {
  Enter("dream guide 3\ndream rank 2\n");
  Changes page(game, "UIBuildDreamMain");
  game.Tap("btn_menu");
  game.Wait(0.5);
  EXPECT_EQ(page.ReadNew(), "btn_menuClose: there\nmenu: there, RULES BEST BUILDERS PAST SEASONS\n");
  game.Tap("btn_MenuGurus");
  game.Wait(1);
  EXPECT_THAT(page.ReadNew(), testing::AllOf(testing::StartsWith("Town_1: gone\n"
                                                                 "topStar: gone\n"
                                                                 "Point1/Light: gone\n"
                                                                 "Caption: gone\n"
                                                                 "btn_down: gone\n"
                                                                 "top/normal: gone\n"
                                                                 "btn_menuClose: gone\n"
                                                                 "menu: gone\n"
                                                                 "Town_7: there, 1 "),
                                             testing::HasSubstr("img: crown -> coin\ngoods/Text: RANK -> 300M\n"),
                                             testing::EndsWith("top/rank: there, 🏆 RANKING\n")));
  const int points = RankPoints();
  EXPECT_EQ(game.Text("dreamBuild/rank/rank"), "2");
  EXPECT_EQ(game.Text("dreamBuild/rank/rankPoint"), Number(points));
  EXPECT_EQ(Says(Part("dreamBuild", "progressBg/Text")), Number(points) + "/" + Number(CrownAbove(points)));
  EXPECT_EQ(Says(Part("dreamBuild", "goods/Text")), Coins::TransSymbolValue(Cfg().upCrown->crownGoods->num, 3));
  for (const char* const ofTowns : {"btn_down", "topStar", "Caption", "top/normal"})
    EXPECT_FALSE(game.Sees(std::string("UIBuildDreamMain/") + ofTowns)) << ofTowns;
  game.Tap("RankPopBtn");
  game.Until("UIBuildDreamRank");
  game.Wait(1);
  const Node& panel = *Node::FindActive("UIBuildDreamRank");
  EXPECT_FALSE(game.Sees("UIBuildDreamRank/awardNode")) << "first the players, then the prizes";
  EXPECT_EQ(Says(*panel.FindDeep("myRankItem")->FindDeep("score")), Number(points));
  for (const int medal : {1, 2, 3})
    EXPECT_EQ(panel.FindDeep("myRankItem")->FindDeep("medal" + Number(medal))->ActiveSelf(), medal == 2);
  for (const Text* const points : panel.FindDeep("scroll")->GetAllBelow<Text>()) {
    if (points->node->name != "score") continue;
    const Node& row = *points->node->Parent();
    const int place = std::stoi(Says(*row.FindDeep("rank")));
    EXPECT_EQ(row.FindDeep("self")->ActiveSelf(), place == 2) << place;
    EXPECT_EQ(points->GetText(), Number(int(*BuildDreamModel::Instance().RankLst[std::size_t(place) - 1]->score)));
  }
  game.Tap("btn_rewards");
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("UIBuildDreamRank/rankNode"));
  const auto& prizes = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::RankDreamTownCfg>()->pointsCfg;
  constexpr const char* kPlaces[] = {"1", "2", "3", "4-10", "11-50", "51-100", "101+"};
  std::vector<std::string> places, coins, promised;
  for (const Node* const row : panel.FindDeep("content_award")->Children()) {
    if (!row->Active()) continue;
    places.push_back(Says(*row->FindDeep("rank")));
    coins.push_back(Says(*row->FindDeep("coin")));
  }
  for (const auto& row : prizes) promised.push_back(Coins::TransGoldValue(row->reward.front()->num, 9));
  EXPECT_THAT(places, testing::ElementsAreArray(kPlaces));
  EXPECT_EQ(coins, promised);
}

TEST_F(DreamTown, AWildBoxHelpsTheTownThatIsChosen) {
  Enter("dream guide 3\ndream box 5 1\n");
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  Changes choice(game, "UIBuildDreamWildSelect"), page(game, "UIBuildDreamMain");
  game.Tap("nItem1/BtnSelect");
  EXPECT_EQ(choice.ReadNew(), "nItem1/nUnSelect: gone\nnSelect: there\nBtnSure: off -> usable\n");
  game.Tap("nItem3/BtnSelect");
  EXPECT_EQ(choice.ReadNew(),
            "nItem1/nSelect: gone\n"
            "nItem3/nUnSelect: gone\n"
            "nItem1/nUnSelect: there\n"
            "nItem3/nSelect: there\n");
  const std::int64_t before = Coins();
  game.Tap("BtnSure");
  SeeItThrough();
  EXPECT_EQ(page.ReadNew(), "box_5/red: gone\nbtn_daily: off -> usable\n") << "that town pays taxes now";
  EXPECT_EQ(Town().bookLevel, (std::vector<std::int32_t>{0, 0, 0, 2, 0, 0}));
  EXPECT_EQ(Coins(), before + 300'000);
  EXPECT_EQ(Boxes(5), 0);
}

// The town has all stars. Each wild box brings it 60 points, and every 80 points bring another wild box.
TEST_F(DreamTown, TheBarOfAFullTownKeepsItsPoints) {
  Enter("dream guide 3\ndream town 4 5\ndream box 5 2\n");
  for (const char* const points : {"60/80", "40/80"}) {
    game.Tap("buildBox/box_5");
    game.Until("UIBuildDreamWildSelect");
    game.Wait(0.5);
    game.Tap("nItem3/BtnSelect");
    game.Tap("BtnSure");
    std::string last;
    game.Until("nItem0/lExp");
    game.Until(
        [&] {
          if (game.Sees("nItem0/lExp")) last = game.Text("nItem0/lExp");
          return !IsShowing();
        },
        60);
    EXPECT_EQ(last, points);
    game.Wait(1);
  }
  EXPECT_EQ(Boxes(5), 1);
  sounds.Expect({"bld_experience_up", "bld_progress_up"});
}

TEST_F(DreamTown, ABoxWonWithASpinIsShownInTheMachine) {
  LogIn("dream guide 3\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("UILoungeSelect");
  game.Wait(0.5);
  game.Tap("nCardNormal/BtnSelect");
  game.Until("ButtonSpin");
  game.Gone("UILoadingTable");
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
  TriggerEvents("dream spin\n");
  game.Wait(1.5);
  game.Tap("ButtonSpin");
  game.Until("BuildDreamTips", 20);
  int box = 0;
  for (int kind = 1; kind <= 4; ++kind)
    if (Boxes(kind) == 1) box = 100010 + kind;
  EXPECT_EQ(game.Find("BuildDreamTips/type").Get<Image>()->sprite->name, "goods_6_" + std::to_string(box));
  game.Gone("BuildDreamTips");
  OpenTools(game);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("ToolBuildDream/Lock"));
}

TEST_F(DreamTown, IsLockedInAMachineUntilThePlayerIsAMember) {
  EnterAMachine("");
  OpenTools(game);
  game.Wait(1);
  EXPECT_TRUE(game.Sees("ToolBuildDream/Lock"));
  TriggerEvents("lounge 24\n");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("ToolBuildDream/Lock"));
}

TEST_F(DreamTown, TheLastStarPaysTheGreatPrizeAndOpensTheRank) {
  Enter("dream guide 3\ndream near\ndream box 5 1\n");
  const std::int64_t before = Coins();
  Changes page(game, "UIBuildDreamMain");
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  game.Tap("nItem0/BtnSelect");
  game.Tap("BtnSure");
  game.Until("UIBuildDreamCollect", 60);
  EXPECT_EQ(WordsIn(game, "UIBuildDreamCollect"),
            "ALL TOWNS ARE BUILT!, The season's grand prize is yours. From now on your boxes move you up in the "
            "ranking., 10,000,000,000, COLLECT");
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6, 6));
  game.Tap("UIBuildDreamCollect/Btn");
  game.Gone("UIBuildDreamCollect");
  // Waits until the town's bar shows the points that are left after the last star.
  game.Until([this] { return game.Sees("nItem0/lExp") && game.Text("nItem0/lExp") == "59/80"; }, 10);
  SeeItThrough();
  EXPECT_EQ(Coins(), before + 10'000'000 + 400'000);
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "miwu/build_5: gone\n"
            "box_5/red: gone\n"
            "reward: gone\n"
            "start_4/light: there\n"
            "dreamBuild/Caption: NEXT STAR -> NEXT RANKING POINT\n"
            "progress: 99% -> 74%\n"
            "progressBg/Text: 119/120 -> 59/80\n"
            "img: coin -> crown\n"
            "goods/Text: 400M -> RANK\n"
            "pass: there, ALL TOWNS ARE BUILT!\n");
}

// The season ends while the boxes are shown that finish the last town.
TEST_F(DreamTown, TheGreatPrizeIsShownBeforeTheSeasonsEnd) {
  Enter("dream guide 3\ndream near\ndream box 5 1\ndream ends 40\n");
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  game.Tap("nItem0/BtnSelect");
  const std::int64_t end = BuildDreamModel::Instance().Cfg()->endTime;
  game.Until([end] { return GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime() > end - 2000; }, 60);
  game.Tap("BtnSure");
  game.Until("UIBuildDreamCollect", 60);
  game.Wait(0.5);
  game.Tap("UIBuildDreamCollect/Btn");
  game.Gone("UIBuildDreamCollect");
  SeeItThrough();
  game.Until("UIBuildDreamEndTip");
  EXPECT_FALSE(game.Sees("UIBuildDreamMain"));
}

TEST_F(DreamTown, PrizesUnseenAtLogoutAreShownAtTheNextLogin) {
  Enter("dream guide 3\ndream near\ndream box 5 1\n");
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  game.Tap("nItem0/BtnSelect");
  game.Tap("BtnSure");
  game.Until("UIBuildDreamOpenBox2");
  LogOut();
  game.Tap("BtnLater");
  for (const char* const prize :
       {"YOUR TOWNS GROW, COLLECT, 400,000,000", "ALL TOWNS ARE BUILT!, COLLECT, 10,000,000,000"}) {
    game.Until("UIAward", 60);
    EXPECT_EQ(WordsIn(game, "UIAward"), prize);
    CollectAward();
  }
}

// The town closes while its boxes open, so that their reward stays unseen. The next boxes' reward is seen.
TEST_F(DreamTown, OnlyTheUnseenOfTwoRewardsIsShownAtTheNextLogin) {
  Enter("dream guide 3\ndream box 4 8\n");
  const std::int64_t before = Coins();
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox1");
  LayerManager::FindPanel("UIBuildDreamMain")->CloseSelf();
  SeeItThrough();
  const std::int64_t unseen = Coins() - before;
  TriggerEvents("dream box 4 20\n");
  game.Wait(2);
  TapLobbyButton("BuildDream");
  game.Until("UIBuildDreamMain");
  game.Wait(1);
  game.Tap("btn_openAll");
  SeeItThrough();
  ASSERT_NE(Coins() - before, 2 * unseen);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  EXPECT_EQ(WordsIn(game, "UIAward"), "YOUR TOWNS GROW, COLLECT, " + Coins::TransGoldValue(unseen, 13));
}

// The next season's rewards arrive while the boxes open.
TEST_F(DreamTown, StarsAreShownOnceIfTheSeasonChangesMeanwhile) {
  Enter("dream guide 3\ndream box 4 8\n");
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox1");
  for (const auto& town : BuildDreamModel::Instance().Cfg()->bookCfg)
    for (const auto& star : town->lvReward) star->num = star->num / 2;
  SeeItThrough();
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000", 60);
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// Points that are left after the last star bring crowns, whose coins come after the grand prize.
TEST_F(DreamTown, CrownsUnseenAtLogoutAreShownAtTheNextLogin) {
  Enter("dream guide 3\ndream near\ndream box 4 30\n");
  const std::int64_t before = Coins();
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamCollect", 120);
  constexpr std::int64_t kStarAndPrize = 10'400'000;
  const std::int64_t crowns = Coins() - before - kStarAndPrize;
  game.Wait(0.5);
  game.Tap("UIBuildDreamCollect/Btn");
  game.Until("UIBuildDreamOpenBox4", 60);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  EXPECT_EQ(WordsIn(game, "UIAward"), "TOWN RANKING, COLLECT, " + Coins::TransGoldValue(crowns, 13));
  CollectAward();
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(DreamTown, TownsPayTaxesOnceADay) {
  Enter("dream guide 3\ndream town 1 2\ndream town 4 1\n");
  const std::int64_t before = Coins();
  Changes page(game, "UIBuildDreamMain");
  game.Tap("btn_daily");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "daily_box1: gone\n"
            "dailyBox: there\n"
            "dailyTime: there, \n"
            "btn_daily: usable -> off\n");
  EXPECT_EQ(Coins(), before + 2 * 30'000);
  const auto place = [this](const std::string& gift) {
    return game.Find("UIBuildDreamIdleAward/" + gift).WorldRect().Center().x;
  };
  EXPECT_EQ(WordsIn(game, "UIBuildDreamIdleAward"), "YOUR TOWNS PAY TAXES, 30M, 30M");
  EXPECT_LT(place("nItem0"), place("nItem1"));
  EXPECT_NEAR((place("nItem0") + place("nItem1")) / 2, game.Find("UIBuildDreamIdleAward").WorldRect().Center().x, 1);
  sounds.Expect({"bld_box_open"});
  game.Until([] { return !Node::FindActive("UIBuildDreamIdleAward"); }, 20);
  game.Wait(1);
  EXPECT_TRUE(game.Sees("dailyTime"));
  game.Tap("dailyBox");
  game.Until("dailyTip");
  EXPECT_EQ(Coins(), before + 2 * 30'000);
  game.Gone("dailyTip");
  game.Wait(1);
  page.ReadNew();
  game.Tap("UIBuildDreamMain/Right");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "Town_1: gone\n"
            "start_0/light: gone\n"
            "start_1/light: gone\n"
            "Point1/Light: gone\n"
            "dailyTime: gone\n"
            "Town_2: there\n"
            "topStar/Text: Harbor Town -> Flower Valley\n"
            "Point2/Light: there\n"
            "progressBg/Text: 0/60 -> 0/20\n"
            "goods/Text: 150M -> 60M\n");
  game.Tap("btn_down");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "dailyGift: gone\n"
            "buildBox: gone\n"
            "coinMask: there, 1 Cottage 60,000,000 2 School 120,000,000 3 Fountain 225,000,000 4 Chapel 375,000,000 "
            "5 Wedding Hall 600,000,000\n");
  game.Tap("btn_down");
  game.Wait(1);
  game.Tap("UIBuildDreamMain/btn_town");
  game.Wait(2);
  EXPECT_EQ(page.ReadNew(),
            "dreamBuild: gone\n"
            "coinMask: gone\n"
            "buildDetail: there, Fountains, gardens, and a wedding every day. Cottage School Fountain Chapel Wedding "
            "Hall\n");
}

TEST_F(DreamTown, TaxesAreShownEvenIfThePageClosesBeforeTheReply) {
  Enter("dream guide 3\ndream town 1 2\n");
  const std::int64_t before = Coins();
  for (const char* const button : {"btn_daily", "UIBuildDreamMain/btn_close"})
    game.Find(button).Get<Button>()->FireClick();
  CollectAward();
  EXPECT_EQ(Coins(), before + 30'000);
}

// The reply to COLLECT ALL comes while the page still shows the taxes of a single town.
TEST_F(DreamPages, TaxesThatFollowOthersAreShownUntilTheirCoinsHaveFlown) {
  Enter("dream guide 3\ndream town 1 2\ndream town 4 1\n");
  Part("dailyBox").Get<Button>()->FireClick();
  game.Until("UIBuildDreamIdleAward");
  game.Wait(3);
  game.Find("btn_daily").Get<Button>()->FireClick();
  game.Gone("UIBuildDreamIdleAward", 20);
  game.Wait(2);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), Coins());
}

TEST_F(DreamTown, TaxesAreShownOnceIfThePageClosesInTheFrameOfTheReply) {
  Enter("dream guide 3\ndream town 1 2\n");
  GameSDK::Net().Pause();
  game.Tap("btn_daily");
  game.Wait(1);
  LayerManager::FindPanel("UIBuildDreamMain")->OnClosed([] { GameSDK::Net().Resume(); });
  game.Tap("UIBuildDreamMain/btn_close");
  CollectAward();
  EXPECT_FALSE(game.Sees("UIBuildDreamIdleAward"));
}

// The reply comes while the VIP club covers the town, so the taxes' page opens below the club.
TEST_F(DreamTown, LateTaxesAreShownOverTheStoreIfThePlayerGoesThere) {
  Enter("dream guide 3\ndream town 1 2\n");
  GameSDK::Net().Pause();
  game.Tap("btn_daily");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UINewVipInfo);
  game.Wait(1);
  GameSDK::Net().Resume();
  game.Wait(1);
  game.Tap("UINewVipInfo/BtnRecharge");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIBuildDreamIdleAward"));
  game.Gone("UIBuildDreamIdleAward");
  game.Tap("UILobbyShop/btn_close");
}

TEST_F(DreamTown, StarsAreShownEvenIfThePageClosesBeforeTheReply) {
  Enter("dream guide 3\ndream box 4 1\n");
  const std::int64_t before = Coins();
  for (const char* const button : {"btn_openAll", "UIBuildDreamMain/btn_close"})
    game.Find(button).Get<Button>()->FireClick();
  game.Until("UIAward");
  const std::int64_t stars = Coins() - before;
  EXPECT_GT(stars, 0);
  EXPECT_EQ(game.Text("UIAward/value"), Coins::TransGoldValue(stars, 12));
  CollectAward();
}

TEST_F(DreamTown, ASeasonThatEndsMakesRoomForTheNext) {
  Enter("dream guide 3\ndream town 2 5\ndream rank 4\ndream ends 25\n");
  game.Gone("UIBuildDreamMain", 60);
  game.Wait(3);
  EXPECT_EQ(WordsIn(game, "UIBuildDreamEndTip"),
            "SEASON OVER, This season of Build Dream has ended. New towns are waiting to be built!, OK");
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6));
  ASSERT_EQ(Town().history.size(), 1U);
  EXPECT_EQ(Town().history[0]->rank, 4);
  EXPECT_EQ(Town().history[0]->bookID, (std::vector<std::int32_t>{105, 205, 305, 405, 505, 605}));
}

TEST_F(DreamTown, ThePageOfPastSeasonsHasRoomForTheNewest) {
  Enter("dream guide 3\ndream past 9\n");
  game.Tap("btn_menu");
  game.Wait(1);
  game.Tap("btn_MenuExhibition");
  game.Until("UIBuildDreamExhibition");
  game.Wait(1);
  const int last = Town().history.front()->season;
  std::string seasons = "PAST SEASONS";
  for (int season = last; season > last - 8; --season) seasons += ", Season " + std::to_string(season);
  EXPECT_EQ(WordsIn(game, "UIBuildDreamExhibition"), seasons);
  game.Tap("UIBuildDreamExhibition/Season7");
  game.Until("UIBuildDreamExhibitionDetail");
  EXPECT_EQ(game.Text("UIBuildDreamExhibitionDetail/lSeason"), "SEASON " + std::to_string(last - 7));
}

TEST_F(DreamTown, ASeasonsEndDoesNotOpenThePage) {
  LogIn("dream guide 3\ndream town 2 5\ndream ends 25\n");
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain");
  for (int second = 0; second < 60; ++second) {
    game.Wait(1);
    ASSERT_FALSE(game.Sees("UIBuildDreamMain")) << second;
  }
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6)) << "the next season has begun";
}

// The season ends while the page only shows which boxes were opened.
TEST_F(DreamTown, BoxesOpenedRightBeforeTheSeasonsEndStillBringStars) {
  Enter("dream guide 3\ndream box 4 6\n");
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox1");
  GameApp::Interface().SendEvent<BuildDreamEndEvent>();
  game.Until("UIBuildDreamOpenBox3", 60);  // shows new stars
}

// The season ends while boxes are being opened. Their content is still shown, but counts for the old season.
TEST_F(DreamTown, BoxesThatAreOpenedAtTheSeasonsEndLeaveTheNextOneEmpty) {
  Enter("dream guide 3\ndream box 4 6\ndream ends 25\n");
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox2");
  game.Gone("UIBuildDreamMain", 60);
  EXPECT_TRUE(IsShowing());
  SeeItThrough();
  game.Wait(1);
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6));
}

}  // namespace
