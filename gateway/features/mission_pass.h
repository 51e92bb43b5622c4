#pragma once
// The pass of the season: stars that missions bring make its levels.

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"

class MissionPass {
 public:
  static constexpr std::int32_t kType = 1, kLevels = 30, kStarsPerLevel = 20;

  explicit MissionPass(const FeatureHost& host) : host_(host) {}

  // Added to what the game has of it.
  PlatEvent::PassInfo Config() const {
    constexpr std::int64_t kFreeCoins = 50'000, kPlusCoins = 250'000;
    constexpr std::int32_t kStart = 1'735'689'600, kSeason = 28 * 86'400;
    const auto now = std::int32_t(host_.gateway.nowMillis() / 1000);
    const std::int32_t start = now - (now - kStart) % kSeason;
    PlatEvent::PassInfo pass{.cfg = PlatEvent::PassCfg{.type = kType, .startTime = start, .endTime = start + kSeason}};
    for (std::int32_t level = 0; level <= kLevels; ++level) {
      PlatEvent::PassLevelCfg row{.lv = level, .exp = level * kStarsPerLevel, .value = 1};
      if (level > 0) {
        row.normalCfg.push_back(GoodsLists::Coins(kFreeCoins * level));
        row.plusCfg.push_back(GoodsLists::Coins(kPlusCoins * level));
      }
      pass.levelCfgs.push_back(std::move(row));
    }
    return pass;
  }

  msg::Sub<PlatEvent::UserPassInfo> Of(const Player& player) const {
    auto kept = msg::Parse<PlatEvent::UserPassInfo>(host_.players.Note(player.userID, kNote));
    if (!kept || !kept->lv.has()) kept = PlatEvent::UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0};
    return kept;
  }
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, const msg::Sub<PlatEvent::UserPassInfo>& pass) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(*pass));
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_PASS_INFO},
                   PlatEvent::Rsp_NotifyUserPassInfo{.type = kType, .userPassInfo = pass});
  }
  void AddStars(const Player& player, std::int32_t stars) const {
    const auto pass = Of(player);
    pass->exp += stars;
    pass->lv = std::min(kLevels, pass->exp / kStarsPerLevel);
    Change(player, pass);
  }

 private:
  static constexpr const char* kNote = "mission pass";  // a UserPassInfo
  const FeatureHost host_;
};
