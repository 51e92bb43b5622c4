#pragma once
// The pass of the journey: its stars make levels, each with rewards on three tracks.

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

class QuestPass {
 public:
  static constexpr std::int32_t kType = 4, kLevels = 20, kStarsPerLevel = 4;
  enum Track : std::int32_t { kFree, kGold, kDiamond, kTracks };

  explicit QuestPass(const FeatureHost& host) : host_(host) {}

  static std::vector<msg::Sub<PlatEvent::GoodsCfg>> GoodsOf(std::int32_t level, std::int32_t track) {
    constexpr std::int64_t kCoins[kTracks] = {100'000, 400'000, 600'000};
    if (level < 1 || level > kLevels) return {};
    constexpr std::int32_t kFirstCase = 30008, kGoldCase = 30011;        // of the journey's album
    constexpr std::int32_t kTicket = 30012, kAt[] = {4, 7, 12, 14, 18};  // five open the gold track
    if (track == kFree && std::ranges::count(kAt, level) > 0) return {GoodsLists::Thing(kTicket, 1)};
    if (level % 5 != 0) return {GoodsLists::Coins(kCoins[track] * level)};
    if (track != kDiamond) return {GoodsLists::Thing(kFirstCase + 2 * track, 1)};
    return {level % 10 == 0 ? GoodsLists::Thing(kGoldCase, 1) : GoodsLists::Diamonds(level * 4)};
  }

  std::int32_t SeasonStart() const {
    constexpr std::int32_t kStart = 1'735'689'600;
    const auto now = std::int32_t(host_.gateway.nowMillis() / 1000);
    return now - (now - kStart) % kSeason;
  }
  std::int32_t SeasonEnd() const { return SeasonStart() + kSeason; }

  PlatEvent::PassInfo Config() const {
    PlatEvent::PassInfo pass{
        .cfg = PlatEvent::PassCfg{.type = kType, .startTime = SeasonStart(), .endTime = SeasonEnd()},
        .recommendGear = 1};
    for (std::int32_t level = 0; level <= kLevels; ++level) {
      PlatEvent::PassLevelCfg row{.lv = level, .exp = level * kStarsPerLevel, .value = 1};
      for (std::int32_t track = kFree; track < kTracks; ++track)
        row.allRewardCfg.push_back(PlatEvent::PassRewardCfg{.passType = track, .goodsCfg = GoodsOf(level, track)});
      pass.levelCfgs.push_back(std::move(row));
    }
    return pass;
  }

  msg::Sub<PlatEvent::UserPassInfo> Of(const Player& player) const {
    auto kept = msg::Parse<PlatEvent::UserPassInfo>(host_.players.Note(player.userID, kNote));
    if (!kept || !kept->lv.has()) kept = New();
    return kept;
  }
  void Begin(const Player& player) const { Change(player, New()); }
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, const msg::Sub<PlatEvent::UserPassInfo>& pass) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(*pass));
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_PASS_INFO},
                   PlatEvent::Rsp_NotifyUserPassInfo{.type = kType, .userPassInfo = pass});
  }
  // All that he has reached on his tracks, or with a level only that one. False: there is nothing.
  bool Collect(Player& player, std::int32_t wanted, std::int32_t wantedTrack, PlatEvent::RewardInfo& reward) const {
    const auto pass = Of(player);
    bool isThere = false;
    for (std::int32_t track = kFree; track < kTracks; ++track) {
      const bool isHis = track == kFree || HasBit(pass->plusFlag, track - 1);
      if (!isHis || (wanted >= 0 && track != wantedTrack)) continue;
      std::int64_t& got = Collected(*pass, track);
      for (std::int32_t level = 1; level <= pass->lv; ++level) {
        if ((wanted >= 0 && level != wanted) || HasBit(got, level)) continue;
        got |= std::int64_t(1) << level;
        for (const auto& goods : GoodsOf(level, track)) AddTo(reward, *goods);
        isThere = true;
      }
    }
    if (isThere) Change(player, pass);
    return isThere;
  }
  void Unlock(const Player& player, std::int32_t track) const {
    const auto pass = Of(player);
    pass->plusFlag = pass->plusFlag | 1 << (track - 1);
    Change(player, pass);
  }
  void AddStars(const Player& player, std::int32_t stars) const {
    const auto pass = Of(player);
    pass->exp += stars;
    pass->lv = std::min(kLevels, pass->exp / kStarsPerLevel);
    Change(player, pass);
  }

 private:
  static msg::Sub<PlatEvent::UserPassInfo> New() { return PlatEvent::UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0}; }
  static std::int64_t& Collected(PlatEvent::UserPassInfo& pass, std::int32_t track) {
    for (const auto& each : pass.allColStatus)
      if (each->passType == track) return each->colStatus[0];
    PlatEvent::PassColStatus fresh{.passType = track};
    fresh.colStatus.push_back(0);
    pass.allColStatus.push_back(std::move(fresh));
    return pass.allColStatus.back()->colStatus[0];
  }
  static constexpr const char* kNote = "quest pass";  // a UserPassInfo
  static constexpr std::int32_t kSeason = 28 * 86'400;
  const FeatureHost host_;
};
