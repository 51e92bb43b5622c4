#include "features/quest/quest_model.h"

#include "api/game_app.h"
#include "api/json.h"
#include "features/quest/quest_config.h"
#include "features/quest/quest_events.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/Rank.msg.h"
#include "rules/bits.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using msg::Sub;

QuestModel& Journey() { return dynamic_cast<QuestModel&>(*GameApp::Interface().GetModel<IQuestModel>()); }

void QuestModel::OnInit() {
  ReleaseManager::Instance().LoadJson("QuestConfig", {}, [this](const AssetRef<TextAsset>& text) {
    config_ = GetUtility<IJson>()->Decode<QuestConfig>(text->text);
  });
}

void QuestModel::QuestData(const Sub<Rsp_NewIslandQuest>& data) {
  enum { kJourney = 1, kIsland, kCity };
  data_ = data;
  if (!data) return;
  for (std::size_t i = 1; i < islands_.size(); ++i)
    for (const auto& island : data->island)
      if (island->islandID == islands_[i]->islandID && island->islandStatus != QuestStatus::kLocked &&
          islands_[i]->islandStatus == QuestStatus::kLocked)
        NewIslandIndex = int(i);
  if (data->type == kJourney) {
    islands_ = data->island;
  } else {
    for (const auto& island : data->island)
      std::ranges::replace_if(
          islands_, [&island](const auto& each) { return each->islandID == island->islandID; }, island);
  }
  if (data->type == kJourney || data->type == kIsland) cities_ = data->city;
  if (data->type == kCity) missions_ = data->missionInfo;
}

std::int64_t QuestModel::IslandPrize() const {
  return cities_.empty() || cities_.back()->goods.empty() ? 0 : *cities_.back()->goods.front()->num;
}

Sub<NewIsland> QuestModel::Island(int islandID) const {
  const auto island =
      std::ranges::find_if(islands_, [islandID](const auto& each) { return each->islandID == islandID; });
  return island == islands_.end() ? Sub<NewIsland>() : *island;
}

WheelWay QuestModel::WayToWheelSpin() const {
  const auto island = OpenIsland();
  WheelWay way{.all = island ? int(island->islandStarReward.size()) : 0};
  int from = 0;
  for (int i = 0; i < way.all; ++i, ++way.reached) {
    const int stars = island->islandStarReward[std::size_t(i)]->rouStar;
    if (stars > island->userIslandStar) {
      way.percent = i == 0 ? 0 : 100 * (island->userIslandStar - from) / std::max(1, stars - from);
      break;
    }
    from = stars;
  }
  return way;
}
bool QuestModel::IsWheelDone() const {
  const auto island = OpenIsland();
  return island && !island->islandStarReward.empty() &&
         std::popcount(unsigned(*island->starRewardStatus)) >= std::ssize(island->islandStarReward);
}

// Each city's chest has its own bit in `isCollect`, beginning with bit 1.
bool QuestModel::IsChestOpen(std::size_t city) const {
  return city < cities_.size() && HasBit(cities_[city]->isCollect, std::int64_t(city) + 1);
}
void QuestModel::OpenChest(std::size_t city) {
  if (city < cities_.size()) cities_[city]->isCollect = cities_[city]->isCollect | 2 << city;
}

void QuestModel::ResetCityunLock() {
  CityunLock = {};
  SendEvent<IslandAnimEndEvent>();
}

void QuestModel::Reset() {
  // Drops the islands. Otherwise the next player's islands would look newly opened.
  islands_.clear();
  CityunLock = {};
  CurOpenIslandID = GoToIslandSceneID = NewIslandIndex = kNone;
  isInQuest_ = QuestEndBack = PassLvUP = RevertQuest = HasSeenFinger = false;
  CLevelStar = 0;
}

bool QuestModel::OpenGuidedQuest() {
  if (OpenQuestGuide != 1) return false;
  OpenQuestGuide = 2;
  return true;
}

void QuestModel::SetRankPoints(std::int64_t player, std::int64_t points) {
  if (RankLst.empty()) return;
  for (const auto& entry : RankLst)
    if (entry->userID == player) entry->score = points;
  std::ranges::stable_sort(RankLst.begin(), RankLst.end() - 1, std::greater(),
                           [](const auto& entry) { return *entry->score; });
}

void QuestModel::AddStars(int stars) {
  CityunLock.addStar += stars;
  if (const auto island = OpenIsland()) island->userIslandStar += stars;
  for (const auto& city : cities_)
    if (city->cityID == TabelParamsSave.cityID) city->cityStar += stars;
}

// --- Configuration ---

template <class Row>
static const Row* RowOf(const std::vector<Row>& rows, int Row::* id, int wanted, int otherwise) {
  auto row = std::ranges::find(rows, wanted, id);
  if (row == rows.end()) row = std::ranges::find(rows, otherwise, id);
  return row == rows.end() ? nullptr : &*row;
}
const QuestChapterCfg* QuestModel::GetQuestChapterCfg(int landID) const {
  constexpr int kDefaultIsland = 2;
  return config_ ? RowOf(config_->JouneyChapterCfg, &QuestChapterCfg::landID, landID, kDefaultIsland) : nullptr;
}
const QuestStampNCfg* QuestModel::GetQuestStampNameCfg(int stampID) const {
  constexpr int kDefaultStamp = 101;
  return config_ ? RowOf(config_->QuestStampNameCfg, &QuestStampNCfg::stampID, stampID, kDefaultStamp) : nullptr;
}

int QuestModel::IconOf(int eventID) {
  static constexpr struct {
    std::initializer_list<int> events;
    int icon;
  } kIcons[] = {{{4}, 0}, {{1}, 1}, {{8, 9, 17, 19, 21}, 2}, {{5, 6, 7, 10, 11, 18, 20, 22}, 3},
                {{2}, 4}, {{3}, 5}, {{27, 28}, 6},           {{29}, 7}};
  for (const auto& row : kIcons)
    if (std::ranges::count(row.events, eventID) > 0) return row.icon;
  return 0;
}
