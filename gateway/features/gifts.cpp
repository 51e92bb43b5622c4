// The pack for a first purchase: offered once a day after a visit to the store, until the player has bought something.

#include <cmath>

#include "gateway/features/features.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr std::int32_t kScene = 6, kGold = 2, kDiamond = 6, kShiWu = 20, kVipPoints = 10001;
constexpr const char* kNote = "firstGift";  // the day on which it was offered
constexpr std::int64_t kDay = 86'400'000;

struct Pack {
  std::int32_t itemID, tier;
  double price, originPrice;
  std::int64_t coins, diamonds;
};
constexpr Pack kPacks[] = {{601, 1, 1.99, 31.99, 48'000'000, 200},
                           {602, 2, 4.99, 124.99, 187'500'000, 500},
                           {603, 3, 9.99, 499.99, 750'000'000, 1'000}};

class FirstGift : public MessageTable {
 public:
  explicit FirstGift(const FeatureHost& host) : host_(host) {
    for (const Pack& pack : kPacks) {
      ProductInfo product{.itemID = pack.itemID,
                          .showType = pack.tier,
                          .scene = kScene,
                          .price = pack.price,
                          .originPrice = pack.originPrice};
      product.goods = {Pro_GoodsInfo{.id = 0, .type = kGold, .num = pack.coins},
                       Pro_GoodsInfo{.id = 0, .type = kDiamond, .num = pack.diamonds},
                       Pro_GoodsInfo{.id = kVipPoints, .type = kShiWu, .num = 100 * std::llround(pack.price)}};
      host_.store.Sell(std::move(product));
    }
    On<Req_GetDollarPur>(Lobby(GET_USER_DOLLAR_PUR), [this](GatewayClient& client, const Req_GetDollarPur&) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const bool isOffered = host_.players.Note(player->userID, kNote) != Today();
      client.Send(Lobby(GET_USER_DOLLAR_PUR),
                  Rsp_GetDollarPur{.pur = player->paid > 0 ? 1 : 0, .dollar = 1, .openStore = isOffered ? 1 : 0});
    });
    On<Req_SetOpenStore>(Lobby(SET_USER_OPEN_STORE), [this](GatewayClient& client, const Req_SetOpenStore&) {
      if (const Player* const player = host_.players.Of(client)) host_.players.SetNote(player->userID, kNote, Today());
    });
  }

 private:
  std::string Today() const { return std::to_string(host_.gateway.nowMillis() / kDay); }
  const FeatureHost host_;
};

}  // namespace

namespace Gifts {
void Add(const FeatureHost& host) { host.gateway.Add<FirstGift>(host); }
}  // namespace Gifts
