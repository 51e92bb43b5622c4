#include "player/goods/goods_model.h"

#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/json.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

struct GoodsConfig {
  std::vector<LocalItemsCfg> ItemsCfg;
  template <class T>
  using Members = MemberTable<&T::ItemsCfg>;
};

constexpr int kIslandStamps[] = {10, 11, 12, 10};
constexpr int kStampsInBook = 9;

template <class List, class Fits>
List Where(const List& list, Fits fits) {
  List found;
  std::ranges::copy_if(list, std::back_inserter(found), fits);
  return found;
}
template <class List, class Fits>
typename List::value_type First(const List& list, Fits fits) {
  const auto found = std::ranges::find_if(list, fits);
  return found == list.end() ? nullptr : *found;
}
template <class List>
List ByPlace(List stamps) {
  std::ranges::stable_sort(stamps, std::less(), [](const auto& stamp) { return *stamp->arrPos; });
  return stamps;
}

auto OfSeason(int season) {
  return [season](const auto& stamp) { return stamp->stampSeason == season; };
}
auto OwnedOfSeason(int season) {
  return [season](const auto& stamp) { return stamp->stampSeason == season && stamp->totalNum > 0; };
}
auto IsProp(int propID, int subPropID) {
  return [=](const auto& prop) { return prop->propID == propID && prop->subPropID == subPropID; };
}

}  // namespace

GoodsModel& GoodsModel::Instance() { return dynamic_cast<GoodsModel&>(*GameApp::Interface().GetModel<IGoodsModel>()); }

void GoodsModel::OnInit() {
  ReleaseManager::Instance().LoadJson("GoodsConfig", {}, [this](const AssetRef<TextAsset>& text) {
    HandleItemsCfg(GetUtility<IJson>()->Decode<GoodsConfig>(text->text).value_or(GoodsConfig{}).ItemsCfg);
  });
}

void GoodsModel::HandleItemsCfg(std::vector<LocalItemsCfg> cfg) {
  for (LocalItemsCfg& row : cfg) AddRow(std::move(row), Repeated::KeepsFirst);
  AddHeads(CommonHeadID_MIN, CommonHeadID_MAX, 1, "");
  AddHeads(NewPassHeadID_MIN, NewPassHeadID_MAX - 1, 0, "Each season's mission pass has one of these photos");
  AddHeads(NewPassHeadID_MAX, NewPassHeadID_MAX, 0, "Unlock in the current Path of Legends");
  LogInfo("HandleItemsCfg Finish ");
}

void GoodsModel::AddHeads(int first, int last, int subPropID, std::string_view desc) {
  for (int id = first; id <= last; ++id)
    AddRow({.goodsType = GoodsCfgType::Prop,
            .goodsID = id,
            .icon = "head_" + std::to_string(id),
            .desc = std::string(desc),
            .subPropID = subPropID,
            .showType = 2},
           Repeated::Replaces);
}

void GoodsModel::AddRow(LocalItemsCfg row, Repeated repeated) {
  Rows& rows = mLocalItemsCfg[row.goodsType];
  const auto known = std::ranges::find_if(
      rows, [&](const auto& other) { return other->goodsID == row.goodsID && other->subPropID == row.subPropID; });
  if (known == rows.end())
    rows.push_back(std::make_shared<LocalItemsCfg>(std::move(row)));
  else if (repeated == Repeated::Replaces)
    *known = std::make_shared<LocalItemsCfg>(std::move(row));
  else
    LogWarning("error repeat goodsType: " + std::to_string(row.goodsType) +
               ", goodsID: " + std::to_string(row.goodsID));
}

std::shared_ptr<LocalItemsCfg> GoodsModel::GetLocalItemsCfg(int goodsType, int goodsID, int subPropID) {
  const auto missing = [&](const char* which) {
    LogError(std::string("error GetLocalItemsCfg") + which + " goodsType: " + std::to_string(goodsType) +
             ", goodsID: " + std::to_string(goodsID) + ", subPropID:" + std::to_string(subPropID));
  };
  const auto type = mLocalItemsCfg.find(goodsType);
  if (type == mLocalItemsCfg.end()) {
    missing("222");
    return nullptr;
  }
  const Rows& rows = type->second;
  if (auto row = First(rows, [&](const auto& r) { return r->goodsID == goodsID && r->subPropID == subPropID; }))
    return row;
  missing("111");
  return rows.front();
}

