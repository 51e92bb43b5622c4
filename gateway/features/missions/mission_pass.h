#pragma once
// The season's pass of the missions. Missions bring stars, and stars raise the pass's level.

#include "gateway/features/pass.h"

class MissionPass {
 public:
  static constexpr std::int32_t kType = 1, kLevels = 30;

  explicit MissionPass(const FeatureHost& host);

  std::int32_t SeasonStart() const;  // Unix time in seconds
  std::int32_t SeasonEnd() const;
  PlatEvent::PassInfo Config(const Player& player) const;  // the levels and rewards of the pass, sent with the login

  Pass::Info Of(const Player& player) const;
  bool IsOwned(const Player& player) const;
  void Open(Purchase& purchase) const;
  void AddStars(const Player& player, std::int32_t stars) const;
  // raises the level, and keeps the stars that the player has toward the next one
  void AddLevels(const Player& player, std::int32_t levels) const;
  // Returns the price of 1, 3, 5 or 10 further levels, in diamonds, or 0 if they aren't sold.
  static std::int32_t PriceOf(std::int32_t level, std::int32_t levels);

  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);
  // Opens one of the player's chests. Returns false if there is none. Players win chests after the last level.
  bool OpenChest(Player& player, PlatEvent::RewardInfo& reward) const;

 private:
  const FeatureHost host_;
  Pass pass_;
};
