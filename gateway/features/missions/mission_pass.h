#pragma once
// The pass of the season: stars that missions bring make its levels. What nobody has collected when the season ends is
// paid all the same.

#include <sstream>

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

class MissionPass {
 public:
  static constexpr std::int32_t kType = 1, kLevels = 30, kAll = -1;

  explicit MissionPass(const FeatureHost& host) : host_(host) {}

  static std::int32_t StarsFor(std::int32_t level) { return level * (9 + level); }

  // Seasons begin with a day of the server.
  std::int32_t SeasonStart() const {
    constexpr std::int32_t kFirst = 1'735'660'800, kSeason = 28 * 86'400;
    const auto now = std::int32_t(host_.gateway.nowMillis() / 1000);
    return now - (now - kFirst) % kSeason;
  }
  std::int32_t SeasonEnd() const { return SeasonStart() + 28 * 86'400; }

  // Added to what the game has of it.
  PlatEvent::PassInfo Config() const {
    PlatEvent::PassInfo pass{.cfg =
                                 PlatEvent::PassCfg{.type = kType, .startTime = SeasonStart(), .endTime = SeasonEnd()}};
    for (std::int32_t level = 0; level <= kLevels; ++level) {
      PlatEvent::PassLevelCfg row{.lv = level, .exp = StarsFor(level), .value = 1, .bigOrSmall = IsGreat(level)};
      row.normalCfg = FreeGoods(level);
      row.plusCfg = PlusGoods(level);
      for (const Offer& offer : kOffers)
        row.goldExchangeList.push_back(
            PlatEvent::GoldExchangeInfo{.num = PriceOf(level, offer.levels), .LvCount = offer.levels});
      pass.levelCfgs.push_back(std::move(row));
    }
    return pass;
  }

  msg::Sub<PlatEvent::UserPassInfo> Of(const Player& player) const {
    std::int32_t season = 0;
    std::istringstream(host_.players.Note(player.userID, kSeasonNote)) >> season;
    auto kept = msg::Parse<PlatEvent::UserPassInfo>(host_.players.Note(player.userID, kNote));
    const bool isKnown = kept && kept->lv.has();
    if (isKnown && season == SeasonStart()) return kept;
    const msg::Sub<PlatEvent::UserPassInfo> fresh = PlatEvent::UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0};
    Keep(player, *fresh);
    if (Player* const known = host_.players.Latest(); isKnown && known && known->userID == player.userID) {
      PlatEvent::RewardInfo left;
      if (Take(*kept, kAll, true, left)) host_.goods.Give(*known, left, Players::Why::Gift);  // nobody shows it
    }
    return fresh;
  }
  void AddStars(const Player& player, std::int32_t stars) const {
    const auto pass = Of(player);
    pass->exp += stars;
    while (pass->lv < kLevels && pass->exp >= StarsFor(pass->lv + 1)) pass->lv += 1;
    Change(player, pass);
  }
  // The stars that he had on his level stay his.
  void AddLevels(const Player& player, std::int32_t levels) const {
    const std::int32_t level = Of(player)->lv;
    AddStars(player, StarsFor(std::min(kLevels, level + levels)) - StarsFor(level));
  }
  void Open(const Player& player) const {
    const auto pass = Of(player);
    pass->plusFlag = 1;
    Change(player, pass);
  }

  // On one side of that level; -1: all that he has reached. False: there is nothing.
  bool Collect(Player& player, std::int32_t level, bool isPlus, PlatEvent::RewardInfo& reward) const {
    const auto pass = Of(player);
    if (!Take(*pass, level, isPlus, reward)) return false;
    host_.goods.Give(player, reward);
    Change(player, pass);
    return true;
  }
  // Behind the last level there is a chest again and again, each for more stars than the one before.
  bool OpenChest(Player& player, PlatEvent::RewardInfo& reward) const {
    constexpr std::int32_t kStars = 500, kDiamonds = 50;
    constexpr std::int64_t kCoins = 5'000'000;
    const auto pass = Of(player);
    if (pass->lv < kLevels || pass->exp - StarsFor(kLevels) < (pass->chestSt + 1) * kStars) return false;
    pass->chestSt += 1;
    pass->exp -= pass->chestSt * kStars;
    reward = {.coin = kCoins * pass->chestSt, .gold = kDiamonds};
    host_.goods.Give(player, reward);
    Change(player, pass);
    return true;
  }

