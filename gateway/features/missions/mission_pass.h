#pragma once
// The pass of the season: stars that missions bring make its levels.

#include "gateway/features/pass.h"

class MissionPass {
 public:
  static constexpr std::int32_t kType = 1, kLevels = 30;

  explicit MissionPass(const FeatureHost& host);

  std::int32_t SeasonStart() const;  // Unix seconds
  std::int32_t SeasonEnd() const;
  PlatEvent::PassInfo Config(const Player& player) const;  // added to what the game has of it

  Pass::His Of(const Player& player) const;
  bool IsHis(const Player& player) const;
  void Open(Purchase& purchase) const;
  void AddStars(const Player& player, std::int32_t stars) const;
  void AddLevels(const Player& player, std::int32_t levels) const;  // the stars that he had on his level stay his
  // One level more, and three larger steps. Near the top the one that leads there costs less, and there is no larger
  // one.
  static std::int32_t PriceOf(std::int32_t level, std::int32_t levels);

  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);
  // Behind the last level there is a chest again and again, each for more stars than the one before. False: none is
  // due.
  bool OpenChest(Player& player, PlatEvent::RewardInfo& reward) const;

 private:
  const FeatureHost host_;
  Pass pass_;
};
