// Each pack brings the coins that its page shows, for the price that stands there.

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

struct PacksShown : Buyer, testing::WithParamInterface<const char*> {
  PacksShown() { Player::newcomer.level = 20, Player::newcomer.paid = 0; }

  struct Names {
    std::string panel, coins, price, buy;
  };
  void Buy(const Names& names) {
    SCOPED_TRACE(names.panel + " " + names.buy);
    game.Until(names.panel);
    game.Wait(1);
    const std::string coins = game.Text(names.panel + "/" + names.coins),
                      price = game.Text(names.panel + "/" + names.price);
    const std::int64_t before = AtGateway(), paid = AtGateway("paid");
    game.Tap(names.panel + "/" + names.buy);
    Collect();
    EXPECT_EQ(Coins::Written(AtGateway() - before, Coins::kOffered), coins);
    const std::int64_t cents = AtGateway("paid") - paid;
    EXPECT_EQ("$" + std::to_string(cents / 100) + "." + std::to_string(cents % 100), price);
    EXPECT_EQ(AtGateway(), Buyer::Coins());
    if (LayerManager::FindPanel(names.panel)) LayerManager::FindPanel(names.panel)->CloseSelf();
    game.Gone(names.panel);
    game.Wait(2);
    if (game.Sees("UIVipLvUp")) CloseVipNews();
  }
};
INSTANTIATE_TEST_SUITE_P(, PacksShown, testing::Values("", "vip 7 1000000\n"));

TEST_P(PacksShown, BringWhatTheyShow) {
  LogIn(std::string("age 10\ngift special\ngift boost\ngift regular\ngift reveal\ngift rescue\n") + GetParam());
  game.Wait(4);
  for (const int tier : {1, 2, 3}) {
    constexpr const char* kPrices[] = {"$1.99", "$4.99", "$9.99"};
    constexpr std::pair<const char*, const char*> kTimes[] = {{"16", "7X"}, {"25", "10X"}, {"50", "16X"}},
                                                  kDiamonds[] = {{"200", "100"}, {"500", "250"}, {"1,000", "500"}},
                                                  kBefore[] = {{"$31.99", "$13.99"},
                                                               {"$124.99", "$49.99"},
                                                               {"$499.99", "$159.99"}};
    constexpr const char* kVipPoints[] = {"200", "500", "1,000"};
    LayerManager::OpenPanel(LayerID::UIFirstGift, UIFirstGiftData{.id = tier});
    game.Expect("MultTxt", kTimes[tier - 1].first);
    EXPECT_EQ(game.Text("CurPrice"), kPrices[tier - 1]);
    EXPECT_EQ(game.Text("DiaTxt"), kDiamonds[tier - 1].first);
    EXPECT_EQ(game.Text("OldPrice"), kBefore[tier - 1].first);
    EXPECT_EQ(game.Text("VIPTxt"), kVipPoints[tier - 1]);
    EXPECT_FALSE(game.Sees("UIFirstGift/Info")) << "all of it stands there";
    Buy({"UIFirstGift", "CoinTxt", "CurPrice", "Buy"});
    LayerManager::OpenPanel(LayerID::UIFirstGift2, UIFirstGift2Data{.id = tier + 3});
    game.Expect("MultTxt", kTimes[tier - 1].second);
    EXPECT_EQ(game.Text("CurPrice"), kPrices[tier - 1]);
    EXPECT_THAT(game.Text("TimeTips"), testing::StartsWith("Ends in "));
    EXPECT_EQ(game.Text("DiaTxt"), kDiamonds[tier - 1].second);
    EXPECT_EQ(game.Text("OldPrice"), kBefore[tier - 1].second);
    EXPECT_EQ(game.Text("VIPTxt"), kVipPoints[tier - 1]);
    Buy({"UIFirstGift2", "CoinTxt", "CurPrice", "Buy"});
  }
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
