#include "features/road/rookie_road.h"

#include "api/challenge.h"
#include "api/json.h"
#include "api/layers.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/machines.h"
#include "api/moments.h"
#include "api/panel_id.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/shop.h"
#include "api/stamp.h"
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
#include "ui/popup/pop_scene_manager.h"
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
  if (rookieID == kChallenge)
    found->second.name = GameApp::Interface().GetSystem<IBLevelSystem>()->GetTips(Define::Challenge::GameTip);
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

// --- What the last levels have opened ---

// A plate below the win tells of each, some spins apart. What he hasn't been to by then is shown once he is back in the
// lobby, all on one page. Both lists outlast the game.
static constexpr auto kForPlate = "RoadOpened", kForLobby = "RoadNews";
static std::vector<int> Kept(const char* list) {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(list);
}
static void Keep(const char* list, const std::vector<int>& features) {
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(list, features);
}
static void Forget(const char* list, int feature) {
  std::vector<int> kept = Kept(list);
  if (std::erase(kept, feature) > 0) Keep(list, kept);
}

// What is to be learned in the lobby. All else only stands beside it on the page.
static bool IsLesson(int feature) {
  using enum LobbyBtnIDEnum;
  constexpr int kOthers[] = {int(Challenge_Merge), int(Lounge),    int(Club),
                             int(PiggyBank),       int(WorldHunt), kLeagueOfRoad};
  return std::ranges::count(kOthers, feature) == 0;
}

// Where he has been needs no introduction.
static void Saw(int feature) {
  for (const char* const list : {kForPlate, kForLobby}) Forget(list, feature);
}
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
                                                          {"UIRank", kLeagueOfRoad},
                                                          {"UIWorldHuntMain", int(WorldHunt)},
                                                          {"UILoungeMain", int(Lounge)},
                                                          {"UIWishGem", int(WishGem)}};
  for (const auto& [name, feature] : kPlaces)
    if (Define::C_Layer::PanelId(name) == panel) Saw(feature);
}

void RookieRoadSystem::OnInit() {
  Listen<LvlUpEvent>([](const LvlUpEvent&) {
    const auto notice = GameApp::Interface().GetModel<ILevelModel>()->LevelUpInfo();
    const bool isOnIt = GameApp::Interface().GetModel<IPlatModel>()->UserInfo()->pbStatus & 1;
    if (!isOnIt || !notice || notice->levelUpInfo.empty()) return;
    // Several features may open with a level, and a large stake brings several levels at once.
    const int first = notice->levelUpInfo.front()->pointLvl, last = notice->levelUpInfo.back()->pointLvl;
    const RookieSteps road = RookieSteps::Now();
    std::vector<int> forPlate = Kept(kForPlate), forLobby = Kept(kForLobby);
    for (int step = road.Reached(first - 1) + 1; step <= road.Reached(last); ++step) {
      const int feature = road.steps[std::size_t(step)]->pluginID;
      forPlate.push_back(feature);
      if (feature != kGiftOfRoad) forLobby.push_back(feature);
    }
    Keep(kForPlate, forPlate);
    Keep(kForLobby, forLobby);
  });
  Moments::At(Moment::Login, *this, [this] { hasAskedForGift_ = false; });
  Listen<RspCollectNoviceReward>([](const RspCollectNoviceReward&) { Saw(kGiftOfRoad); });
  Listen<PanelOpenedEvent>([](const PanelOpenedEvent& event) { SawPanel(event.id); });
  Listen<NotifyPiggyMoveAnimEvent>([](const NotifyPiggyMoveAnimEvent&) { Saw(int(LobbyBtnIDEnum::PiggyBank)); });
  Listen<CheckRookieLoEvent>([](const CheckRookieLoEvent& event) { Forget(kForPlate, int(event.pluginID)); });
  Listen<HandleSpinFinishEvent>([this](const HandleSpinFinishEvent&) { ++sincePlate_, ++sincePage_; });
}

bool RookieRoadSystem::ShowOpened(PopScene popScene) {
  if (GetModel<IQHModel>()->GetShowTS()) return false;
  return popScene == PopScene::BackToLobby ? ShowPage() : popScene == PopScene::SpinFinish && ShowNext();
}

bool RookieRoadSystem::ShowNext() {
  const std::vector<int> opened = Kept(kForPlate);
  const RookieSteps road = RookieSteps::Now();
  // The gift needs no introduction: he gets it as soon as he has time for it. If it doesn't come, the next login asks.
  if (std::ranges::count(opened, kGiftOfRoad) > 0 && !WaitsForAutoPlay(LobbyBtnIDEnum(kGiftOfRoad)) &&
      !std::exchange(hasAskedForGift_, true))
    GoToFeature(kGiftOfRoad);
  const auto next = std::ranges::find_if(opened, [](int feature) { return feature != kGiftOfRoad; });
  if (next == opened.end() || sincePlate_ < kBetweenPlates) return false;
  if (road.PlaceOf(*next) == road.Count()) return Saw(*next), false;  // the server has taken it off the road since
  sincePlate_ = 0;
  GetSystem<IThemeToolSystem>()->ShowThemeTool(true);  // the first step opens the tools beside the reels
  const auto feature = LobbyBtnIDEnum(*next);
  const auto open = [feature] {
    Saw(int(feature));
    GoToFeature(int(feature));
  };
  ShowNews({.feature = feature, .words = "NEW! Press to see it", .open = open});
  SendEvent(CheckRookieLoEvent{.pluginID = feature, .lv = GetModel<ILevelModel>()->PerformPopLevel()});
  return false;
}

bool RookieRoadSystem::ShowPage() {
  if (PopSceneManager::Instance().HasShown(PopScene::BackToLobby)) return false;  // the next time he is back
  std::vector<int> opened = Kept(kForLobby);
  const RookieSteps road = RookieSteps::Now();
  std::erase_if(opened, [&road](int feature) { return road.PlaceOf(feature) == road.Count(); });
  const auto last = std::ranges::find_if(opened | std::views::reverse, IsLesson);
  if (last == opened.rend() || sincePage_ < kBetweenPages) return false;
  const int lesson = *last;
  std::erase(opened, lesson);
  UIRookieRoadData page{.needAnim = true, .cfg = road.steps[std::size_t(road.PlaceOf(lesson))]};
  page.others = std::move(opened);
  Keep(kForLobby, {});
  sincePage_ = 0;
  return Open(std::move(page));
}

bool RookieRoadSystem::Open(UIRookieRoadData page) {
  return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRookieRoad, std::move(page)));
}
