#include "features/days/active_system.h"

#include "api/activities.h"
#include "api/game_app.h"
#include "api/gifts.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/sdk_system.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/notices.msg.h"

// Seconds to wait after midnight, until the server has changed to the new day, too.
static constexpr double kPause = 1.5;

ActiveSystem& ActiveSystem::Instance() {
  return dynamic_cast<ActiveSystem&>(*GameApp::Interface().GetSystem<IActiveSystem>());
}

void ActiveSystem::OnInit() {
  Lifecycle::Every(1, SecondOrder::Active, *this, [this] { CheckRefreshActive(); });
}

void ActiveSystem::CheckRefreshActive() {
  // Subtracts a second, because the game's clock may be ahead of the server's.
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() - 1;
  if (now < 1) return;
  const std::int64_t last = std::exchange(lastServerTime_, now);
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  if (last < 1 || ISignedSystem::DiffDays(dayOf(last), dayOf(now)) == 0) return;
  GetSystem<ISDKSystem>()->ReqQHKey();  // requests the configuration, which may name another newest machine today
  // Requests the player's data before the day's activities, because the lobby's look depends on this data: seasons and
  // holidays begin with a new day, too.
  After(*this, kPause, [this] { GetNet<IPlatNet>()->ReqGetPlatInfo(); });
  RefreshActive();
  After(*this, kPause, [] { Lifecycle::Announce(LifecycleEvent::Day); });
}

void ActiveSystem::RefreshActive() {
  After(*this, kPause, [this] {
    GetSystem<ICLevelSystem>()->RefreshCLevel();
    GetNet<IPlatNet>()->ReqAdvertisement();
    SendEvent(NotiffyRefreshDayEvent{});
  });
}

// --- The two strips of banners above the machines: news and offers ---

// A banner that the game adds to a strip, if the server's list doesn't have it.
struct OwnBanner {
  int id;
  bool (*isShown)(const ActiveSystem& game);
};
using enum Define::C_UILobby::LobbyBtnIDEnum;

static bool IsHolidaySale(const ActiveSystem& game, CLevel sale, EnumHalloweenModule module) {
  const auto time = game.GetSystem<IHalloweenSystem>()->GetHolidayModuleCfg(module);
  const std::int64_t now = game.GetSystem<IServerClock>()->GetServerMillTime();
  return game.GetSystem<ICLevelSystem>()->IsActiveOpen(sale) && time && now >= time->startTime && now < time->endTime;
}

static constexpr OwnBanner kNews[] = {{5008,
                                       [](const ActiveSystem& game) {
                                         return game.GetSystem<IThreeDExtraBetSystem>()->GetShow() &&
                                                !game.GetSystem<ILobbySystem>()->GetIsLock(ThreeDExtraBet);
                                       }},
                                      {5009, [](const ActiveSystem& game) {
                                         return game.GetSystem<IQuestSystem>()->CheckIsNew() &&
                                                !game.GetModel<IQuestModel>()->FinishedRookieIsland() &&
                                                !game.GetSystem<ILobbySystem>()->GetIsLock(NewQuestRookie);
                                       }}};

static constexpr OwnBanner kOffers[] = {
    {6001,
     [](const ActiveSystem& game) {
       const auto dreamTownCfg = game.GetModel<IPlatConfig>()->Section<PlatEvent::DreamTownCfg>();
       return dreamTownCfg &&
              game.GetSystem<IServerClock>()->GetServerTime() < dreamTownCfg->startTime / 1000 + kWeekSeconds &&
              !game.GetSystem<ILobbySystem>()->GetIsLock(BuildDream);
     }},
    {5001,
     [](const ActiveSystem& game) {
       return game.GetSystem<ILobbySystem>()->CheckBtnIDExist(FirstPayGift) &&
              game.GetSystem<ISignedSystem>()->CreateDays() > game.GetModel<IQHModel>()->GetFirstPayLvUpCfg().lockDay;
     }},
    {3020, [](const ActiveSystem&) { return true; }},
    {3016, [](const ActiveSystem&) { return true; }},
    {3017, [](const ActiveSystem&) { return true; }},
    {5010,
     [](const ActiveSystem& game) {
       return IsHolidaySale(game, CLevel::HalloweenPromotePig, EnumHalloweenModule::Pig);
     }},
    {5011, [](const ActiveSystem& game) {
       return IsHolidaySale(game, CLevel::HalloweenPromoteShop, EnumHalloweenModule::Shop);
     }}};

