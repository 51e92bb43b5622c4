// Tests what the platform's model and system return for different states of the player.

#include "../null_parts.h"
#include "../ui/panel_fixture.h"
#include "api/client_state.h"
#include "api/goods.h"
#include "api/level_model.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/player_flags.h"
#include "api/product_model.h"
#include "api/profile_model.h"
#include "api/purchase_scenes.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/service_locator.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/tables_model.h"
#include "api/vip_model.h"
#include "app/sdk/server_clock.h"
#include "base/time_units.h"
#include "player/goods/goods_model.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_system.h"
#include "player/plat/timed_bonus.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/payloads.h"

using namespace PlatEvent;
using msg::Sub;

namespace {

struct State : PanelFixture {
  struct Clock : ServerClock {
    std::int64_t now = 1'700'000'000;  // 14 November 2023, 22:13:20 UTC
    std::int64_t GetServerTime() const override { return now; }
  };
  Clock& clock = *new Clock;
  Ref<IPlatModel> model = GameApp::Interface().GetModel<IPlatModel>();
  Ref<IPlatSystem> system = GameApp::Interface().GetSystem<IPlatSystem>();

  State() { GameApp::Interface().RegisterSystem<IServerClock>(&clock); }
  void LogIn(PlatCommonCfg cfg = {}, UserCommonInfo info = {}) {
    model->SetPlatInfo(Rsp_GetPlatInfo{.cfg = std::move(cfg), .info = std::move(info)});
  }
};

// ---- The model ----

TEST_F(State, AnswersBeforeTheLogin) {
  EXPECT_EQ(Model<ILevelModel>()->Level_S0(), "LV.-1");
  EXPECT_FALSE(Model<IVipModel>()->IsNewVip() || model->IsNewQuest() || Model<IVipModel>()->GetVipInfo(1) ||
               Model<IVipModel>()->GetMaxVipInfo());
  EXPECT_EQ(
      Model<IProfileModel>()->HeadFrame() + Model<IProfileModel>()->HeadTheme() + Model<IProfileModel>()->SectionRank(),
      0);
  EXPECT_EQ(Model<IProfileModel>()->Country(), "");
  EXPECT_EQ(Model<ITablesModel>()->GetPlayID(101), 1001);
  EXPECT_EQ(model->GetCollectSys(1)->open, 0);
  EXPECT_EQ(Model<IProductModel>()->GetGoldCostRate(ProductInfo{}), 1);
}

TEST_F(State, OldVipSchemesGetALevelWithoutAdvantages) {
  for (const int isNew : {0, 1}) {
    PlatCommonCfg cfg;
    cfg.vipCfg = {VipCfg{.level = 1, .coinMult = 1.15f}, VipCfg{.level = 2}};
    LogIn(std::move(cfg), {.userVipInfo = UserVipInfo{.abNew = isNew}});
    EXPECT_EQ(Model<IVipModel>()->GetVipInfo(0)->level, isNew) << "the nearest row stands in for a missing one";
    EXPECT_EQ(Model<IVipModel>()->GetVipInfo(-3)->level, isNew);
    EXPECT_EQ(Model<IVipModel>()->GetVipInfo(99)->level, 2);
  }
}

TEST_F(State, FindsMachinesAndTheirScenes) {
  PlatCommonCfg cfg;
  cfg.hallPlayCfg = {HallPlayCfg{.playID = 1001, .socialCfgId = 7}, HallPlayCfg{.playID = 1002}};
  cfg.hallPlayCfg[1]->sceneInfo = {SceneInfo{.sceneID = 102}, SceneInfo{.sceneID = 103}};
  cfg.socialCfg = {SocialCfg{.socialCfgID = 7, .skin = 3}};
  LogIn(std::move(cfg));
  EXPECT_EQ(Model<ITablesModel>()->GetPlayID(103), 1002);
  EXPECT_EQ(Model<ITablesModel>()->GetSceneCfg(1002, -1)->sceneID, 103);
  EXPECT_EQ(Model<ITablesModel>()->GetSceneCfg(1002, 102)->sceneID, 102);
  EXPECT_FALSE(Model<ITablesModel>()->GetSceneCfg(1002, 5) || Model<ITablesModel>()->GetSceneCfg(1001, -1) ||
               Model<ITablesModel>()->GetSceneCfg(9, -1));
  EXPECT_EQ(Model<ITablesModel>()->GetSocialCfg(1001)->skin, 3);
  EXPECT_FALSE(Model<ITablesModel>()->GetSocialCfg(1002) || Model<ITablesModel>()->GetSocialCfg(9));
}

TEST_F(State, KnowsFromWhichLevelFeaturesAreOpen) {
  using enum Define::C_UILobby::LobbyBtnIDEnum;
  PlatCommonCfg cfg{.saveUnlockLv = 10, .accelCfg = AccelCfg{.lockLv = 12}, .loungeCfg = LoungeCfg{.unlockLv = 23}};
  for (const int plugin : {7, 15, 25})
    cfg.roadCfg.push_back(UserNoviceRoadCfg{.pluginID = plugin, .needLv = plugin * 2});
  const auto levels = [&] {
    std::string story;
    for (const auto id : {PiggyBank, NormalGift, Lounge, BuildDream, Rank, WorldHunt, SpeedGift, Quest, NewTask, Set})
      story += std::to_string(Model<ILevelModel>()->GetModuleLimitLv(id)) + " ";
    return story;
  };
  LogIn(std::move(cfg), {.pbStatus = 0});
  EXPECT_EQ(levels(), "10 1 23 23 30 0 -1 -1 -1 -1 ");
  model->UserInfo()->pbStatus = 3;
  EXPECT_EQ(levels(), "10 1 23 23 30 0 12 14 50 -1 ");
  EXPECT_EQ(Model<ILevelModel>()->GetModuleLimitLv(Club), -1);
  Model<IPlatConfig>()->PlatCfg()->clubCfg = ClubCfg{.limitLevel = {30, 40}};
  EXPECT_EQ(Model<ILevelModel>()->GetModuleLimitLv(Club), 30);
}

TEST_F(State, ReadsFlagsByTheirBits) {
  LogIn({}, {.userVipInfo = UserVipInfo{.upLvSt = 2}, .userIndepInfo = UserIndepInfo{.clientSt = INT64_MIN | 1}});
  for (const int bit : {0, 63, 64})
    EXPECT_TRUE(Model<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType(bit))) << bit;
  EXPECT_FALSE(Model<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType(1)));
  EXPECT_TRUE(Model<IVipModel>()->GetVipCollectStatus(33));
  EXPECT_FALSE(Model<IVipModel>()->GetVipCollectStatus(32));
}

