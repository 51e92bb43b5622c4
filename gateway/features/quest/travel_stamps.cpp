// The journey's album of stamps. Complete groups and pages of the album pay coins.

#include "rules/travel_stamps.h"
#include "api/goods_ids.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/quest/quest_season.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "protocol/payloads.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace TravelStamps;

namespace {

namespace GoodsID = Define::C_Common::GoodsID;
constexpr const char* kSeason = "travel season";  // key of the saved start of the season
constexpr std::int32_t kSplinter = GoodsID::IslandSplinter, kWild = GoodsID::IslandWildStamp,
                       kFirstCase = GoodsID::IslandGreenStamp, kCases = 4, kGoldCase = 3, kRoundGain = 20;
constexpr std::int64_t kGroupCoins = 100'000, kPageCoins = 500'000, kSpinsOfPage = 5;
constexpr std::int32_t kAllExplained = 7;
constexpr std::int32_t kStampsIn[kCases] = {1, 2, 3, 5};

class Album : public FeaturePart {
 public:
  explicit Album(const FeatureHost& host) : FeaturePart(host), rng_(host.seed), worth_(host, "travel album worth") {
    Answer<Req_OpenIslandStampBag>(
        OPEN_ISLAND_STAMP_BAG,
        [this](GatewayClient& client, Player& player, const auto& request) { Open(client, player, request); });
    Answer<Req_UseIslandWildStamp>(ISLAND_WILD_STAMP_EXCHANGE,
                                   [this](GatewayClient& client, Player& player, const auto& request) {
                                     if (request.stampInfo) UseWild(client, player, request.stampInfo->stampID);
                                   });
    Answer<Req_PassIslandStampRound>(PASS_ISLAND_STAMP_ROUND, [this](GatewayClient& client, Player& player,
                                                                     const auto&) { NextRound(client, player); });
    Answer<Req_SetIslandStampGuide>(SET_ISLAND_STAMP_GUIDE,
                                    [this](GatewayClient&, Player& player, const auto& request) {
                                      const auto standing = Standing(player);
                                      standing->islandStampGuide = *request.stampGuide;
                                      standing_.Keep(player, *standing);
                                    });
    TellAtLogin(&Album::AtLogin);
    // Gives the player suitcases with stamps. The numbers:
    //   - kind of suitcase, 0 to 3; 4: wild stamps instead
    //   - how many
    OnWish("cases", [this](Player& player, const Wish& wish) {
      host_.goods.Add(player, wish.Number() == kCases ? kWild : kFirstCase + std::int32_t(wish.Number()),
                      int(wish.Number(1, 1)));
    });
    // Fills a page except for its last stamps. The game only sees this change at the next login.
    OnWish("travel page", [this](Player& player, const Wish& wish) {
      const int page = std::clamp(int(wish.Number()), 0, kPages - 1);
      for (int place = 0; place < kStamps[std::size_t(page)] - int(wish.Number(1, 1)); ++place)
        if (Count(player, StampAt(page, place)) == 0) Add(player, StampAt(page, place));
    });
  }

 private:
  Rsp_GetPlatInfo AtLogin(const Player& player) {
    CheckSeason(player);
    IslandStampRoundCfg round{.round = 1, .roundGain = kRoundGain};
    for (int page = 0; page < kPages; ++page) {
      IslandStampGroupReward groups;
      groups.groupReward.assign(std::size_t(GroupsOf(page)), GroupCoins(player, page));
      round.islandGroupReward.push_back(std::move(groups));
      round.islandPageReward.push_back(IslandStampPageReward{.pageReward = PageCoins(player, page)});
    }
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.islandShowCfg = IslandStampShowCfg{.endTime = QuestSeason::EndAt(Now()) * 1000,
                                                                 .stampWildSpliTran = kSplinters}};
    told.cfg->islandShowCfg->stampCfg.push_back(std::move(round));
    told.info = UserCommonInfo{.islandStampInfo = Standing(player)};
    told.info->userPropInfo = held_.Of(player)->prop;
    return told;
  }

  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  std::int64_t GroupCoins(const Player& player, int page) const {
    return worth_.Gift(player, kGroupCoins * (page + 1));
  }
  std::int64_t PageCoins(const Player& player, int page) const {
    return worth_.Gift(player, kPageCoins * (page + 1), kSpinsOfPage);
  }

