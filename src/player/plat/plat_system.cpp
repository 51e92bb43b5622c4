#include "player/plat/plat_system.h"

#include <chrono>

#include "api/activities.h"
#include "api/client_state.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/profile_model.h"
#include "api/purchase_scenes.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"
#include "player/plat/plat_model.h"
#include "protocol/AchieveSystem.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "rules/pack_coins.h"

using namespace PlatEvent;
using msg::Sub;
using namespace std::chrono;

// ---- Dates ----

int PlatSystem::TimeZone() const {
  const Sub<PlatCommonCfg> cfg = GetModel<IPlatConfig>()->PlatCfg();
  return cfg ? *cfg->timeZone : int(milliseconds(8h).count());
}

std::tm PlatSystem::TranLocalTime(std::int64_t millis) const {
  const std::time_t time = floor<seconds>(milliseconds(millis)).count();
  std::tm date{};
  localtime_r(&time, &date);
  return date;
}
std::tm PlatSystem::TranServerTime(std::int64_t millis) const {
  const std::time_t time = floor<seconds>(milliseconds(millis + TimeZone())).count();
  std::tm date{};
  gmtime_r(&time, &date);
  return date;
}

bool PlatSystem::CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const {
  const auto dayOf = [&](std::int64_t time) {
    return floor<days>(milliseconds((isSecond ? time * 1000 : time) + TimeZone()));
  };
  return dayOf(time1) != dayOf(time2);
}

std::int64_t PlatSystem::GetTomorrowTime() {
  // Ignores the minutes of the time zone, as the server does when it calculates the next midnight.
  const seconds zone = duration_cast<hours>(milliseconds(TimeZone()));
  const auto tomorrow = floor<days>(seconds(GetSystem<IServerClock>()->GetServerTime()) + zone) + days(1);
  const std::int64_t time = (tomorrow - zone).count();
  LogInfo("GetTomorrowTime ts2:" + std::to_string(time));
  return time;
}

std::string PlatSystem::TransDateTime(const std::string& text, std::string_view format) const {
  constexpr std::string_view kForm = "0000-00-00 00:00:00";
  const auto part = [&](int at, int length) { return text.substr(at, length); };
  const auto number = [&](int at, int length) { return unsigned(std::stoi(part(at, length))); };
  const bool wellFormed =
      std::ranges::equal(text, kForm, [](char c, char form) { return form == '0' ? c >= '0' && c <= '9' : c == form; });
  if (!wellFormed || number(0, 4) == 0 || number(11, 2) > 23 || number(14, 2) > 59 || number(17, 2) > 59 ||
      !year_month_day(year(int(number(0, 4))), month(number(5, 2)), day(number(8, 2))).ok()) {
    LogInfo("Invalid date format");
    return {};
  }
  std::string result(format);
  const std::pair<const char*, std::string> parts[] = {{"yyyy", part(0, 4)}, {"MM", part(5, 2)},  {"dd", part(8, 2)},
                                                       {"HH", part(11, 2)},  {"mm", part(14, 2)}, {"ss", part(17, 2)}};
  for (const auto& [name, value] : parts) result = ReplaceAll(result, name, value);
  return result;
}

// ---- World hunt and 3D extra bet ----

Sub<HuntInfo> PlatSystem::GetCollectSys(int id) { return GetModel<IPlatModel>()->GetCollectSys(id); }

bool PlatSystem::GetCollectSysIsLock(int id) {
  const Sub<HuntInfo> hunt = GetCollectSys(id);
  return hunt->onSt != 1 || GetModel<ILevelModel>()->PerformLevel() < hunt->unlockLv;
}
bool PlatSystem::GetCollectSysisoping(int id) { return !GetCollectSysIsLock(id) && GetCollectSys(id)->open == 1; }

void PlatSystem::HandleUserHuntInfoNext() {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const Sub<UserCommonInfo> player = plat->UserInfo();
  if (!player || !player->userHuntInfo) return;
  for (const auto& hunt : player->userHuntInfo->huntInfos) {
    if (hunt->onSt != 1) continue;
    const auto [record, isNew] = PlatModel::Instance().LocalUserHuntInfos().try_emplace(
        hunt->huntID, LocalUserHuntInfoCfg{hunt->huntID, hunt->endTime});
    LocalUserHuntInfoCfg& known = record->second;
    if (isNew || hunt->endTime <= 0 || hunt->endTime == known.endTime || hunt->open != 0) continue;
    known.endTime = hunt->endTime;
    known.bNext = true;
  }
}

// ---- Shop ----

