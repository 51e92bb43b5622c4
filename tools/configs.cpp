// configs FOLDER   writes the configuration texts that the game uses as stand-ins for the real ones.
//
// The output goes to content/resources/configs_json_abjson. To change one of these texts, change it here and run this
// program again. Texts with other names in that folder are written by hand.

#include <nlohmann/json.hpp>

#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "base/json/json_text.h"
#include "engine/folders.h"
#include "feature_configs.h"
#include "player/config/qh_model.h"

using namespace QHModelData;
using nlohmann::ordered_json;

namespace {

template <class T>
ordered_json Tree(const T& record) {
  return WriteJsonTree(TypeOf<T>(), &record);
}

ordered_json Settings() {
  ordered_json all;
  const auto add = [&](const char* key, const auto& record) { all[key] = Tree(record); };
  const auto both = [&](const std::string& key, const auto& record) {
    add(key.c_str(), record);
    add((key + "_TS").c_str(), record);
  };

  // This text lists no buttons, because the gateway adds the buttons of the features.
  both("HallButtonModuleCfg", HallButtonModuleCfg{.bShowBottom = true});
  // The machines that the lobby shows as long as the server hasn't sent its own list.
  both("HallPlayModuleCfg", HallPlayModuleCfg{.playLst = {{"1000", "0_0_0_1"}, {"1001", "0_1_0_1"}}});
  both("ThemeEntryInfo", ThemeEntryInfo{{{.area = 5,
                                          .mainLabel = "1_35_1_0_1",
                                          .mainLst = {"1000_0"},
                                          .secLabel = "1_35",
                                          .secLst = {"1001_0", "-1_0_2"}}}});

  constexpr std::size_t kMoments = 10;
  ScenePopSort popUps;
  for (int moment = 1; moment <= int(kMoments); ++moment) popUps.sceneLst.push_back(moment);
  popUps.ctrlTimesLst.resize(kMoments);
  popUps.ctrlGiftNumLst.resize(kMoments);
  popUps.sceneGiftLst.resize(kMoments);
  popUps.scenePopUILst.resize(kMoments);
  // Number of the panel UIGuideAward, which gives coins to players who have none left.
  constexpr int kHelpWithoutCoins = 39;
  popUps.scenePopUILst[std::size_t(PopScene::Bankruptcy) - 1] = {kHelpWithoutCoins};
  add("ScenePopSort", popUps);
  add("SceneGiftCfg", SceneGiftCfg{});

  add("HallTSCfg", HallTSCfg{});
  add("CiinZoomCfg", CiinZoomCfg{.bDKShow = true, .scale = 1000});
  add("HallExpandCfg", HallExpandCfg{});
  add("ShowPlayerGuide", ShowPlayerGuide{});
  add("RateUsCfg", RateUsCfg{.multLst = {"10_100"}});
  add("RateStarCfg", RateStarCfg{.multLst = {"10_100"}});
  add("ForceXZCfg", ForceXZCfg{});
  add("ShowTestCfg", ShowTestCfg{});
  add("LoginExImg", LoginExImg{});
  add("AutoSpinCfg", AutoSpinCfg{.win = "1.5_10_0.5_2", .lose = "0.1_1_0.1_0.5", .spin = "10_500_10_50"});
  // Automatic play is open to all players. The card that would unlock it isn't sold yet.
  add("ShowAutoSpinCfg", ShowAutoSpinCfg{.bDKShow = false});
  add("SpeedGiftLvUpCfg", SpeedGiftLvUpCfg{});
  add("FirstZFGiftLvUpCfg", FirstPayLvUpCfg{});
  add("LimitGiftCfg", LimitGiftCfg{});
  add("AddBetCfg", AddBetCfg{});
  add("QuestShowCfg", QuestShowCfg{});
  add("NewSlotsLock", NewSlotsLockCfg{});
  add("PassCTrans2M", PassCTrans2M{});
  add("EmailCommunity", EmailCommunity{});
  add("NewLevelRushCfg", NewLevelRushCfg{});
  add("WorldHuntShowCfg", WorldHuntShowCfg{});
  add("SlotsSymbolShowType", SlotsSymbolShowType{});
  add("ExtraBetTimesCfg", ExtraBetTimesCfg{});
  add("MaxBetTipCfg", MaxBetTipCfg{});
  add("VersionTipCfg", VersionTipCfg{});
  add("BrokeGiftCfg", BrokeGiftCfg{});
  return all;
}

// Removes values from the rows of tables if they are the default values anyway.
void Shorten(ordered_json& tree) {
  if (!tree.is_structured()) return;
  for (ordered_json& value : tree) {
    Shorten(value);
    if (!tree.is_array() || !value.is_object()) continue;
    for (auto member = value.begin(); member != value.end();) {
      const bool isInitial = member->empty() || *member == 0 || *member == false || *member == "";
      member = isInitial ? value.erase(member) : std::next(member);
    }
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("configs FOLDER\n", stderr);
    return 2;
  }
  auto texts = FeatureTexts();
  texts.emplace_back("QHConfig", Settings());
  for (auto& [name, json] : texts) {
    Shorten(json);
    if (!ReplaceFile(std::string(arguments[1]) + "/" + name + ".json", JsonInLines(json))) return 1;
  }
}
