#include "../base/files/temp_folder.h"
#include "../startup/killed.h"
#include "gateway/store.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr std::int32_t kPack = 1, kGold = 2;
constexpr std::int64_t kCoins = 3'000'000, kCents = 199, kPlayer = 7;

struct DeafRoad : GatewayTransport {
  void Write(std::string_view) override {}
  void Close() override {}
  void After(double, std::function<void()>) override {}
};

struct Shop {
  explicit Shop(const std::string& file) : players(gateway.Add<Players>(gateway, file)) {
    ProductInfo pack{.itemID = kPack, .price = kCents / 100.0};
    pack.goods.push_back(Pro_GoodsInfo{.type = kGold, .num = kCoins});
    store.Sell(std::move(pack));
    players.Overheard(*client, {{vexosdk::CMD_ID_LOGIN}, msg::Serialize(vexosdk::Req_Login{.userID = kPlayer})});
  }
  Gateway gateway;
  Players& players;
  Goods& goods = gateway.Add<Goods>(gateway, players);
  Store& store = gateway.Add<Store>(gateway, players, goods);
  std::shared_ptr<GatewayClient> client = gateway.Welcome(std::make_unique<DeafRoad>());
};

// The game may be killed at any moment of a purchase. Afterwards, the purchase must be complete, or not have happened
// at all.
TEST(KilledPurchase, IsSavedCompletelyOrNotAtAll) {
  TempFolder folder;
  const std::string file = folder / "players.db";
  struct Books {
    std::int64_t coins, paid;
    std::size_t untold;
  };
  const auto look = [&file] {
    Shop shop(file);
    const Player& player = shop.players.Known(kPlayer);
    return Books{player.coins, player.paid, shop.players.LoadValue(kPlayer, "purchases").size()};
  };
  int lost = 0;
  Ended ended = Ended::Killed;
  for (int change = 1; ended == Ended::Killed; ++change) {
    const Books before = look();
    ended = RunAndKill(change, [&file] { Shop(file).store.Paid(kPlayer, kPack); });
    if (ended == Ended::NotTraced) GTEST_SKIP() << "this system lets no process be traced";
    const Books now = look();
    const std::int64_t packs = (now.paid - before.paid) / kCents;
    EXPECT_EQ(now.coins - before.coins, packs * kCoins) << change;
    EXPECT_EQ(now.untold > before.untold, packs == 1) << change;
    if (packs == 0) ++lost;
    if (ended == Ended::ByItself) EXPECT_EQ(packs, 1);
  }
  EXPECT_GT(lost, 0);
}

}  // namespace