namespace {

using Define::C_UILobby::LobbyBtnIDEnum;

// A banner in the lobby, and the feature that it advertises.
struct ModuleActiveDepData {
  int activeID;
  LobbyBtnIDEnum type;
};
constexpr ModuleActiveDepData ListActiveDepData[] = {
    {2000, LobbyBtnIDEnum::Challenge_Merge},
    {3000, LobbyBtnIDEnum::Journey},
    {3007, LobbyBtnIDEnum::Stamp},
    {5008, LobbyBtnIDEnum::ThreeDExtraBet},
};
constexpr int ActiveIDListInTS[] = {5005, 5006, 5007};

}  // namespace

// The banner of the regular gift, which depends on the gift's current look.
int ActiveSystem::RegularGiftBanner() {
  const std::string look = GetSystem<IGiftSystem>()->GetNormalGiftIconPath();
  return look == "15_1" ? 5003 : look == "15_2" ? 5004 : 5002;
}

bool ActiveSystem::IsShown(int id) {
  constexpr int kMerge = 2000, kFirstGift = 4001, kActivities = 3000, kRegularGifts = 5002, kMachinePass = 5006;
  if (id < kActivities) return id != kMerge || !GetSystem<ILobbySystem>()->GetIsLock(Challenge_Merge);
  if (id < kActivities + 1000) return GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel(id - kActivities));
  if (id == kFirstGift) return GetSystem<IPlatSystem>()->GetIsShowFirstGift2();
  if (id >= kRegularGifts && id < kRegularGifts + 3)
    return GetSystem<IGiftSystem>()->CheckShowNormalGift() &&
           GetModel<ILevelModel>()->PerformLevel() <= int(Define::C_UILobby::NormalGiftSplitLevel);
  return id <= kMachinePass || GetSystem<ILobbySystem>()->CheckExistComingSoon();
}

// True for banners that the lobby's reduced version hides. The server can switch to this version (GetShowTS).
bool ActiveSystem::IsHidden(int id) {
  using namespace Define::C_UILobby;
  if (!GetModel<IQHModel>()->GetShowTS()) return false;
  const auto* const needed = std::ranges::find(ListActiveDepData, id, &ModuleActiveDepData::activeID);
  return std::ranges::count(ActiveIDListInTS, id) > 0 ||
         (needed != std::end(ListActiveDepData) && GetSystem<ILobbySystem>()->IsNeedXZModule(needed->type, false, -1));
}

// Banners of the newest machine, of the passes for new machines, and of coming machines.
ActiveSystem::Strip ActiveSystem::News() {
  constexpr int kNewMachine = 5005, kMachinePass = 5006, kComingSoon = 5007;
  const Ref<INewSlotsPassSystem> passes = GetSystem<INewSlotsPassSystem>();
  Strip news;
  int order = 1;
  if (passes->GetNewSlotsThemeID() > 0) news.emplace(order, kNewMachine);
  for (const OwnBanner& own : kNews)
    if (own.isShown(*this)) news.emplace(order, own.id);
  for (std::size_t left = passes->GetNewSlotsList().size(); left > 0; --left) news.emplace(++order, kMachinePass);
  news.emplace(++order, kComingSoon);
  return news;
}

ActiveSystem::Strip ActiveSystem::Offers() {
  Strip offers;
  for (const auto& each : data_) offers.emplace(*each->order, *each->adID);
  for (const OwnBanner& own : kOffers)  // adds only banners that aren't in the server's list
    if (own.isShown(*this) && std::ranges::count(data_, own.id, [](const auto& each) { return *each->adID; }) == 0)
      offers.emplace(1, own.id);
  offers.emplace(1, RegularGiftBanner());
  return offers;
}

// Fills the lobby's two strips of banners: news and offers.
void ActiveSystem::UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) {
  cfg.noticeLst.clear();
  for (const Strip& strip : {News(), Offers()}) {
    std::vector<int> ids;
    for (const auto& [order, id] : strip)
      if (IsShown(id) && !IsHidden(id)) ids.push_back(id);
    // Copies the first and the last banner to the other end, so that the strip can turn endlessly.
    if (ids.size() > 1) {
      const int first = ids.front(), last = ids.back();
      ids.push_back(first);
      ids.insert(ids.begin(), last);
    }
    if (!ids.empty()) cfg.noticeLst.push_back(std::move(ids));
  }
}
