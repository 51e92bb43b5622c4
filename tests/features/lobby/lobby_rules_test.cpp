// The lobby's rules: which machines and buttons it has, and which are locked or must be downloaded.

#include <gmock/gmock.h>

#include "../../null_parts.h"
#include "../../player/config_fixture.h"
#include "api/active.h"
#include "api/downloads.h"
#include "api/gifts.h"
#include "api/level_model.h"
#include "api/lobby_button.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/scene.h"
#include "api/service_locator.h"
#include "app/scene/scene_system.h"
#include "app/sdk/server_clock.h"
#include "features/lobby/lobby_system.h"
#include "player/config/qh_model.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;
using enum Define::C_UILobby::LobbyBtnIDEnum;
using BtnID = Define::C_UILobby::LobbyBtnIDEnum;

namespace {

struct Rules : ConfigFixture {
  struct Downloads : NullXZSystem {
    std::set<std::string> missing;
    std::vector<std::string> started;
    bool CheckXZByType(const std::string& type) override { return missing.contains(type); }
    void StartXZModuleInBack(const std::string& type, std::function<void(bool)>, bool) override {
      started.push_back(type);
    }
    void StartXZModule(const std::string& type, const UILobbyXZThemeData&, Finished) override {
      started.push_back("shown " + type);
    }
  };
  Downloads& downloads = *new Downloads;
  Ref<ILobbySystem> lobbySystem;
  Ref<ILobbyModel> model = GameApp::Interface().GetModel<ILobbyModel>();
  Ref<IPlatModel> plat = GameApp::Interface().GetModel<IPlatModel>();

  Rules() { GameApp::Interface().RegisterSystem<IXZSystem>(&downloads); }
  void Begin(std::string_view settings, UserCommonInfo user = {.level = 1}) {
    Ship("QHConfig", settings);
    GameApp::Interface().RegisterModel<IQHModel>(new QHModel);
    GameApp::Interface().RegisterSystem<ILobbySystem>(new LobbySystem);
    lobbySystem = GameApp::Interface().GetSystem<ILobbySystem>();
    PlatCommonCfg cfg{.saveUnlockLv = 10};
    cfg.clubCfg = ClubCfg{.limitLevel = {30}};
    cfg.roadCfg = {UserNoviceRoadCfg{.pluginID = int(Mission), .needLv = 5}};
    plat->SetPlatInfo(Rsp_GetPlatInfo{.cfg = std::move(cfg), .info = std::move(user)});
  }
};

TEST_F(Rules, MachinesComeFromCompactTexts) {
  Begin(R"({"ThemeEntryInfo": {"ThemeEntryCfg": [
    {"area": 1, "mainLabel": "1_40_1_2_7", "mainLst": ["1001_1"]},
    {"area": 5, "mainLabel": "5_35_1_0_3", "mainLst": ["1002_0"], "secLabel": "0_9", "secLst": ["1003_1_3", "1004_0"]},
    {"area": 6, "mainLabel": "9_35_1_0_1", "mainLst": ["1003_0"]}]}})");
  const auto areas = lobbySystem->GetHallThemeEntryCfg();
  ASSERT_EQ(areas.size(), 3u);
  EXPECT_EQ(model->MaxBetCount, 40);
  EXPECT_EQ(areas[0].kuang, 2);
  EXPECT_TRUE(areas[0].mainLst[0].bSocial && areas[0].mainLst[0].bBig);
  ASSERT_EQ(areas[1].secLst.size(), 4u) << "a short row is filled up";
  EXPECT_EQ(areas[1].secLst[0].state, 3);
  EXPECT_EQ(areas[1].secLst[3].playID, -1);
  EXPECT_EQ(areas[1].secLst[3].state, 2);
  EXPECT_TRUE(areas[2].bHide);

  const struct {
    int machine, minBet;
    bool locked;
  } cases[] = {{1001, 1, false}, {1002, 5, true}, {1003, 1, true}, {1099, 1, false}};
  for (const auto& c : cases) {
    EXPECT_EQ(lobbySystem->GetMinPosBet(c.machine), c.minBet) << c.machine;
    EXPECT_EQ(lobbySystem->GetThemeIsLock(c.machine), c.locked) << c.machine;
  }
  EXPECT_TRUE(lobbySystem->CheckExistComingSoon());
}

TEST_F(Rules, EachMachineOnTheScreenGetsItsTurnWithTheJackpot) {
  Begin("{}");
  EXPECT_EQ(lobbySystem->GetNextShowJackpot(), -1);
  lobbySystem->SetShowJackpotList({1, 2, 3});
  std::vector<int> turns;
  for (int i = 0; i < 6; ++i) turns.push_back(lobbySystem->GetNextShowJackpot());
  EXPECT_TRUE(std::equal(turns.begin(), turns.begin() + 3, turns.begin() + 3));
  EXPECT_THAT(std::vector(turns.begin(), turns.begin() + 3), testing::UnorderedElementsAre(1, 2, 3));
  EXPECT_TRUE(lobbySystem->IsShowThemeChange(1, 3));
  EXPECT_FALSE(lobbySystem->IsShowThemeChange(1, 3));
}

TEST_F(Rules, FeaturesOpenWithTheLevel) {
  constexpr int kGuided = 1;
  const struct {
    BtnID id;
    int level, status;
    bool locked;
  } cases[] = {{PiggyBank, 9, 0, true},
               {PiggyBank, 10, 0, false},
               {Club, 29, 0, true},
               {Club, 30, 0, false},
               {Mission, 4, 0, false},
               {Mission, 4, kGuided, true},
               {NormalGift, 1, kGuided, false},
               {Mission, 5, kGuided, false}};
  Begin("{}");
  for (const auto& c : cases) {
    PlatModel::Instance().UserInfo() = UserCommonInfo{.level = c.level, .pbStatus = c.status};
    Model<ILevelModel>()->PerformLevel(c.level);
    EXPECT_EQ(lobbySystem->GetIsLock(c.id), c.locked) << int(c.id) << " at level " << c.level;
  }
}

