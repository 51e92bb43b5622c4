// The albums with their books of stamps, and the player's copies of the stamps.

#include "api/game_app.h"
#include "api/goods.h"
#include "api/plat_config.h"
#include "features/stamps/stamp_name_config.h"
#include "features/stamps/stamp_system.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"

using namespace PlatEvent;
using namespace StampRules;

static Ref<IGoodsModel> Goods() { return GameApp::Interface().GetModel<IGoodsModel>(); }
static StampModel& Data() { return StampModel::Instance(); }

msg::Sub<StampSeasonCfg> StampSystem::GetStampSeasonCfg(int section, int season) const {
  const auto stampSystemCfg = GetModel<IPlatConfig>()->Section<StampSystemCfg>();
  if (stampSystemCfg)
    for (const auto& each : stampSystemCfg->stampSeasonCfg)
      if (each->section == section && each->season == season) return each;
  return {};
}

int StampSystem::PlaceOf(int stampID, int season) const {
  const auto cfg = GetStampSeasonCfg(Data().UserStampInfo().section, season);
  if (!cfg) return -1;
  const auto found = std::ranges::find(cfg->stampCfg, stampID, [](const auto& stamp) { return *stamp->stampID; });
  return found == cfg->stampCfg.end() ? -1 : int(found - cfg->stampCfg.begin());
}
msg::Sub<StampCfg> StampSystem::CfgAt(int index, int season) const {
  const auto cfg = GetStampSeasonCfg(Data().UserStampInfo().section, season);
  if (!cfg || index < 0 || std::size_t(index) >= cfg->stampCfg.size()) return {};
  return cfg->stampCfg[std::size_t(index)];
}
msg::Sub<StampCfg> StampSystem::GetCfgByInfoStampID(int stampID, int season) const {
  return CfgAt(PlaceOf(stampID, season), season);
}
int StampSystem::CountOf(int stampID, int season) const {
  const auto stamp = Goods()->GetUserStampInfo(season, stampID);
  return stamp ? int(*stamp->totalNum) : 0;
}

// --- Books ---

StampCapsuleItem StampSystem::GetStampCapsuleItem(int section, int season, int labelIndex,
                                                  const msg::Sub<StampSeasonHistory>& history) const {
  StampCapsuleItem book{.label = labelIndex + 1, .section = section, .season = season};
  const auto at = std::size_t(std::max(0, labelIndex));
  if (history) {
    book.section = history->section, book.season = history->season;
    book.hasNum = Goods()->GetUserStampBookCount(book.season, labelIndex, &history->stampProp);
    if (at < history->albumRewardCoin.size()) book.awardCoin = history->albumRewardCoin[at];
    return book;
  }
  book.hasNum = Goods()->GetUserStampBookCount(season, labelIndex);
  const auto cfg = GetStampSeasonCfg(section, season);
  if (!cfg) return book;
  if (at < cfg->albumAward.size()) book.awardCoin = cfg->baseCoin * cfg->albumAward[at];
  for (std::size_t i = at * kInBook; i < std::min((at + 1) * kInBook, cfg->stampCfg.size()); ++i)
    book.hasStampID.push_back(cfg->stampCfg[i]->stampID);
  return book;
}

int StampSystem::GetMissedStampCountByLabel(int season, int labelIndex, const PropList* propList) const {
  return kInBook - Goods()->GetUserStampBookCount(season, labelIndex, propList);
}

int StampSystem::GetUserNotStampBookCount(int section, int season, int bookID, std::span<const int> typeList) const {
  const auto cfg = GetStampSeasonCfg(section, season);
  return int(std::ranges::count_if(Goods()->StampPropList(), [&](const auto& stamp) {
    const int place = stamp->arrPos;
    if (stamp->stampSeason != season || stamp->totalNum > 0 || place < 0 || place / kInBook != bookID) return false;
    return typeList.empty() || (cfg && std::size_t(place) < cfg->stampCfg.size() &&
                                std::ranges::count(typeList, *cfg->stampCfg[std::size_t(place)]->type) > 0);
  }));
}

void StampSystem::ClearNew(const StampCapsuleItem& book) {
  for (const int id : book.hasStampID) Data().StampNewStamp.erase({book.season, id});
}
bool StampSystem::IsNew(const StampCapsuleItem& book) const {
  return std::ranges::any_of(book.hasStampID,
                             [&](int id) { return Data().StampNewStamp.contains(std::pair(book.season, id)); });
}

// --- Worth ---

std::int64_t StampSystem::AlbumCoins(const StampSeasonCfg& season) const {
  if (season.roundSt != 1 || season.roundAwardCoin.empty()) return season.baseCoin * season.awardMult;
  const int last = int(season.roundAwardCoin.size());
  return season.roundAwardCoin[std::size_t(std::clamp(*Data().UserStampInfo().seasonRound, 1, last) - 1)];
}

std::vector<msg::Sub<StampInfo>> StampSystem::GetUserStampRemain() const {
  std::vector<msg::Sub<StampInfo>> remain;
  for (const auto& stamp : Goods()->StampPropList())
    if (stamp->totalNum > 1)
      remain.push_back(
          StampInfo{.season = *stamp->stampSeason, .stampID = *stamp->stampID, .num = stamp->totalNum - 1});
  SortListByStarAndType(remain);
  return remain;
}
int StampSystem::GetUserStarNum() const {
  int stars = 0;
  for (const auto& stamp : GetUserStampRemain())
    if (const auto cfg = GetCfgByInfoStampID(stamp->stampID, stamp->season))
      stars += stamp->num * StarsOf(cfg->type, cfg->star);
  return stars;
}
void StampSystem::SortListByStarAndType(std::vector<msg::Sub<StampInfo>>& stamps) const {
  std::ranges::stable_sort(stamps, {}, [this](const auto& stamp) {
    const auto cfg = GetCfgByInfoStampID(stamp->stampID, stamp->season);
    return cfg ? std::pair(int(*cfg->type), int(*cfg->star)) : std::pair(0, 0);
  });
}

// --- Names ---

std::string StampSystem::GetStampNameByID(int index, int season) const {
  const auto& all = Data().StampNameData.Section1;
  if (index < 0 || std::size_t(index) >= all.size()) return {};
  const StampNCfg& names = all[std::size_t(index)];
  const std::string* const bySeason[] = {&names.name1, &names.name2, &names.name3, &names.name4, &names.name5};
  return *bySeason[season >= 2 && season <= 5 ? season - 1 : 0];
}
std::string StampSystem::GetSeasonName(int season) {
  constexpr const char* kFirst[] = {"1ST", "2ND", "3RD"};
  return season >= 1 && season <= 3 ? kFirst[season - 1] : std::to_string(season) + "TH";
}
