// The road: features that new players unlock one by one. road.txt sets the level for each feature.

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
