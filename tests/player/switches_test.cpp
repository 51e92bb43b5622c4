#include <nlohmann/json.hpp>

#include "api/lobby_modules.h"
#include "api/plat.h"
#include "config_fixture.h"
#include "player/config/qh_model.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "sdk/modules/gfw_qh_key.h"

namespace {

struct Settings : ConfigFixture {
  Ref<IQHModel> Model(std::string_view shipped, std::string_view sent = "") {
    Ship("QHConfig", shipped);
    auto& cache = BaseModule::Module<GFW_QHKey>().DataModel().CacheQHKey;
    cache = sent.empty() ? nullptr : std::make_shared<nlohmann::ordered_json>(nlohmann::ordered_json::parse(sent));
    GameApp::Interface().RegisterModel<IQHModel>(new QHModel);
    return GameApp::Interface().GetModel<IQHModel>();
  }
};

TEST_F(Settings, ComeFromTheServerOrElseFromTheShippedFile) {
  const auto model = Model(R"({"ShowAutoSpinCfg": {"bDKShow": true}, "LoginExImg": {"exImg": "shipped"},
                               "VersionTipCfg": "{\"tip\": \"a text that holds a record\"}"})",
                           R"({"LoginExImg": {"exImg": "sent"}, "ShowAutoSpinCfg": "{broken"})");
  EXPECT_EQ(model->GetLoginExImg(), "sent");
  EXPECT_TRUE(model->GetShowAutoSpinCfg()) << "what the server sent is no record";
  EXPECT_EQ(model->GetVersionTipCfg().tip, "a text that holds a record");
  EXPECT_FALSE(model->GetForceXZCfg());
  EXPECT_EQ(model->GetHallZoomCfg().scale, 1000) << "a setting that nobody has";
}

TEST_F(Settings, CompactListsBecomeRecords) {
  const auto model = Model(R"({
    "HallButtonModuleCfg": {"noticeLst": [[5], [5, 6], [1, 2, 3]], "rightLst": [7]},
    "HallPlayModuleCfg": {"playLst": [["1001", "1_2_3_4"], ["1002", "1_2_3_4_5"], ["1003"]]},
    "SceneGiftCfg": {"sceneGiftLst": ["101_3", "7"]},
    "RateUsCfg": {"bDKShow": true, "multLst": ["3_50", "1_25", "2_25"]},
    "AddBetCfg": {"OldBetCfg": [{"multLst": ["3_50", "1_25", "2_25"]}]},
    "AutoSpinCfg": {"win": "1_2_3_4", "lose": "0_10_0.25_5", "spin": "1_2_3_4"},
    "LimitGiftCfg": {"CDLogin": 2}})");
  EXPECT_EQ(model->GetHallButtonModuleCfg().noticeLst,
            (std::vector<std::vector<int>>{{5}, {6, 5, 6, 5}, {3, 1, 2, 3, 1}}));
  const auto plays = *model->GetHallPlayModuleCfg().playResolveLst;
  EXPECT_EQ(plays[0].unLockLv, 4);
  EXPECT_EQ(plays[1].lable5, 5);
  EXPECT_EQ(plays[2].playID, 1003);
  const auto gifts = model->SceneGiftCfg()->resolveGiftLst;
  EXPECT_EQ(gifts[0].ctrlTimes, 3);
  EXPECT_EQ(gifts[1].showTimeLst.size(), 11u);
  EXPECT_EQ(model->GetRateUsCfg().multResolveLst->front().mult, 1);
  EXPECT_EQ(model->GetRateUsCfg().multResolveLst->front().probability, 0.25f);
  EXPECT_EQ(model->GetAddBetCfg().OldBetCfg[0].multResolveLst->front().mult, 3);
  EXPECT_EQ(model->GetAutoSpinCfg().loseData.step, 0.2f) << "halves go to the even neighbour";
  EXPECT_EQ(model->GetLimitGiftCfg()->CDLogin, 7'200'000);
}

TEST_F(Settings, PlayersWithTheNewQuestHaveItsButtonInEachList) {
  using enum Define::C_UILobby::LobbyBtnIDEnum;
  const std::string old = std::to_string(int(Journey));
  const auto model = Model(R"({"HallButtonModuleCfg": {"leftLst": [)" + old + R"(], "rightLst": [)" + old +
                           R"(, 1], "bottomLst": [1, )" + old + "]}}");
  for (const int isNew : {0, 1}) {
    GameApp::Interface().GetModel<IPlatModel>()->SetPlatInfo(PlatEvent::Rsp_GetPlatInfo{
        .cfg = PlatEvent::PlatCommonCfg{},
        .info = PlatEvent::UserCommonInfo{.userAbInfo = PlatEvent::UserABInfo{.oldNewAB = isNew}}});
    const auto cfg = model->GetHallButtonModuleCfg();
    const int its = int(isNew ? Quest : Journey);
    EXPECT_EQ(cfg.leftLst, std::vector{its});
    EXPECT_EQ(cfg.rightLst, (std::vector{its, 1}));
    EXPECT_EQ(cfg.bottomLst, (std::vector{1, its}));
  }
}

TEST_F(Settings, TheTestSwitchSelectsItsOwnSetOfKeys) {
  const auto model = Model(R"({"ThemeEntryInfo": {"ThemeEntryCfg": [{"area": 1}]},
                               "ThemeEntryInfo_TS": {"ThemeEntryCfg": [{"area": 5}]}, "RateStarCfg": {"bDKShow": true}})");
  EXPECT_EQ(model->GetThemeEntryInfo().ThemeEntryCfg[0].area, 1);
  EXPECT_TRUE(model->GetRateStarCfg().bDKShow);
  model->TSShowTest(true);
  EXPECT_EQ(model->GetThemeEntryInfo().ThemeEntryCfg[0].area, 5);
  EXPECT_FALSE(model->GetRateStarCfg().bDKShow);
}

}  // namespace
