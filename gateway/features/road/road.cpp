// The road unlocks features for new players, each at a level that road.txt sets. The test event "road 5" puts the
// player just before level 5.

#include "gateway/features/features.h"
#include "gateway/play/wishes.h"

namespace Road {

void Add(const FeatureHost& host) {
  host.events.On("road", [host](GatewayClient& client, const Wish& wish) {
    Player* const player = host.players.Of(client);
    if (!player || wish.Number() < 2) return;
    player->pbStatus |= 1;
    player->level = wish.Number() - 1;
    player->points = Players::NeedExp(player->level) - 1;
    host.players.Keep(*player);
  });
}

}  // namespace Road
