#pragma once
// The season's pass. Missions bring stars, and stars raise its level.

#include "gateway/features/pass.h"

class MissionPass {
 public:
  static constexpr std::int32_t kType = 1, kLevels = 30;

  explicit MissionPass(const FeatureHost& host);

  std::int32_t SeasonStart() const;  // Unix seconds
  std::int32_t SeasonEnd() const;
  PlatEvent::PassInfo Config(const Player& player) const;  // for the login data

  Pass::Info Of(const Player& player) const;
  bool IsOwned(const Player& player) const;
  void Open(Purchase& purchase) const;
  void AddStars(const Player& player, std::int32_t stars) const;
  void AddLevels(const Player& player, std::int32_t levels) const;  // the stars beyond the current level are kept
  // The price of further levels in diamonds: for one, or for 3, 5 or 10 at once. Near the last level, the step that
  // reaches it costs less, and there are no larger steps; 0: not sold.
  static std::int32_t PriceOf(std::int32_t level, std::int32_t levels);

  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);
  // Opens a chest. They come again and again after the last level, and each needs more stars than the one before.
  // Returns false if none is due.
  bool OpenChest(Player& player, PlatEvent::RewardInfo& reward) const;

 private:
  const FeatureHost host_;
  Pass pass_;
};
