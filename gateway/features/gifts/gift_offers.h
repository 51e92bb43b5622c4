#pragma once
// Decides which players are offered a gift: those who registered at least a day ago.

#include "base/time_units.h"
#include "gateway/features/features.h"

class GiftOffer {
 public:
  GiftOffer(const FeatureHost& host, const std::string& name) : host_(host), wish_("gift " + name) {
    host_.events.On(wish_, [host, wish = wish_](GatewayClient& client, const Wish&) {
      if (const Player* const player = host.players.Of(client)) host.players.SaveValue(player->userID, wish, "1");
    });
  }
  // Returns the level that the player needs for the offer. For new players, this is a level that nobody reaches.
  std::int32_t Level(const Player& player, std::int32_t level) const {
    constexpr std::int32_t kNever = 1'000'000;
    if (!host_.players.LoadValue(player.userID, wish_).empty()) return 1;
    return host_.gateway.nowMillis() / 1000 - player.createTime >= kDaySeconds ? level : kNever;
  }
  bool IsFor(const Player& player, std::int32_t level) const { return player.level >= Level(player, level); }

 private:
  const FeatureHost host_;
  const std::string wish_;
};