TEST_F(State, SeveralLevelsAtOnceMoveTheBar) {
  LogIn({}, {.needExp = 100, .nextLevelInfo = Pro_PointLevelUpInfo{.needExp = 200}});
  const auto up = [&](std::vector<int> levels, int next) {
    Rsp_PointLevelUp msg{.nextLevelInfo = Pro_PointLevelUpInfo{.needExp = next}};
    for (const int needExp : levels) msg.levelUpInfo.push_back(Pro_PointLevelUpInfo{.needExp = needExp});
    Model<ILevelModel>()->SetPointLevelUp(std::move(msg));
    return std::pair(Model<ILevelModel>()->LastNeedExp(), Model<ILevelModel>()->NeedExp());
  };
  EXPECT_EQ(up({200}, 300), std::pair(200L, 300L));
  EXPECT_EQ(up({300, 400, 500}, 600), std::pair(400L, 600L));
}

TEST_F(State, ComparesProductsWithTheCheapestPack) {
  const auto product = [](int id, double price, std::int64_t coins) {
    ProductInfo made{.itemID = id, .price = price};
    made.goods = {Pro_GoodsInfo{.type = 2, .num = coins}, Pro_GoodsInfo{.type = 6, .num = 5}};
    return made;
  };
  PlatCommonCfg cfg{.storeInfo = StoreInfo{}};
  cfg.storeInfo->productInfos = {product(339, 4.5, 1000)};
  LogIn(std::move(cfg));
  EXPECT_EQ(Model<IProductModel>()->GetGoldCostRate(product(1, 9.5, 2500)), 1) << "4.5 and 9.5 count as 4 and 10";
  EXPECT_EQ(Model<IProductModel>()->GetBaseGoldRate(5000, 4), 5);
  EXPECT_EQ(Model<IProductModel>()->GetGoldBaseNum(product(1, 9.5, 0)), 2500);
  EXPECT_EQ(Model<IProductModel>()->GetGoldCostRate(product(1, 0.4, 2500)), 1) << "free";
}