  // Resets the album when the journey's season ends. For stamps in incomplete groups, the player gets coins by mail.
  void CheckSeason(const Player& player) {
    const std::int64_t now = QuestSeason::StartAt(Now()), before = host_.players.Number(player.userID, kSeason);
    if (!Calendar::HasFollowed(now * 1000, before * 1000)) return;
    host_.players.SaveValue(player.userID, kSeason, std::to_string(now));
    if (before == 0) return;
    const auto standing = Standing(player);
    Mailbox(host_).SendLeft(player, "Travel album", {.coin = ShareOfGroups(player, *standing)});
    worth_.End(player);
    standing->round = 1, standing->pageRewardStatus = 0;
    std::ranges::fill(standing->groupRewardStatus, 0);
    standing_.Keep(player, *standing);
    held_.Forget(player);
  }

  std::int64_t ShareOfGroups(const Player& player, const UserIslandStampInfo& standing) {
    std::int64_t coins = 0;
    const auto held = held_.Of(player);
    for (const auto& entry : held->prop)
      if (const auto stamp = ReadProp(*entry).as<IslandStampProp>()) {
        const int page = PageOf(stamp->stampID);
        if (!HasBit(standing.groupRewardStatus[std::size_t(page)], GroupOf(stamp->stampID)))
          coins += WithGain(GroupCoins(player, page) / kInGroup, standing.round, kRoundGain);
      }
    return coins;
  }

  // --- The player's stamps ---

  msg::Sub<UserIslandStampInfo> Standing(const Player& player) {
    auto standing = standing_.Known(player);
    if (!standing)
      standing = UserIslandStampInfo{
          .round = 1, .pageRewardStatus = 0, .islandStampGuide = IsGuided(player) ? 0 : kAllExplained};
    standing->groupRewardStatus.resize(kPages);
    return standing;
  }
  // True for new players. The game explains the album only to them.
  static bool IsGuided(const Player& player) { return (player.pbStatus & 1) != 0; }
  int Count(const Player& player, int stampID) {
    const auto held = held_.Of(player);
    for (const auto& entry : held->prop)
      if (const auto stamp = ReadProp(*entry).as<IslandStampProp>(); stamp && stamp->stampID == stampID)
        return stamp->totalNum;
    return 0;
  }
  static PropInfo Entry(int stampID, int change) {
    return {.propType = int(ServerPropType::IsLandStamp),
            .data = msg::Serialize(IslandStampProp{.stampID = stampID, .totalNum = change > 0, .incrNum = change})};
  }
  void Tell(const Player& player, PropInfo change) {
    constexpr std::int32_t kChanged = 1;
    Rsp_PropInfo told{.type = kChanged};
    told.prop.push_back(std::move(change));
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send(Lobby(GET_ALL_PROP_INFO), told);
  }
  void Add(const Player& player, int stampID) {
    const auto held = held_.Of(player);
    held->prop.push_back(Entry(stampID, 1));
    held_.Keep(player, *held);
    Tell(player, Entry(stampID, 1));
  }
  void AddSplinters(const Player& player, int count) {
    const int all = host_.goods.Count(player, kSplinter) + count;
    host_.goods.Add(player, kSplinter, count - all / kSplinters * kSplinters);
    if (all >= kSplinters) host_.goods.Add(player, kWild, all / kSplinters);
  }

  // --- Cases ---

  bool IsFull(const Player& player, int pages) {
    return std::ssize(held_.Of(player)->prop) >= std::accumulate(kStamps.begin(), kStamps.begin() + pages, 0);
  }
  IslandStampBag Draw(const Player& player, int pages) {
    const int page = int(rng_() % std::uint64_t(pages));
    const int stampID = StampAt(page, int(rng_() % std::uint64_t(kStamps[std::size_t(page)])));
    IslandStampBag found{.stampID = stampID, .exchangeWild = Count(player, stampID) > 0};
    if (found.exchangeWild == 1) {
      found.exchangeWildNum = 1 + page;
      AddSplinters(player, found.exchangeWildNum);
    } else {
      Add(player, stampID);
    }
    return found;
  }
  // Opens cases until the album is full. The player keeps the remaining cases for the next round.
  void Open(GatewayClient& client, Player& player, const Req_OpenIslandStampBag& request) {
    constexpr std::int32_t kReturned = 2;
    const int kind = request.stampBagID - kFirstCase;
    const bool canOpen = kind >= 0 && kind < kCases && (kind != kGoldCase || Standing(player)->round > 1);
    const int has = canOpen ? host_.goods.Count(player, request.stampBagID) : 0;
    const int count = request.stampBagNum < 0 ? has : std::min(has, int(*request.stampBagNum));
    const int pages = PagesIn(Standing(player)->round);
    Rsp_OpenIslandStampBag answer;
    int opened = 0;
    for (; opened < count && !IsFull(player, pages); ++opened)
      for (int i = 0; i < kStampsIn[kind]; ++i) answer.bagInfo.push_back(Draw(player, pages));
    if (opened > 0) host_.goods.Add(player, request.stampBagID, -opened);
    answer.statusCode = opened < count ? kReturned : 0;
    answer.colReward = Pay(player);
    client.Send(Lobby(OPEN_ISLAND_STAMP_BAG), answer);
  }