  // One level more, and three larger steps. Near the top the one that leads there costs less, and there is no larger
  // one.
  static std::int32_t PriceOf(std::int32_t level, std::int32_t levels) {
    const auto* const offer = std::ranges::find(kOffers, levels, &Offer::levels);
    const std::int32_t left = kLevels - level;
    if (offer == std::end(kOffers) || left < 1) return 0;
    if (levels <= left) return offer->diamonds;
    const bool isSmallerEnough = offer == std::begin(kOffers) || std::prev(offer)->levels >= left;
    return isSmallerEnough ? 0 : offer->diamonds * left / levels;
  }

 private:
  using GoodsList = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  struct Offer {
    std::int32_t levels, diamonds;
  };
  static constexpr Offer kOffers[] = {{1, 30}, {3, 80}, {5, 125}, {10, 230}};

  static bool IsGreat(std::int32_t level) { return level > 0 && level % 5 == 0; }
  static GoodsList FreeGoods(std::int32_t level) {
    constexpr std::int64_t kCoins = 50'000;
    if (level < 1) return {};
    GoodsList goods = {GoodsLists::Coins(kCoins * level)};
    if (IsGreat(level)) goods.push_back(GoodsLists::Diamonds(level));
    return goods;
  }
  static GoodsList PlusGoods(std::int32_t level) {
    constexpr std::int64_t kCoins = 250'000;
    constexpr auto kTime = std::chrono::minutes(30);
    if (level < 1) return {};
    GoodsList goods = {GoodsLists::Coins(kCoins * level)};
    if (IsGreat(level)) goods.push_back(GoodsLists::Diamonds(3 * level));
    if (level % 3 == 0)
      goods.push_back(GoodsLists::Timed(level % 2 == 0 ? GoodsLists::kDoubleExp : GoodsLists::kDoubleCoin, kTime));
    return goods;
  }

  static bool Take(PlatEvent::UserPassInfo& pass, std::int32_t wanted, bool isPlus, PlatEvent::RewardInfo& reward) {
    bool isThere = false;
    const auto take = [&](std::vector<std::int64_t>& status, std::int32_t level, const GoodsList& goods) {
      status.resize(std::max<std::size_t>(status.size(), 1));
      if (HasBit(status[0], level)) return;
      status[0] |= std::int64_t(1) << level;
      for (const auto& thing : goods) AddTo(reward, *thing);
      isThere = true;
    };
    for (std::int32_t level = 1; level <= pass.lv; ++level) {
      if (wanted != kAll && wanted != level) continue;
      if (wanted == kAll || !isPlus) take(pass.normalStatus, level, FreeGoods(level));
      if (pass.plusFlag == 1 && (wanted == kAll || isPlus)) take(pass.plusStatus, level, PlusGoods(level));
    }
    return isThere;
  }
  void Keep(const Player& player, const PlatEvent::UserPassInfo& pass) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(pass));
    host_.players.SetNote(player.userID, kSeasonNote, std::to_string(SeasonStart()));
  }
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, const msg::Sub<PlatEvent::UserPassInfo>& pass) const {
    Keep(player, *pass);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_PASS_INFO},
                   PlatEvent::Rsp_NotifyUserPassInfo{.type = kType, .userPassInfo = pass});
  }

  static constexpr const char *kNote = "mission pass", *kSeasonNote = "mission pass season";  // a UserPassInfo; its own
  const FeatureHost host_;
};
