#include "features/clubs/league_rows.h"

#include "api/account.h"
#include "api/goods_ids.h"
#include "api/util.h"
#include "base/texts.h"
#include "base/utf.h"
#include "features/clubs/clubs.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/widgets/goods_cell.h"
#include "ui/words.h"

using namespace PlatEvent;
namespace GoodsCfgType = Define::C_Common::GoodsCfgType;

namespace {

Text& TextIn(const Node& row, const char* name) { return *row.FindDeep(name)->Get<Text>(); }

void ShowPlace(const Node& row, int place) {
  constexpr int kMedals = 3;
  for (int i = 0; i < kMedals; ++i) row.FindDeep("medal" + std::to_string(i + 1))->SetActive(i == place);
  row.FindDeep("rankTv")->SetActive(place >= kMedals);
  TextIn(row, "rankTv").SetText(std::to_string(place + 1));
}

}  // namespace

void LeagueRows::ShowGoods(Node& place, const std::vector<msg::Sub<GoodsCfg>>& goods) {
  while (std::size_t(place.ChildCount()) < goods.size()) place.Child(0)->Copy(&place);
  float width = 0;
  for (int i = 0; i < place.ChildCount(); ++i) {
    Node& cell = *place.Child(i);
    cell.SetActive(std::size_t(i) < goods.size());
    if (!cell.ActiveSelf()) continue;
    const GoodsCfg& thing = *goods[std::size_t(i)];
    cell.GetOrAdd<GoodsCell>()->Show(thing, GoodsCell::Boosts::Lasting);
    if (thing.type == GoodsCfgType::STAMP) TextIn(cell, "Info").SetText("X" + std::to_string(*thing.num));
    width += cell.Size().x;
  }
  const float scale = width > place.Size().x ? place.Size().x / width : 1;
  place.scale = {scale, scale, 1};
}

std::string LeagueRows::Score(std::int64_t score) {
  constexpr int kDigits = 4;
  return Coins::TransGoldByType(std::to_string(score), EGoldShowType::NotScale, kDigits);
}

void LeagueRows::ShowClub(Node& row, const LeagueRankInfo& club, int place) {
  const auto& own = Clubs::Model().SelfClubInfo();
  ShowPlace(row, place);
  row.FindDeep("own")->SetActive(own && own->clubID == club.clubID);
  ClubSystem::ShowClubIconImg(club.icon, *row.FindDeep("clubIcon")->Get<Image>());
  TextIn(row, "name").SetText(*club.name);
  TextIn(row, "tv_point").SetText(Score(club.score));
  TextIn(row, "humanCount").SetText(FormatText(":{0}/{1}", *club.online, *club.total));
  // Finds the rewards for the club's place. A tier's rewards are listed by ranges of places, with the last place of
  // each range.
  const auto cfg = Clubs::Cfg();
  std::vector<msg::Sub<GoodsCfg>> goods;
  if (own && cfg && cfg->leagueCfg)
    for (const auto& tier : cfg->leagueCfg->leagueRankCfgs)
      if (tier->level == own->leagueLv) {
        const auto band =
            std::ranges::find_if(tier->awardCfg, [place](const auto& each) { return each->rank > place; });
        if (band != tier->awardCfg.end()) goods = (*band)->goods;
      }
  ShowGoods(*row.FindDeep("awardContent"), goods);
}

void LeagueRows::ShowMember(Node& row, const UserRankPointsInfo& member, int place) {
  const bool isSelf = member.userID == GameApp::Interface().GetModel<IAccountModel>()->UserID();
  const bool isLeader = member.userID == Clubs::Model().LeaderID();
  ShowPlace(row, place);
  row.FindDeep("own")->SetActive(isSelf);
  ShowHead(*row.FindDeep("userHead"), member.picUrl, member.picUrl2, member.frame, isSelf);
  TextIn(row, "nickName").SetText(ShortName(member.nickName));
  TextIn(row, "score").SetText(Score(member.score));
  row.FindDeep("lLevel")->SetActive(member.level > 0);
  TextIn(row, "lLevel").SetText(Words::Level(member.level));
  row.FindDeep("leader")->SetActive(isLeader || place == 0);
  row.FindDeep("leader")
      ->GetBelow<Text>(Inactive::Include)
      ->SetText(place > 0  ? "Leader"
                : isLeader ? "MVP/Leader"
                           : "MVP");
}

void LeagueRows::ShowHead(Node& place, const std::string& picUrl, const std::string& picUrl2, int frame, bool isSelf) {
  GameApp::Interface().GetSystem<IUtilSystem>()->CreateUserHead(place, picUrl, picUrl2, frame, isSelf);
}

std::string LeagueRows::ShortName(const std::string& name) {
  constexpr int kMaxLength = 11;
  return Utf16Length(name) > kMaxLength ? Utf16Cut(name, kMaxLength) + "..." : name;
}

std::string LeagueRows::Ordinal(int place) {
  const bool isTeen = place / 10 % 10 == 1;
  constexpr const char* kSuffixes[] = {"ST", "ND", "RD"};
  const int last = place % 10;
  return std::to_string(place) + (isTeen || last < 1 || last > 3 ? "TH" : kSuffixes[last - 1]);
}
