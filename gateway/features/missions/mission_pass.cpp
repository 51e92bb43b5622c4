#include "gateway/features/missions/mission_pass.h"

#include "gateway/features/calendar.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"

using namespace PlatEvent;

namespace {

// Keys under which the player's UserPassInfo and the start of its season are saved.
constexpr const char *kNote = "mission pass", *kSeasonNote = "mission pass season";
// kSeason: days in a season; kGreat: every fifth level has larger rewards
constexpr std::int32_t kSeason = 28, kGreat = 5;
// Bit of `clientSt` that stops invitations to buy the pass. The game sets this bit when the player buys the pass.
constexpr int kInvited = 20;

struct Offer {
  std::int32_t levels, diamonds;
};
constexpr Offer kOffers[] = {{1, 30}, {3, 80}, {5, 125}, {10, 230}};

std::int32_t StarsFor(std::int32_t level) { return level * (9 + level); }

Pass::Goods GoodsOf(std::int32_t level, std::int32_t track) {
  constexpr std::int64_t kCoins[] = {10'000, 150'000};
  constexpr std::int32_t kDiamonds[] = {1, 3}, kCouponLevel = 24, kCoupon = 50;
  constexpr auto kTime = std::chrono::minutes(30);
  Pass::Goods goods = {GoodsLists::Coins(kCoins[track] * level)};
  if (level % kGreat == 0) goods.push_back(GoodsLists::Diamonds(kDiamonds[track] * level));
  if (track == Pass::kGold && level % 3 == 0)
    goods.push_back(GoodsLists::Timed(level % 2 == 0 ? GoodsLists::kDoubleExp : GoodsLists::kDoubleCoin, kTime));
  if (track == Pass::kFree && level == kCouponLevel) goods.push_back(GoodsLists::Coupon(kCoupon));
  return goods;
}

bool TakeChest(UserPassInfo& saved, RewardInfo& reward, std::int64_t times) {
  constexpr std::int32_t kStars = 500, kDiamonds = 50;
  constexpr std::int64_t kCoins = 1'000'000;
  if (saved.lv < MissionPass::kLevels || saved.exp - StarsFor(MissionPass::kLevels) < (saved.chestSt + 1) * kStars)
    return false;
  saved.chestSt += 1;
  saved.exp -= saved.chestSt * kStars;
  AddTo(reward, GoodsLists::Coins(times * kCoins * saved.chestSt));
  AddTo(reward, GoodsLists::Diamonds(kDiamonds));
  return true;
}

// The pass's free portrait. Each season has a different one.
Pass::Portrait PortraitOf(std::int64_t season) {
  constexpr std::int32_t kFirst = 41'001, kCount = 16, kLevel = 18;
  return {.level = kLevel, .prop = kFirst + std::int32_t(Calendar::DayOf(season * 1000) / kSeason % kCount)};
}

}  // namespace

MissionPass::MissionPass(const FeatureHost& host)
    : host_(host),
      pass_(host,
            {.type = kType,
             .name = "Mission pass",
             .levels = kLevels,
             .points = StarsFor,
             .goods = GoodsOf,
             .greatEvery = kGreat,
             .followsBets = true},
            kNote) {
  pass_.portraitFor = [host](const Player& player) {
    const std::int64_t now = Calendar::StartOfSeason(host.gateway.nowMillis(), kSeason) / 1000;
    return PortraitOf(host.players.Number(player.userID, kSeasonNote, now));
  };
}

std::int32_t MissionPass::SeasonStart() const {
  return std::int32_t(Calendar::StartOfSeason(host_.gateway.nowMillis(), kSeason) / 1000);
}
std::int32_t MissionPass::SeasonEnd() const {
  return std::int32_t(Calendar::EndOfSeason(host_.gateway.nowMillis(), kSeason) / 1000);
}

PassInfo MissionPass::Config(const Player& player) const {
  PassInfo pass = pass_.For(player).Config(SeasonStart(), SeasonEnd());
  for (const auto& row : pass.levelCfgs)
    for (const Offer& offer : kOffers)
      row->goldExchangeList.push_back(GoldExchangeInfo{.num = PriceOf(row->lv, offer.levels), .LvCount = offer.levels});
  return pass;
}

Pass::Info MissionPass::Of(const Player& player) const {
  const std::int64_t season = SeasonStart(), before = host_.players.Number(player.userID, kSeasonNote);
  if (!Calendar::HasFollowed(season * 1000, before * 1000)) return pass_.Of(player);
  if (before != 0) {
    const Pass::Info saved = pass_.Of(player);
    RewardInfo chests;
    while (TakeChest(*saved, chests, pass_.For(player).times)) continue;
    pass_.End(player, std::move(chests));
  }
  host_.players.SaveValue(player.userID, kSeasonNote, std::to_string(season));
  Player& saved = host_.players.Known(player.userID);
  saved.clientSt &= ~(std::int64_t(1) << kInvited);
  host_.players.Keep(saved);
  return pass_.Of(player);
}
bool MissionPass::IsOwned(const Player& player) const { return Of(player)->plusFlag != 0; }
void MissionPass::Open(Purchase& purchase) const {
  Of(purchase.player);
  pass_.Open(purchase, Pass::kGold);
}
void MissionPass::AddStars(const Player& player, std::int32_t stars) const {
  Of(player);
  pass_.AddPoints(player, stars);
}
void MissionPass::AddLevels(const Player& player, std::int32_t levels) const {
  const std::int32_t level = Of(player)->lv;
  AddStars(player, StarsFor(std::min(kLevels, level + levels)) - StarsFor(level));
}

std::int32_t MissionPass::PriceOf(std::int32_t level, std::int32_t levels) {
  const auto* const offer = std::ranges::find(kOffers, levels, &Offer::levels);
  const std::int32_t left = kLevels - level;
  if (offer == std::end(kOffers) || left < 1) return 0;
  if (levels <= left) return offer->diamonds;
  const bool isSmallerEnough = offer == std::begin(kOffers) || std::prev(offer)->levels >= left;
  return isSmallerEnough ? 0 : offer->diamonds * left / levels;
}

void MissionPass::Collect(GatewayClient& client, Player& player, const Req_CollectPassAward& request) {
  Of(player);
  pass_.Collect(client, player, request);
}
bool MissionPass::OpenChest(Player& player, RewardInfo& reward) const {
  const Pass::Info saved = Of(player);
  if (!TakeChest(*saved, reward, pass_.For(player).times)) return false;
  host_.goods.Give(player, reward);
  pass_.Change(player, saved);
  return true;
}