const GoodsModel::Rows& GoodsModel::Heads(std::optional<Rows>& list, int showType) {
  if (!list)
    list = Where(mLocalItemsCfg[GoodsCfgType::Prop], [=](const auto& row) { return row->showType == showType; });
  return *list;
}

std::span<const int> GoodsModel::IslandStampCountList() const { return kIslandStamps; }

auto GoodsModel::GetSeasonStampList(int season) -> Props<StampProp> {
  return ByPlace(Where(stamps_, OfSeason(season)));
}
auto GoodsModel::GetUserStampList(int season) -> Props<StampProp> {
  return ByPlace(Where(stamps_, OwnedOfSeason(season)));
}
int GoodsModel::GetSeasonStampCount(int season) { return int(std::ranges::count_if(stamps_, OfSeason(season))); }
int GoodsModel::GetUserStampCount(int season) { return int(std::ranges::count_if(stamps_, OwnedOfSeason(season))); }

int GoodsModel::GetUserStampNum(int season, int pos) {
  const auto stamp = First(stamps_, [=](const auto& s) { return s->stampSeason == season && s->arrPos == pos; });
  return stamp ? *stamp->totalNum : 0;
}

msg::Sub<StampProp> GoodsModel::GetUserStampInfo(int season, int stampID) {
  return First(stamps_, [=](const auto& s) { return s->stampSeason == season && s->stampID == stampID; });
}

int GoodsModel::GetUserStampBookCount(int season, int bookID, const Props<StampProp>* propList) {
  return int(std::ranges::count_if(propList ? *propList : stamps_, [=](const auto& stamp) {
    return OwnedOfSeason(season)(stamp) && stamp->arrPos >= bookID * kStampsInBook &&
           stamp->arrPos < (bookID + 1) * kStampsInBook;
  }));
}

// Counts the shiny stamps that the player owns. Each book of the album has one, which comes last in the server's list.
int GoodsModel::GetUserShinyStampCount(int season) {
  int count = 0;
  for (std::size_t i = kStampsInBook - 1; i < stamps_.size(); i += kStampsInBook)
    count += OwnedOfSeason(season)(stamps_[i]);
  return count;
}

void GoodsModel::ResetSeasonStampCount(int season) {
  for (const auto& stamp : stamps_)
    if (stamp->stampSeason == season) stamp->totalNum = 0;
}

auto GoodsModel::GetUserExpirePropList(int propId) -> Props<ExpireProp> {
  return Where(expiring_, [=](const auto& prop) { return prop->propID == propId && prop->totalNum > 0; });
}

int GoodsModel::GetNormalPropNum(int propId) {
  const auto prop = First(normal_, [=](const auto& p) { return p->propID == propId; });
  return prop ? *prop->totalNum : 0;
}

bool GoodsModel::CheckeExpireProp(int propID, int subPropID) {
  return std::ranges::any_of(expiring_,
                             [=](const auto& prop) { return IsProp(propID, subPropID)(prop) && prop->totalNum >= 1; });
}
msg::Sub<ExpireProp> GoodsModel::GetExpireProp(int propID, int subPropID) {
  return First(expiring_, IsProp(propID, subPropID));
}
void GoodsModel::RemoveExpireProp(int propID, int subPropID) { std::erase_if(expiring_, IsProp(propID, subPropID)); }

auto GoodsModel::GetIslandStampPropList(int type) -> Props<IslandStampProp> {
  return Where(islandStamps_, [=](const auto& stamp) { return stamp->stampID / 100 == type; });
}

auto GoodsModel::GetIslandStampFullList(int type) -> Props<IslandStampProp> {
  Props<IslandStampProp> all;
  const int count = type >= 1 && type <= int(std::size(kIslandStamps)) ? kIslandStamps[type - 1] : 0;
  for (int id = type * 100 + 1; id <= type * 100 + count; ++id)
    all.push_back(IslandStampProp{.stampID = id, .totalNum = GetQuestCardNum(id)});
  return all;
}

int GoodsModel::GetQuestCardNum(int stampID) {
  const auto stamp = First(islandStamps_, [=](const auto& s) { return s->stampID == stampID; });
  return stamp ? *stamp->totalNum : 0;
}
int GoodsModel::GetQuestCardNum() {
  return int(std::ranges::count_if(islandStamps_, [](const auto& stamp) {
    return stamp->stampID >= 100 && stamp->stampID <= 499 && stamp->totalNum > 0;
  }));
}
int GoodsModel::GetTotalQuestCardNum(int round) const {
  return round == 1 ? kIslandStamps[0] : std::accumulate(std::begin(kIslandStamps), std::end(kIslandStamps), 0);
}
