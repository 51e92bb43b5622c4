#pragma once
// The challenge's pass: tokens that were used make its levels. It begins anew with each period; what nobody has
// collected by then comes by mail.

#include <sstream>

#include "gateway/features/challenge/challenge_rank.h"
#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData.msg.h"
#include "rules/bits.h"

class ChallengePass {
 public:
  static constexpr std::int32_t kType = 3, kLevels = 20, kTokens = 15;  // for each level

  ChallengePass(const FeatureHost& host, const ChallengeRank& rank) : host_(host), rank_(rank) {}

  static PlatEvent::PassInfo Config(std::int64_t end) {
    constexpr std::int64_t kWeek = 7 * 86'400, kFree = 20'000, kGolden = 80'000;
    constexpr int kDiamondsAt = 5;
    PlatEvent::PassInfo pass{
        .cfg = PlatEvent::PassCfg{.type = kType, .startTime = std::int32_t(end - kWeek), .endTime = std::int32_t(end)}};
    for (std::int32_t level = 0; level <= kLevels; ++level) {
      PlatEvent::PassLevelCfg row{.lv = level, .exp = level * kTokens};
      if (level > 0) {
        row.normalCfg.push_back(GoodsLists::Coins(kFree * level));
        row.plusCfg.push_back(level % kDiamondsAt == 0 ? GoodsLists::Diamonds(level * 2)
                                                       : GoodsLists::Coins(kGolden * level));
        row.bigOrSmall = level % kDiamondsAt == 0;
      }
      pass.levelCfgs.push_back(std::move(row));
    }
    pass.recommendGear = 1;
    return pass;
  }

  msg::Sub<PlatEvent::UserPassInfo> Of(const Player& player, std::int64_t end) const {
    std::int64_t keptEnd = 0;
    std::istringstream(host_.players.Note(player.userID, kEnd)) >> keptEnd;
    auto kept = msg::Parse<PlatEvent::UserPassInfo>(host_.players.Note(player.userID, kNote));
    if (kept && kept->lv.has() && keptEnd == end) return kept;
    const msg::Sub<PlatEvent::UserPassInfo> fresh = PlatEvent::UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0};
    Keep(player, end, *fresh);
    if (!kept || !kept->lv.has()) return fresh;
    rank_.Settle(player, keptEnd, kept->exp);
    const PlatEvent::RewardInfo left = Take(*kept, -1);
    const Mailbox mailbox(host_);
    if (left.coin > 0 || left.gold > 0)
      mailbox.Deliver(player,
                      mailbox.NewMail("Challenge pass", "The challenge is over. This was still in your pass.", left));
    return fresh;
  }
  msg::Sub<PlatEvent::UserPassInfo> Add(const Player& player, std::int64_t end, std::int32_t tokens) const {
    const auto pass = Of(player, end);
    pass->exp += tokens;
    pass->lv = std::min(kLevels, pass->exp / kTokens);
    Keep(player, end, *pass);
    return pass;
  }
  void Open(const Player& player, std::int64_t end) const {
    const auto pass = Of(player, end);
    pass->plusFlag = 1;
    Keep(player, end, *pass);
  }
  // Of that level; -1: of all that he has reached.
  PlatEvent::RewardInfo Collect(const Player& player, std::int64_t end, int level) const {
    const auto pass = Of(player, end);
    PlatEvent::RewardInfo reward = Take(*pass, level);
    Keep(player, end, *pass);
    return reward;
  }

 private:
  static constexpr const char *kNote = "challenge pass", *kEnd = "challenge pass end";  // a UserPassInfo; its period's

  static PlatEvent::RewardInfo Take(PlatEvent::UserPassInfo& pass, int level) {
    PlatEvent::RewardInfo reward;
    const PlatEvent::PassInfo config = Config(0);
    const auto take = [&](std::vector<std::int64_t>& status, int each, const auto& goods) {
      status.resize(std::max<std::size_t>(status.size(), 1));
      if (HasBit(status[0], each)) return;
      status[0] |= std::int64_t(1) << each;
      for (const auto& thing : goods) AddTo(reward, *thing);
    };
    for (int each = 1; each <= pass.lv; ++each) {
      if (level != -1 && level != each) continue;
      const PlatEvent::PassLevelCfg& row = *config.levelCfgs[std::size_t(each)];
      take(pass.normalStatus, each, row.normalCfg);
      if (pass.plusFlag == 1) take(pass.plusStatus, each, row.plusCfg);
    }
    return reward;
  }
  void Keep(const Player& player, std::int64_t end, const PlatEvent::UserPassInfo& pass) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(pass));
    host_.players.SetNote(player.userID, kEnd, std::to_string(end));
  }
  const FeatureHost host_;
  const ChallengeRank& rank_;
};
