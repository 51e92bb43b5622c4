#include "features/road/rookie_road.h"

#include "api/challenge.h"
#include "api/json.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/panel_id.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "api/stamp.h"
#include "api/storage.h"
#include "api/theme_tools.h"
#include "api/util.h"
#include "engine/log.h"
#include "features/road/messages.h"
#include "features/road/panel_ids.h"
#include "features/road/road_panels.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/release_manager.h"
#include "ui/widgets/fit_picture.h"

using PlatEvent::UserNoviceRoadCfg;

// The `pluginID` of the "challenge" feature. Its icon depends on the challenge game that is running.
static constexpr int kChallenge = 9;

// --- Steps: the features, each with the level that unlocks it ---

RookieSteps RookieSteps::Now() {
  RookieSteps road;
  if (const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()) road.steps = cfg->roadCfg;
  std::ranges::stable_sort(road.steps, {}, [](const auto& step) { return *step->needLv; });
  return road;
}

int RookieSteps::Reached(int level) const {
  return int(std::ranges::count_if(steps, [level](const auto& step) { return step->needLv <= level; })) - 1;
}

int RookieSteps::PlaceOf(int feature) const {
  return int(std::ranges::find(steps, feature, [](const auto& step) { return *step->pluginID; }) - steps.begin());
}

// --- Names and pictures ---

void RookieModel::OnInit() {
  ReleaseManager::Instance().LoadJson("RookieLoadConfig", {}, [this](const AssetRef<TextAsset>& text) {
    const auto all = GetUtility<IJson>()->Decode<RookieInfoList>(text->text);
    if (!all) return;
    for (const RookieInfoCfg& info : all->RookieInfo)
      if (!RookieConfig.emplace(info.rookieID, info).second)
        LogWarning("error repeat key " + std::to_string(info.rookieID));
    LogInfo("HandleLocalRookieCfg Finish ");
  });
}

const RookieInfoCfg& RookieModel::GetRookieInfoCfg(int rookieID) {
  constexpr int kMissions = 4;
  const auto found = RookieConfig.find(rookieID);
  return found == RookieConfig.end() ? RookieConfig[kMissions] : found->second;
}

void RookieRoadSystem::ShowRookieRoadImg(int rookieID, Image& image) {
  const std::string icon = rookieID == kChallenge ? GetSystem<IBLevelSystem>()->GetIconPath()
                                                  : GetModel<RookieModel>()->GetRookieInfoCfg(rookieID).icon;
  GetSystem<IUtilSystem>()->LoadButtonSprite(icon, &image, KeepSize(image));
}

msg::Sub<UserNoviceRoadCfg> RookieRoadSystem::GetFirstRoadCfg() {
  const RookieSteps road = RookieSteps::Now();
  return road.steps.empty() ? nullptr : road.steps.front();
}

// --- Unlocked features that are still to be shown ---

// IDs of unlocked features that the player hasn't been shown yet, saved on the device. Each spin shows one feature.
static constexpr auto kPending = "RoadOpened";
static std::vector<int> PendingFeatures() {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(kPending);
}
static void SavePending(const std::vector<int>& pending) {
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(kPending, pending);
}

void RookieRoadSystem::OnInit() {
  Listen<LvlUpEvent>([](const LvlUpEvent&) {
    const auto notice = GameApp::Interface().GetModel<ILevelModel>()->LevelUpInfo();
    const bool isOnIt = GameApp::Interface().GetModel<IPlatModel>()->UserInfo()->pbStatus & 1;
    if (!isOnIt || !notice || notice->levelUpInfo.empty()) return;
    const int first = notice->levelUpInfo.front()->pointLvl, last = notice->levelUpInfo.back()->pointLvl;
    const RookieSteps road = RookieSteps::Now();
    std::vector<int> pending = PendingFeatures();
    for (int step = road.Reached(first - 1) + 1; step <= road.Reached(last); ++step)
      pending.push_back(road.steps[std::size_t(step)]->pluginID);
    SavePending(pending);
  });
  // the player has seen this feature, so it is no longer pending
  Listen<CheckRookieLoEvent>([](const CheckRookieLoEvent& event) {
    std::vector<int> pending = PendingFeatures();
    if (std::erase(pending, int(event.pluginID)) > 0) SavePending(pending);
  });
  // Requests the gift again if the game ended before the reply to the last request arrived.
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::UnseenRewards, *this, [] {
    if (kGiftAsked.IsLeft()) ReqCollectNoviceReward(kGiftOfRoad);
  });
  Listen<RspCollectNoviceReward>([](const RspCollectNoviceReward&) { kGiftAsked.MarkSeen(); });
}

bool RookieRoadSystem::ShowOpened(PopScene popScene) {
  if (popScene != PopScene::SpinFinish || GetModel<IQHModel>()->GetShowTS()) return false;
  const RookieSteps road = RookieSteps::Now();
  const std::vector<int> pending = PendingFeatures();
  // Skips pending features that the server has removed from the road since they were unlocked.
  const auto next =
      std::ranges::find_if(pending, [&road](int feature) { return road.PlaceOf(feature) < road.Count(); });
  if (next == pending.end()) return false;
  const auto& step = road.steps[std::size_t(road.PlaceOf(*next))];
  if (step->needLv == road.steps.front()->needLv) GetSystem<IThemeToolSystem>()->ShowThemeTool(true);
  return bool(
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRookieRoad, UIRookieRoadData{.needAnim = true, .cfg = step}));
}
