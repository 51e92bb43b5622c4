// Checks the configuration texts that come with the game.

#include "../ui/panel_fixture.h"
#include "api/config_texts/jackpots.h"
#include "api/config_texts/missions.h"
#include "api/config_texts/shop.h"
#include "api/json.h"
#include "engine/folders.h"
#include "features/challenge/challenge_data.h"
#include "features/dream_town/town_config.h"
#include "features/quest/quest_config.h"
#include "features/ranks/ranks_config.h"
#include "features/road/road_config.h"
#include "features/stamps/stamp_name_config.h"
#include "player/config/country_model.h"
#include "player/config/qh_model.h"
#include "player/goods/goods_model.h"
#include "ui/release_manager.h"

namespace {

struct Shipped : PanelFixture {
  std::string errors;
  Shipped() {
    Folders::SetContent("content");
    ReleaseManager::Instance().node->Destroy();
    Run(0.02);  // removes the old ReleaseManager, which still says that the texts are missing
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level >= LogLevel::Warning) errors += text + "\n";
    });
  }
  ~Shipped() override { SetLogHook({}); }

  template <class T>
  T Text(const std::string& name) {
    std::optional<T> config;
    ReleaseManager::Instance().LoadJson(name, {}, [&](const AssetRef<TextAsset>& text) {
      config = GameApp::Interface().GetUtility<IJson>()->Decode<T>(text->text);
    });
    EXPECT_TRUE(config) << name;
    return config.value_or(T{});
  }
};

TEST_F(Shipped, SettingsHaveEveryKey) {
  auto& model = *new QHModel;
  GameApp::Interface().RegisterModel<IQHModel>(&model);
  for (const bool other : {false, true}) {
    model.TSShowTest(other);
    EXPECT_FALSE(model.GetThemeEntryInfo().ThemeEntryCfg.empty());
    EXPECT_FALSE(model.GetHallPlayModuleCfg().playResolveLst->empty());
    EXPECT_TRUE(model.GetHallButtonModuleCfg().bShowBottom);
  }
  EXPECT_EQ(model.ScenePopSort()->scenePopUILst.size(), 10u);
  EXPECT_TRUE(model.SceneGiftCfg() && model.GetForceXZCfg() && model.GetLimitGiftCfg());
  EXPECT_GT(model.GetAutoSpinCfg().spinData.max, 0);
  model.GetHallZoomCfg(), model.GetExpandShow(), model.GetNewPlayerGuideShow(), model.GetRateUsCfg();
  model.GetRateStarCfg(), model.GetShowTestCfg(), model.GetLoginExImg(), model.GetShowAutoSpinCfg();
  model.GetSpeedGiftLvUpCfg(), model.GetFirstPayLvUpCfg(), model.GetAddBetCfg(), model.GetQuestShowCfg();
  model.GetNewSlotLockCfg(), model.GetPassCoinShow(), model.GetEmailCommunity(), model.GetNewLevelRushCfg();
  model.GetWorldHuntShowCfg(), model.GetSlotsSymbolShowType(), model.GetExtraBetTimesCfg(), model.GetMaxBetTipCfg();
  model.GetVersionTipCfg(), model.GetBrokeGiftCfg();
  EXPECT_EQ(errors, "");
}

// The game uses these rows if it finds no row for a certain machine or item. So they must exist.
TEST_F(Shipped, TablesHaveTheirDefaultRows) {
  const auto has = [](const auto& rows, auto key, int value) { return std::ranges::count(rows, value, key) == 1; };
  EXPECT_TRUE(has(Text<JackPotConfig>("JackPotConfig").JPThemeCfg, &JPThemeCfg::jp_mul, 10));
  EXPECT_TRUE(has(Text<JackPotConfig>("JackPotConfig").JPSystemCfg, &JPSystemCfg::jp_scene_type, 1));
  EXPECT_TRUE(has(Text<QuestConfig>("QuestConfig").JouneyChapterCfg, &QuestChapterCfg::landID, 2));
  EXPECT_TRUE(has(Text<QuestConfig>("QuestConfig").QuestStampNameCfg, &QuestStampNCfg::stampID, 101));
  EXPECT_TRUE(has(Text<RanksConfig>("RankConfig").RanksInfo, &LocalRanksCfg::rank, 15));
  EXPECT_TRUE(has(Text<RookieInfoList>("RookieLoadConfig").RookieInfo, &RookieInfoCfg::rookieID, 4));
  EXPECT_TRUE(has(Text<BuildDreamConfig>("BuildDreamConfig").Season1, &LocalBuildDreamCfg::cardID, 7));
  EXPECT_EQ(Text<StampNameConfig>("StampNameConfig").Section1.size(), 21u * 9);
  EXPECT_EQ(Text<MissionTypeOut>("MissionConfig").NewSlotsPassMisson.size(), 15u);
  EXPECT_TRUE(has(Text<Define::Challenge::ChallengeConfig>("ChallengeConfig").MergeGame,
                  &Define::Challenge::MergeItemData::serverID, 802));
  Text<ShopProductInfo>("ShopConfig");

  auto& goods = *new GoodsModel;
  auto& countries = *new CountryModel;
  GameApp::Interface().RegisterModel<IGoodsModel>(&goods);
  GameApp::Interface().RegisterModel<ICountryModel>(&countries);
  for (const int type : {-5, -4, -3, -2, -1, 1, 2, 3, 4, 5, 6, 7, 20001})
    EXPECT_TRUE(goods.GetLocalItemsCfg(type, 0, 0)) << type;
  EXPECT_FALSE(goods.GetAllFrameList().empty());
  EXPECT_EQ(countries.GetCountryInfo("nowhere").key, "US");
}

}  // namespace
