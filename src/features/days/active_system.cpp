#include "features/days/active_system.h"

#include "api/level.h"
#include "api/lobby.h"
#include "api/mission.h"
#include "api/moments.h"
#include "api/plat.h"
#include "api/sdk_system.h"
#include "api/shop.h"
#include "api/signed.h"
#include "engine/frame.h"
#include "protocol/PlatData.msg.h"

void ActiveSystem::OnInit() {
  Moments::Every(1, AtSecond::Active, *this, [this] { CheckRefreshActive(); });
}

void ActiveSystem::CheckRefreshActive() {
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  if (now < 1) return;
  const std::int64_t last = std::exchange(lastServerTime_, now);
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  if (last > 0 && ISignedSystem::DiffDays(dayOf(last), dayOf(now)) != 0) RefreshActive();
}

// The server needs a moment until its new day is there.
void ActiveSystem::RefreshActive() {
  constexpr double kPause = 1.5;
  After(*this, kPause, [this] {
    GetSystem<ICLevelSystem>()->RefreshCLevel();
    GetNet<IPlatNet>()->ReqAdvertisement();
    SendEvent(NotiffyRefreshDayEvent{});
  });
}

// --- Banners over the machines ---

// Some follow from what the game knows, and the server's list doesn't have them.
struct OwnBanner {
  int id, strip;
  bool (*runs)(const ActiveSystem& game);
};
static constexpr OwnBanner kOwnBanners[] = {
    {6001, 1,
     [](const ActiveSystem& game) {
       constexpr std::int64_t kWeek = 7 * 86'400;  // in its first one a season of the dream town is news
       const auto cfg = game.GetModel<IPlatModel>()->PlatCfg();
       return cfg && cfg->dreamTownCfg &&
              game.GetSystem<ISDKSystem>()->GetServerTime() < cfg->dreamTownCfg->startTime / 1000 + kWeek &&
              !game.GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::BuildDream);
     }},
    {5001, 1,
     [](const ActiveSystem& game) {
       return game.GetSystem<ILobbySystem>()->CheckBtnIDExist(Define::C_UILobby::LobbyBtnIDEnum::FirstPayGift);
     }},
    {3020, 1, [](const ActiveSystem&) { return true; }},
    {5002, 1, [](const ActiveSystem&) { return true; }},
    {5006, 1,
     [](const ActiveSystem& game) { return !game.GetSystem<INewSlotsPassSystem>()->GetNewSlotsList().empty(); }},
    {3017, 2, [](const ActiveSystem&) { return true; }}};

bool ActiveSystem::IsShown(int id) {
  constexpr int kFirstGift = 4001, kActivities = 3000, kNormalGift = 5002;
  if (id == kFirstGift) return GetSystem<IPlatSystem>()->GetIsShowFirstGift2();
  if (id == kNormalGift)
    return GetSystem<IGiftSystem>()->CheckShowNormalGift() &&
           GetModel<IPlatModel>()->PerformLevel() <= int(Define::C_UILobby::NormalGiftSplitLevel);
  const bool isActivity = id >= kActivities && id < kActivities + 1000;
  return !isActivity || GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel(id - kActivities));
}

// By strips, each in its order.
void ActiveSystem::UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) {
  std::map<int, std::multimap<int, int>> strips;
  for (const auto& each : data_)
    if (IsShown(each->adID)) strips[each->group].emplace(*each->order, *each->adID);
  constexpr int kLast = 1'000;
  for (const OwnBanner& own : kOwnBanners)
    if (own.runs(*this) && IsShown(own.id)) strips[own.strip].emplace(kLast, own.id);
  cfg.noticeLst.clear();
  for (const auto& [strip, banners] : strips) {
    std::vector<int>& ids = cfg.noticeLst.emplace_back();
    for (const auto& [order, id] : banners) ids.push_back(id);
    if (ids.size() < 2) continue;  // of more than one, the ends are there twice: it turns for ever
    const int first = ids.front(), last = ids.back();
    ids.push_back(first);
    ids.insert(ids.begin(), last);
  }
}