TEST_F(State, AThemeStaysIfTheListOfPropsBecomesShorter) {
  LogIn({}, {.userStatsInfo = UserStatsInfo{.propUses = {"4"}}});
  Model<IProfileModel>()->HeadTheme(43001);
  EXPECT_EQ(Model<IProfileModel>()->UserStatsInfo()->propUses, (std::vector<std::string>{"4", "0", "43001"}));
  EXPECT_EQ(Model<IProfileModel>()->HeadTheme(), 43001);
}

TEST_F(State, ATimedPropThatIsWonAgainCountsAgain) {
  LogIn();
  const int soon = int(clock.now) + 100, later = soon + 100;
  const auto change = [&](int total, int by, int expires) {
    const ExpireProp prop{.propID = 2, .subPropID = 5, .expireTime = expires, .totalNum = total, .incrNum = by};
    GameApp::Interface().GetSystem<IGoodsSystem>()->UpdateAllPropInfo(
        1, {PropInfo{.propType = int(ServerPropType::Expire), .data = msg::Serialize(prop)}});
  };
  const auto expires = [&] {
    const auto found = Model<IProductModel>()->PropExpireInfos().find(2);
    return found == Model<IProductModel>()->PropExpireInfos().end() || found->second.empty()
               ? 0
               : *found->second.at(5)->expireTime;
  };
  change(1, 1, soon);
  EXPECT_EQ(expires(), soon);
  change(0, -1, soon);
  EXPECT_EQ(expires(), 0);
  change(1, 1, later);
  EXPECT_EQ(expires(), later);
}

TEST_F(State, TheLobbysBonusIsDueByItsClocksAndItsCounts) {
  const std::int64_t now = clock.now * 1000, later = now + 1;
  EXPECT_FALSE(IsTimedBonusDue());
  const struct {
    std::int64_t silver, gold;
    int towardsMiniSlot, towardsWheel;
    bool isDue;
  } cases[] = {{later, later, 3, 2, false},
               {now, later, 0, 0, true},
               {later, now, 0, 0, true},
               {later, later, 4, 0, true},
               {later, later, 0, 3, true}};
  for (const auto& each : cases) {
    LogIn({}, {.ftInfo = FixedTimeInfo{.nextStartTime1 = each.silver,
                                       .nextStartTime2 = each.gold,
                                       .progress3 = each.towardsMiniSlot,
                                       .progress4 = each.towardsWheel}});
    EXPECT_EQ(IsTimedBonusDue(), each.isDue)
        << each.silver - now << " " << each.gold - now << " " << each.towardsMiniSlot << " " << each.towardsWheel;
  }
}

// ---- The system ----