  void UseWild(GatewayClient& client, Player& player, int stampID) {
    const int page = PageOf(stampID);
    const bool isInPlay = page >= 0 && page < PagesIn(Standing(player)->round) && PlaceOf(stampID) >= 0 &&
                          PlaceOf(stampID) < kStamps[std::size_t(page)];
    if (!isInPlay || Count(player, stampID) > 0 || host_.goods.Count(player, kWild) < 1)
      return client.Send(Lobby(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = ISLAND_WILD_STAMP_EXCHANGE, .code = 2});
    host_.goods.Add(player, kWild, -1);
    Add(player, stampID);
    client.Send(
        Lobby(ISLAND_WILD_STAMP_EXCHANGE),
        Rsp_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = stampID, .num = 1}, .colReward = Pay(player)});
  }

  // --- Paying complete groups and pages ---

  // Pays the coins for all complete groups and pages. Later rounds pay more. The reply has the coins without this
  // bonus, because the game adds it.
  CollectIslandStampReward Pay(Player& player) {
    const auto standing = Standing(player);
    CollectIslandStampReward paid;
    RewardInfo reward;
    for (int page = 0; page < PagesIn(standing->round); ++page) {
      ColIslandStampPageReward row{.pageID = page, .pageCoin = 0};
      std::int64_t& groups = standing->groupRewardStatus[std::size_t(page)];
      const auto isFull = [&](int from, int to) {
        for (int place = from; place < std::min(to, kStamps[std::size_t(page)]); ++place)
          if (Count(player, StampAt(page, place)) == 0) return false;
        return true;
      };
      for (int group = 0; group < GroupsOf(page); ++group) {
        if (HasBit(groups, group) || !isFull(group * kInGroup, (group + 1) * kInGroup)) continue;
        groups |= std::int64_t(1) << group;
        row.groupReward.push_back(ColIslandStampGroupReward{.groupID = group, .groupCoin = GroupCoins(player, page)});
        reward.coin += WithGain(GroupCoins(player, page), standing->round, kRoundGain);
      }
      if (!HasBit(standing->pageRewardStatus, page) && isFull(0, kStamps[std::size_t(page)])) {
        standing->pageRewardStatus = standing->pageRewardStatus | std::int64_t(1) << page;
        row.pageCoin = PageCoins(player, page);
        reward.coin += WithGain(PageCoins(player, page), standing->round, kRoundGain);
      }
      if (!row.groupReward.empty() || row.pageCoin > 0) paid.colPageReward.push_back(std::move(row));
    }
    standing_.Keep(player, *standing);
    if (reward.coin > 0) host_.goods.Give(player, reward);
    paid.userIslandStampInfo = standing;
    return paid;
  }

  void NextRound(GatewayClient& client, const Player& player) {
    const auto standing = Standing(player);
    const std::int64_t all = (std::int64_t(1) << PagesIn(standing->round)) - 1;
    if ((standing->pageRewardStatus & all) == all) {
      standing->round = standing->round + 1;
      standing->pageRewardStatus = 0;
      std::ranges::fill(standing->groupRewardStatus, 0);
      const auto held = held_.Of(player);
      for (const auto& entry : held->prop)
        if (const auto stamp = ReadProp(*entry).as<IslandStampProp>()) Tell(player, Entry(stamp->stampID, -1));
      held_.Forget(player);
      standing_.Keep(player, *standing);
    }
    client.Send(Lobby(PASS_ISLAND_STAMP_ROUND), Rsp_PassIslandStampRound{.islandStampInfo = standing});
  }

  Rng rng_;
  const SeasonWorth worth_;
  const PlayerRecord<UserIslandStampInfo> standing_{host_.players, "travel album"};
  const PlayerRecord<Rsp_PropInfo> held_{host_.players, "travel stamps"};
};

}  // namespace

void AddTravelStamps(const FeatureHost& host) { host.gateway.Add<Album>(host); }
