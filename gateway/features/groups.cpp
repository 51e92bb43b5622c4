#include "gateway/features/groups.h"

#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"

Groups::Groups(const FeatureHost& host, std::string name) : host_(host), name_(std::move(name)) {
  host_.events.On(name_, [host, name = name_](GatewayClient& client, const Wish& wish) {
    if (const Player* const player = host.players.Of(client))
      host.players.SaveValue(player->userID, name, std::to_string(wish.Number()));
  });
}

int Groups::Of(const Player& player) const {
  constexpr std::int64_t kNone = -1;
  const std::int64_t known = host_.players.Number(player.userID, name_, kNone);
  if (known != kNone || !areDrawn) return known == 1;
  Rng rng(host_.seed + std::uint64_t(player.userID) + std::hash<std::string>()(name_));
  const int drawn = int(rng() % 2);
  host_.players.SaveValue(player.userID, name_, std::to_string(drawn));
  return drawn;
}