TEST_F(State, DaysChangeAtTheServersMidnight) {
  const std::int64_t midnight = 19676 * kDaySeconds - 8 * kHourSeconds;
  EXPECT_TRUE(system->CheckIsDiffDay(midnight * 1000 - 1, midnight * 1000, false))
      << "eight hours east before the login";
  EXPECT_FALSE(system->CheckIsDiffDay(midnight, midnight + kDaySeconds - 1, true));
  clock.now = midnight - 30;
  EXPECT_EQ(system->GetTomorrowTime(), midnight);
  clock.now = midnight;
  EXPECT_EQ(system->GetTomorrowTime(), midnight + kDaySeconds);

  LogIn({.timeZone = std::int32_t(5 * kHourMillis + 30 * kMinuteMillis)});
  EXPECT_TRUE(system->CheckIsDiffDay(19676 * kDaySeconds - 11 * kHourSeconds / 2 - 1,
                                     19676 * kDaySeconds - 11 * kHourSeconds / 2, true));
  EXPECT_EQ(system->GetTomorrowTime(), 19676 * kDaySeconds - 5 * kHourSeconds);
  EXPECT_EQ(system->TranServerTime(0).tm_min, 30);
}

TEST_F(State, RewritesDates) {
  const std::pair<const char*, const char*> cases[] = {{"2024-02-29 07:08:09", "29/02/2024 07:08"},
                                                       {"2023-02-29 07:08:09", ""},
                                                       {"2024-02-29 24:00:00", ""},
                                                       {"2024-2-9 07:08:09", ""},
                                                       {"0000-01-01 00:00:00", ""},
                                                       {"", ""}};
  for (const auto& [text, want] : cases) EXPECT_EQ(system->TransDateTime(text, "dd/MM/yyyy HH:mm"), want) << text;
}

TEST_F(State, TheNextRunOfAHuntIsAnnouncedOnce) {
  const auto announced = [&](int onSt, int open, std::int64_t endTime) {
    UserHuntInfo hunts;
    hunts.huntInfos = {HuntInfo{.huntID = 1, .open = open, .endTime = endTime, .unlockLv = 5, .onSt = onSt}};
    model->UserInfo()->userHuntInfo = std::move(hunts);
    system->HandleUserHuntInfoNext();
    return Model<IClientState>()->TakeNewHuntRun(1);
  };
  LogIn({}, {.level = 5});
  EXPECT_FALSE(announced(0, 1, 10));
  EXPECT_FALSE(announced(1, 1, 10));
  EXPECT_TRUE(system->GetCollectSysisoping(1));
  EXPECT_FALSE(announced(1, 1, 20)) << "it has begun";
  EXPECT_TRUE(announced(1, 0, 20));
  EXPECT_FALSE(announced(1, 0, 20));
  Model<ILevelModel>()->PerformLevel(4);
  EXPECT_TRUE(system->GetCollectSysIsLock(1));
}

TEST_F(State, PurchasesGrowWithRankVipAndCoupons) {
  struct Ranks : NullRankSystem {
    double SectionStoreAdd() override { return 0.1; }
    double SectionBonusAdd() override { return 0; }
  };
  struct Sale : NullCLevelSystem {
    double mult = 0;
    double GetDoubleSellMult(int, double) override { return mult; }
  };
  Sale& sale = *new Sale;
  GameApp::Interface().RegisterSystem<IRankSystem>(new Ranks);
  GameApp::Interface().RegisterSystem<ICLevelSystem>(&sale);
  PlatCommonCfg cfg{.brokenPackCfg = BrokenPackCfg{.addMul = 50}};
  cfg.vipCfg = {VipCfg{.level = 1, .coinMult = 1.15f}};
  LogIn(std::move(cfg), {.userVipInfo = UserVipInfo{.vipLv = 1, .abNew = 1},
                         .userStoreData = UserStoreDataE{.couponEffectSubPropID = 3}});
  GoodsModel::Instance().ExpirePropList() = {ExpireProp{.propID = 6, .subPropID = 3, .extInt = 30}};
  EXPECT_EQ(system->GetBaseStoreAdd(), 1.25);
  EXPECT_EQ(system->GetTotalStoreAdd(ItemSceneID::Shop, 1, 5), 1.625);
  EXPECT_EQ(system->GetTotalStoreAdd(ItemSceneID::Shop, 1, 5, true), 1.25);
  sale.mult = 2;
  EXPECT_EQ(system->GetTotalStoreAdd(ItemSceneID::BrokeGift, 1, 5, true), 3.125);
  EXPECT_EQ(system->GetTotalStoreAdd(ItemSceneID::GrowthFund, 1, 5), 0);
}

