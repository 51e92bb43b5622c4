// Buys each pack, and checks that it pays the coins that its page shows, for the shown price.

#include "api/gifts.h"
#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/panel_ids.h"
#include "features/shop/store_fixture.h"
#include "gateway/player.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

using namespace Define::C_Layer;

struct Packs : Buyer {
  Packs() { Player::newcomer.level = 20, Player::newcomer.paid = 0; }

  struct Names {
    std::string panel, coins, price, buy;
  };
  void Buy(const Names& names) {
    SCOPED_TRACE(names.panel + " " + names.buy);
    game.Until(names.panel);
    game.Wait(1);
    const std::string coins = game.Text(names.panel + "/" + names.coins),
                      price = game.Text(names.panel + "/" + names.price);
    const std::int64_t before = ServerValue(), paid = ServerValue("paid");
    game.Tap(names.panel + "/" + names.buy);
    Collect();
    std::string whole = coins;
    for (const auto& [unit, zeros] : {std::pair("K", ",000"), {"B", ",000,000,000"}})
      if (whole.ends_with(unit)) whole.replace(whole.size() - 1, 1, zeros);
    EXPECT_EQ(Coins::TransGoldValue(ServerValue() - before, 15), whole);
    const std::int64_t cents = ServerValue("paid") - paid;
    EXPECT_EQ("$" + std::to_string(cents / 100) + "." + std::to_string(cents % 100), price);
    EXPECT_EQ(ServerValue(), Buyer::Coins());
    if (LayerManager::FindPanel(names.panel)) LayerManager::FindPanel(names.panel)->CloseSelf();
    game.Gone(names.panel);
    game.Wait(2);
    if (game.Sees("UIVipLvUp")) CloseVipNews();
  }
};

constexpr const char* kHolders[] = {"", "vip 7 1000000\n"};

// The pack for the first purchase can be bought only once, so each of its six versions needs a new player.
struct FirstPackShown : Packs, testing::WithParamInterface<std::tuple<int, const char*>> {};
INSTANTIATE_TEST_SUITE_P(, FirstPackShown, testing::Combine(testing::Range(1, 7), testing::ValuesIn(kHolders)));

TEST_P(FirstPackShown, BringsWhatItShows) {
  const struct {
    const char *times, *price, *diamonds, *before, *vipPoints;
  } packs[] = {{"16", "$1.99", "200", "$31.99", "200"},      {"25", "$4.99", "500", "$124.99", "500"},
               {"50", "$9.99", "1,000", "$499.99", "1,000"}, {"7X", "$1.99", "100", "$13.99", "200"},
               {"10X", "$4.99", "250", "$49.99", "500"},     {"16X", "$9.99", "500", "$159.99", "1,000"}};
  const auto& [id, events] = GetParam();
  const auto& pack = packs[id - 1];
  const bool isSecond = id > 3;
  LogIn(std::string("age 10\n") + events);
  game.Wait(4);
  if (isSecond)
    LayerManager::OpenPanel(LayerID::UIFirstGift2, UIFirstGift2Data{.id = id});
  else
    LayerManager::OpenPanel(LayerID::UIFirstGift, UIFirstGiftData{.id = id});
  game.Expect("MultTxt", pack.times);
  EXPECT_EQ(game.Text("CurPrice"), pack.price);
  EXPECT_EQ(game.Text("DiaTxt"), pack.diamonds);
  EXPECT_EQ(game.Text("OldPrice"), pack.before);
  EXPECT_EQ(game.Text("VIPTxt"), pack.vipPoints);
  if (isSecond)
    EXPECT_THAT(game.Text("TimeTips"), testing::StartsWith("Ends in "));
  else
    EXPECT_TRUE(game.Sees("UIFirstGift/Info"));
  Buy({isSecond ? "UIFirstGift2" : "UIFirstGift", "CoinTxt", "CurPrice", "Buy"});
}

struct PacksShown : Packs, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, PacksShown, testing::ValuesIn(kHolders));

TEST_P(PacksShown, BringWhatTheyShow) {
  LogIn(std::string("age 10\ngift special\ngift boost\ngift regular\ngift reveal\ngift rescue\n") + GetParam());
  game.Wait(4);
  LayerManager::OpenPanel(LayerID::UINormalGift, UINormalGiftData());
  game.Until("UINormalGift");
  EXPECT_TRUE(game.Sees("UINormalGiftStyle2")) << "on the tenth day";
  Buy({"UINormalGift", "lCoin", "lPrice", "BtnBuy"});
  for (const char* const pack : {"Pack0", "Pack1", "Pack2"}) {
    const std::string place = pack;
    LayerManager::OpenPanel(LayerID::UIBrokeGift);
    Buy({"UIBrokeGift", place + "/lNum", place + "/lPrice", place + "/BtnZF"});
  }
  LayerManager::OpenPanel(LayerID::UISpeedGift, UISpeedGiftData());
  Buy({"UISpeedGift", "gift_0/goods_0", "gift_0/btn_buy", "gift_0/btn_buy"});
}

}  // namespace