bool PlatSystem::GetIsShowFirstGift2() {
  const Ref<IPlatConfig> config = GetModel<IPlatConfig>();
  const Sub<PlatCommonCfg> cfg = config->PlatCfg();
  const Sub<Rsp_GetDollarPur> bought = GetModel<IShopModel>()->FirstGiftDollar();
  return cfg && GetModel<ILevelModel>()->PerformLevel() >= cfg->breakIceLv && cfg->storeInfo &&
         cfg->storeInfo->iceAb == 1 && bought && !bought->pur;
}

bool PlatSystem::IsUnPay() {
  const Sub<UserStatsInfo> stats = GetModel<IProfileModel>()->UserStatsInfo();
  return !stats || stats->totalPurchase == 0;
}

double PlatSystem::GetBaseStoreAdd() {
  const Ref<IVipModel> vips = GetModel<IVipModel>();
  const Sub<UserVipInfo> player = vips->VipInfo();
  const Sub<VipCfg> vip = vips->GetVipInfo(player ? *player->vipLv : 0);
  return RoundEven(GetSystem<IRankSystem>()->SectionStoreAdd() + (vip ? double(*vip->coinMult) : 1), 2);
}

double PlatSystem::GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon) {
  if (scene != ItemSceneID::Shop && scene != ItemSceneID::BrokeGift) return 0;
  const double promotion = GetSystem<ICLevelSystem>()->GetDoubleSellMult(type, price);
  double factor = promotion > 0 ? promotion : 1;
  const Ref<IPlatConfig> config = GetModel<IPlatConfig>();
  const Sub<UserCommonInfo> player = GetModel<IPlatModel>()->UserInfo();
  if (!ignoreCoupon && player && player->userStoreData) {
    constexpr int kCoupon = int(Define::C_Common::PropId::COUPON);
    const auto coupon = GetModel<IGoodsModel>()->GetExpireProp(kCoupon, player->userStoreData->couponEffectSubPropID);
    if (coupon) factor += *coupon->extInt / 100.0;
  }
  if (scene == ItemSceneID::BrokeGift && config->PlatCfg() && config->PlatCfg()->brokenPackCfg)
    factor += *config->PlatCfg()->brokenPackCfg->addMul / 100.0;
  return RoundEven(GetBaseStoreAdd() * factor, 3);
}

std::int64_t PlatSystem::GetTotalCoins(ItemSceneID scene, std::int64_t coins, double price, bool ignoreCoupon) {
  return PackCoins(coins, GetTotalStoreAdd(scene, 0, price, ignoreCoupon));
}

// ---- Seasons ----

bool PlatSystem::CheckShowSpecialActive(int activeType) {
  const auto season = GetModel<IPlatConfig>()->GetSpecialActiveCfg(activeType);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
  return season && now >= season->startTime && now < season->endTime;
}

int PlatSystem::OwnTheme() {
  constexpr int kForever = -1;
  const int theme = GetModel<IProfileModel>()->HeadTheme();
  const Sub<ExpireProp> owned = GetModel<IGoodsModel>()->GetExpireProp(theme, 0);
  if (!owned) return 0;
  return owned->expireTime == kForever || owned->expireTime > GetSystem<IServerClock>()->GetServerTime() ? theme : 0;
}

int PlatSystem::GetHallSpecialActive() {
  using enum EnumSpecialActive;
  const Ref<IPlatConfig> config = GetModel<IPlatConfig>();
  int season = 0;
  std::int64_t end = 0;
  if (GetSystem<IHalloweenSystem>()->CheckIsShow()) {
    season = int(Halloween);
    if (config->PlatCfg() && config->PlatCfg()->holidayCfg) end = config->PlatCfg()->holidayCfg->endTime;
  } else if (CheckShowSpecialActive(int(ChunJie))) {
    season = int(ChunJie);
  } else if (CheckShowSpecialActive(int(Chris))) {
    season = int(Chris);
  } else {
    return OwnTheme();
  }
  const Sub<SpecialActiveTime> period = config->GetSpecialActiveCfg(season);
  if (end == 0 && period) end = period->endTime;

  using Choice = SpecialActiveLocalData;
  constexpr std::string_view kKey = Define::S_UIThemeUser::SpecialActive;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const Choice choice = storage->GetDataByIdOr<Choice>(kKey);
  const bool isOver = choice.state == Choice::kOwnTheme && choice.time < GetSystem<IServerClock>()->GetServerMillTime();
  if (choice.state > Choice::kSeason && !isOver) return OwnTheme();
  // Saves that the season's theme is shown, and when the season ends.
  storage->SetDataById(kKey, Choice{.time = end, .state = Choice::kSeason});
  return season;
}