TEST_F(State, TheLobbyIsDressedForTheSeasonUnlessThePlayerPrefersAnotherTheme) {
  constexpr int kOwn = 43002;
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  constexpr std::string_view kKey = Define::S_UIThemeUser::SpecialActive;
  const std::int64_t now = clock.now * 1000;
  LogIn({}, {.userStatsInfo = UserStatsInfo{.propUses = {"0", "0", std::to_string(kOwn)}}});
  EXPECT_EQ(system->GetHallSpecialActive(), 0) << "the player no longer has this theme";
  GoodsModel::Instance().ExpirePropList() = {ExpireProp{.propID = kOwn, .expireTime = -1}};
  EXPECT_EQ(system->GetHallSpecialActive(), kOwn);
  EXPECT_EQ(storage->GetDataById<SpecialActiveLocalData>(kKey).state, SpecialActiveLocalData::kNone);

  Model<IPlatConfig>()->PlatCfg()->specialActive = {
      SpecialActiveTime{.activeType = 2, .startTime = now, .endTime = now + 5000}};
  EXPECT_EQ(system->GetHallSpecialActive(), 2);
  auto choice = storage->GetDataById<SpecialActiveLocalData>(kKey);
  EXPECT_EQ(choice.time, now + 5000);
  choice.state = SpecialActiveLocalData::kOwnTheme;
  storage->SetDataById(kKey, choice);
  EXPECT_EQ(system->GetHallSpecialActive(), kOwn);
  clock.now += 6;
  EXPECT_EQ(system->GetHallSpecialActive(), kOwn) << "the season is over";
  Model<IPlatConfig>()->PlatCfg()->specialActive[0]->endTime = now + 90'000;
  EXPECT_EQ(system->GetHallSpecialActive(), 2) << "the player's choice was for the last season";
  Model<IPlatConfig>()->PlatCfg()->specialActive[0]->endTime = now + 190'000;
  EXPECT_EQ(system->GetHallSpecialActive(), 2);
  EXPECT_EQ(storage->GetDataById<SpecialActiveLocalData>(kKey).time, now + 190'000) << "for the next choice";
}

TEST_F(State, TheGrowthFundIsCollectedWhenNothingReachedIsLeft) {
  PassInfo levels;
  for (const int lv : {0, 1, 2, 3}) levels.levelCfgs.push_back(PassLevelCfg{.lv = lv, .exp = lv * 10});
  LogIn({.growUpFundCfg = GrowUpFundCfg{.lvCfg = std::move(levels)}}, {.userGrowUpInfo = UserGrowUpInfo{}});
  const auto collected = [&](int exp, std::int64_t free, std::int64_t gold, int plusFlag) {
    UserPassInfo player{.exp = exp, .plusFlag = plusFlag};
    player.allColStatus = {PassColStatus{.passType = 0, .colStatus = {free}},
                           PassColStatus{.passType = 1, .colStatus = {gold}}};
    model->UserGrowthFundPassInfo(std::move(player));
    return system->IsGrowthFundPassCollect();
  };
  EXPECT_TRUE(collected(5, 0, 0, 0));
  EXPECT_FALSE(collected(25, 0b010, 0, 0));
  EXPECT_TRUE(collected(25, 0b110, 0, 0));
  EXPECT_FALSE(collected(25, 0b110, 0b010, 1));
  EXPECT_TRUE(collected(30, 0b1110, 0b1110, 1));
}

}  // namespace