TEST_F(Rules, OnlyOfferedButtonsAreShown) {
  Begin(R"({"HallButtonModuleCfg": {"rightLst": [8, 10, 15, 16, 12, 10], "bottomLst": [11, 24, 10]}})", {.level = 400});
  EXPECT_EQ(lobbySystem->GetAllButtonModuleCfg(), (std::vector{8, 10, 11}));
  EXPECT_TRUE(lobbySystem->CheckBtnIDExist(Club));
  GameApp::Interface().GetModel<IGiftModel>()->IsShowLimitGift(true);
  EXPECT_EQ(lobbySystem->GetHallRightModuleCfg().rightLst, (std::vector{8, 10, 16, 10}));
  Model<ILevelModel>()->PerformLevel(9);
  EXPECT_FALSE(lobbySystem->CheckBtnIDExist(PiggyBank));
}

TEST_F(Rules, PlaysFillWholePages) {
  struct Plays : QHModel {
    int count = 0;
    QHModelData::HallPlayModuleCfg GetHallPlayModuleCfg() override {
      std::vector<QHModelData::HallPlayLabelCfg> plays{{.playID = 1012}};  // a machine that this version doesn't have
      for (int i = 1; i <= count; ++i) plays.push_back({.playID = i});
      return {.playResolveLst = plays};
    }
  };
  Begin("{}");
  auto& plays = *new Plays;
  GameApp::Interface().RegisterModel<IQHModel>(&plays);
  for (const auto& [count, shown] : {std::pair{6, 6}, {7, 15}, {15, 15}, {16, 24}}) {
    plays.count = count;
    EXPECT_EQ(int(lobbySystem->GetHallPlayModuleCfg().playResolveLst->size()), shown) << count;
  }
}

TEST_F(Rules, AFeatureWaitsForItsModules) {
  Begin("{}", {.level = 19});
  plat->UserInfo()->level = 19;
  const struct {
    const char* missing;
    BtnID id;
    bool checkLevel, needed;
  } cases[] = {{"10", Club, false, true},
               {"6", Club, false, true},
               {"10", Club, true, false},
               {"-61", Stamp, false, true},
               {"-62", Stamp, false, false},
               {"", MonthCard, false, true},
               {"5", Shop, false, false},
               {"9", Challenge_Merge, false, true},
               {"9_1", Challenge_Merge, false, false}};
  for (const auto& c : cases) {
    downloads.missing = {c.missing};
    EXPECT_EQ(lobbySystem->IsNeedXZModule(c.id, c.checkLevel), c.needed) << c.missing << " for " << int(c.id);
  }
  downloads.missing = {"6", "10"};
  lobbySystem->StartXZModule(Club, {}, {});
  EXPECT_EQ(std::exchange(downloads.started, {}), (std::vector<std::string>{"6", "shown 10"}));
  downloads.missing = {"-5", "27"};
  lobbySystem->CheckXZModuleLow();
  EXPECT_EQ(downloads.started, std::vector<std::string>{"27"}) << "one at a time, and only for the player's level";
}

// The dot for news disappears once the player has looked at the feature. The number of unclaimed rewards stays.
TEST_F(Rules, ARedPointShowsUnclaimedRewardsAndNews) {
  static std::int64_t news = 0;
  static int waiting = 0, level = 1;
  Begin(R"({"ShowPlayerGuide": {"bShow": true}})");
  AddLobbyButton({.id = Mission,
                  .badgeCount = [] { return waiting; },
                  .news = [] { return news; },
                  .level = [] { return level; }});
  EXPECT_FALSE(HasNews(Mission));
  news = 7, waiting = 2;
  EXPECT_TRUE(HasNews(Mission));
  MarkNewsSeen(Mission);
  EXPECT_FALSE(HasNews(Mission));
  EXPECT_EQ(WaitingAt(Mission), 2);
  news = 8;
  EXPECT_TRUE(HasNews(Mission));
  level = 50;  // locks the feature, as it is above the player's level
  EXPECT_FALSE(HasNews(Mission));
  EXPECT_EQ(WaitingAt(Mission), 0);
}

TEST_F(Rules, TheLobbyRequestsTheRankingsRegularly) {
  struct Net : PlatNet {
    std::vector<int> asked;
    void Send(int, const msg::Message& request) override {
      if (&msg::TypeOf(request) == &Req_GetRankList::kType)
        asked.push_back(static_cast<const Req_GetRankList&>(request).rankType);
    }
  };
  struct Place : SceneSystem {
    std::string name = "LoginScene";
    const std::string& GetCurSceneName() const override { return name; }
  };
  auto& net = *new Net;
  auto& place = *new Place;
  GameApp::Interface().RegisterNet<IPlatNet>(&net);
  GameApp::Interface().RegisterSystem<ISceneSystem>(&place);
  Begin("{}");
  engine.RunFor(70, 0.25);
  EXPECT_EQ(net.asked, std::vector<int>{});
  place.name = "LobbyScene";
  engine.RunFor(59, 0.25);
  EXPECT_EQ(net.asked, std::vector<int>{});
  engine.RunFor(62, 0.25);
  EXPECT_EQ(net.asked, (std::vector{101, 101, 102}));
}

}  // namespace
