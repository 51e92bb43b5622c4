#include "features/road/rookie_road.h"

#include "api/challenge.h"
#include "api/json.h"
#include "api/layers.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/machines.h"
#include "api/panel_id.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/switches.h"
#include "api/theme_tools.h"
#include "api/util.h"
#include "engine/log.h"
#include "features/road/panel_ids.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "slot/tools/news_plate.h"
#include "ui/panels/layer_manager.h"
#include "ui/release_manager.h"
#include "ui/widgets/fit_picture.h"

using PlatEvent::UserNoviceRoadCfg;

using Define::C_UILobby::LobbyBtnIDEnum;

static constexpr int kChallenge = 9;  // its name and its picture are those of the game that runs

// --- Its steps ---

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

// --- What they are called ---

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
  if (found == RookieConfig.end()) return RookieConfig[kMissions];
  if (rookieID == kChallenge) found->second.name = GameApp::Interface().GetSystem<IBLevelSystem>()->GetTips(3);
  return found->second;
}

void RookieRoadSystem::ShowRookieRoadImg(int rookieID, Image& image) {
  const std::string icon = rookieID == kChallenge ? GetSystem<IBLevelSystem>()->GetIconPath()
                                                  : GetModel<IRookieModel>()->GetRookieInfoCfg(rookieID).icon;
  GetSystem<IUtilSystem>()->LoadButtonSprite(icon, &image, KeepSize(image));
}

msg::Sub<UserNoviceRoadCfg> RookieRoadSystem::GetFirstRoadCfg() {
  const RookieSteps road = RookieSteps::Now();
  return road.steps.empty() ? nullptr : road.steps.front();
}

// --- After the turn that opened a feature, the player walks on ---

// What the last levels have opened, and is still to be shown: it may bring a gift, so it outlasts the game.
static constexpr auto kOpened = "RoadOpened";
static std::vector<int> Opened() {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(kOpened);
}
static void Keep(const std::vector<int>& opened) {
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(kOpened, opened);
}
static void Forget(int feature) {
  std::vector<int> opened = Opened();
  if (std::erase(opened, feature) > 0) Keep(opened);
}

constexpr int kLeague = 15;

// A page comes for what changes how he plays, and for his gift. For all else the reels go on.
static bool NeedsNoPage(LobbyBtnIDEnum feature) {
  using enum LobbyBtnIDEnum;
  return feature == Challenge_Merge || feature == Lounge || feature == Club || feature == LobbyBtnIDEnum(kLeague) ||
         feature == PiggyBank;
}
static bool IsLesson(int feature) {
  constexpr int kGift = 12;
  return feature != kGift && !NeedsNoPage(LobbyBtnIDEnum(feature));
}

// Where he has been needs no introduction.
static void SawPanel(int panel) {
  using enum LobbyBtnIDEnum;
  constexpr std::pair<std::string_view, int> kPlaces[] = {{"UIMissionFramework", int(Mission)},
                                                          {"UIStamp", int(Stamp)},
                                                          {"UIStampBook", int(Stamp)},
                                                          {"UIQuestNewPlayer", int(Journey)},
                                                          {"UIQuestIsland", int(Journey)},
                                                          {"UIQuestChapter", int(Journey)},
                                                          {"UIMergeMain", int(Challenge_Merge)},
                                                          {"UIWaterPipeMain", int(Challenge_Merge)},
                                                          {"UIClubInit", int(Club)},
                                                          {"UIClubMain", int(Club)},
                                                          {"UIRank", kLeague},
                                                          {"UIWorldHuntMain", int(WorldHunt)},
                                                          {"UILoungeMain", int(Lounge)},
                                                          {"UIWishGem", int(WishGem)}};
  for (const auto& [name, feature] : kPlaces)
    if (Define::C_Layer::PanelId(name) == panel) Forget(feature);
}

void RookieRoadSystem::OnInit() {
  Listen<LvlUpEvent>([](const LvlUpEvent&) {
    const auto notice = GameApp::Interface().GetModel<ILevelModel>()->LevelUpInfo();
    const bool isOnIt = GameApp::Interface().GetModel<IPlatModel>()->UserInfo()->pbStatus & 1;
    if (!isOnIt || !notice || notice->levelUpInfo.empty()) return;
    // Several features may open with a level, and a large stake brings several levels at once.
    const int first = notice->levelUpInfo.front()->pointLvl, last = notice->levelUpInfo.back()->pointLvl;
    const RookieSteps road = RookieSteps::Now();
    std::vector<int> opened = Opened();
    for (int step = road.Reached(first - 1) + 1; step <= road.Reached(last); ++step)
      opened.push_back(road.steps[std::size_t(step)]->pluginID);
    Keep(opened);
  });
  Listen<PanelOpenedEvent>([](const PanelOpenedEvent& event) { SawPanel(event.id); });
  Listen<NotifyPiggyMoveAnimEvent>([](const NotifyPiggyMoveAnimEvent&) { Forget(int(LobbyBtnIDEnum::PiggyBank)); });
  Listen<HandleSpinFinishEvent>([this](const HandleSpinFinishEvent&) { ++spins_, ++practice_; });
  Listen<CheckRookieLoEvent>([this](const CheckRookieLoEvent& event) {  // he has seen it
    Forget(int(event.pluginID));
    spins_ = 0;
    if (IsLesson(int(event.pluginID))) practice_ = 0;
  });
}

bool RookieRoadSystem::MayCome(int feature) const {
  return spins_ >= kPause && (practice_ >= kPractice || !IsLesson(feature));
}

bool RookieRoadSystem::ShowOpened(PopScene popScene) {
  if (popScene != PopScene::SpinFinish) return false;
  const std::vector<int> opened = Opened();
  const auto next = std::ranges::find_if(opened, [this](int feature) { return MayCome(feature); });
  if (next == opened.end() || GetModel<IQHModel>()->GetShowTS()) return false;
  const RookieSteps road = RookieSteps::Now();
  const int step = road.PlaceOf(*next);
  if (step == road.Count()) return Forget(*next), false;  // the server has taken it off the road since
  const auto feature = LobbyBtnIDEnum(*next);
  if (NeedsNoPage(feature)) {
    ShowNews({.feature = feature, .words = "NEW! Press to see it", .open = [feature] { GoToFeature(int(feature)); }});
    SendEvent(CheckRookieLoEvent{.pluginID = feature, .lv = GetModel<ILevelModel>()->PerformPopLevel()});
    return false;
  }
  if (WaitsForAutoPlay(feature)) return false;
  GetSystem<IThemeToolSystem>()->ShowThemeTool(true);  // the first step opens the tools beside the reels
  const UIRookieRoadData data{.needAnim = true, .cfg = road.steps[std::size_t(step)]};
  return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRookieRoad, data));
}
