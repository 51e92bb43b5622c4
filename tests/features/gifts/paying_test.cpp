// Buys each pack. Each test case interrupts the purchase in another way, between the press on the price and the award.

#include "purchase_fixture.h"

#include "api/game_app.h"
#include "api/gifts.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "features/gifts/panel_ids.h"
#include "framework/ui_kit.h"
#include "gateway/player.h"
#include "open_tools.h"
#include "ui/panels/layer_manager.h"

namespace {

// --- Packs that open by themselves ---

void OpenFirstPack(GameFixture&) {
  GameApp::Interface().GetSystem<IPopUISystem>()->ShowFirstGift(1, 0, PopScene::CloseShop);
}
void OpenRegularPack(GameFixture&) {
  GameApp::Interface().GetSystem<IGiftSystem>()->OpenUINormalGift(0, PopScene::Login);
}
void OpenRescuePacks(GameFixture&) { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBrokeGift); }
void OpenRevealPack(GameFixture& test) {
  GameApp::Interface().GetSystem<IGiftSystem>()->OpenUILimitGift(0, PopScene::BackToLobby);
  test.game.Wait(1);
  // The boxes are only shown the first time; later, the picked pack is shown at once.
  if (test.game.Sees("BtnSelect1")) test.game.Tap("BtnSelect1");
  test.game.Until("UILimitGift/lTime");
}

// --- Other packs ---

// Calls the banner's button directly, as a press on the screen might miss the moving banner.
void OpenBanner(GameFixture&) {
  if (const Node* const banner = UIKit::Root().node->FindDeep("UILobbySubNotice4001"))
    banner->FindDeep("BtnEntry")->Get<Button>()->FireClick();
}
auto OpenTool(const char* tool) {
  return [tool](GameFixture& test) {
    if (test.game.Sees("GameEntry_1000")) {
      test.game.Tap("GameEntry_1000/BtnEntry");
      test.game.Gone("UILoadingTable");
      test.game.Until("UIThemeTool/Arrow");
      test.game.Wait(1);
    }
    OpenTools(test.game);
    test.game.Wait(1);
    test.game.Tap(tool);
  };
}

const std::vector<ProductCase> kPacks = {
    {.name = "First",
     .events = "gift group 1\n",
     .item = 604,
     .open = OpenBanner,
     .price = "UIFirstGift2/Buy",
     .isOnce = true},
    {.name = "Special",
     .events = "gift special\n",
     .item = 1002,
     .way = {"SliderBar/BtnItem", "UILobbySliderBar/FirstPayGift/BtnItem", "UIFirstPayGift/tab_1"},
     .price = "UIFirstPayGift/btn_buy",
     .isOnce = true},
    {.name = "Boost",
     .events = "gift boost\n",
     .item = 901,
     .way = {"SliderBar/BtnItem", "UILobbySliderBar/SpeedGift/BtnItem"},
     .price = "gift_0/btn_buy",
     .isOnce = true},
    {.name = "Reveal", .events = "gift reveal\n", .item = 1301, .open = OpenRevealPack, .price = "UILimitGift/BtnBuy"},
    {.name = "Regular",
     .events = "gift regular\n",
     .item = 1201,
     .open = OpenRegularPack,
     .price = "UINormalGift/BtnBuy"},
    {.name = "Rescue", .events = "gift rescue\n", .item = 1902, .open = OpenRescuePacks, .price = "Pack1/BtnZF"},
};

// The same packs, opened from other pages and from the buttons beside the reels.
const std::vector<ProductCase> kElsewhere = {
    {.name = "FirstByItself",
     .events = "gift group 0\n",
     .item = 601,
     .open = OpenFirstPack,
     .price = "UIFirstGift/Buy"},
    {.name = "InSpecial",
     .events = "gift special\n",
     .item = 1001,
     .way = {"SliderBar/BtnItem", "UILobbySliderBar/FirstPayGift/BtnItem", "UIFirstPayGift/btn_info"},
     .price = "GoodsInfoPopNormal/buy",
     .isOnce = true},
    {.name = "InBoost",
     .events = "gift boost\n",
     .item = 901,
     .way = {"SliderBar/BtnItem", "UILobbySliderBar/SpeedGift/BtnItem", "UISpeedGift/btn_info"},
     .price = "GoodsInfoPopNormal/buy",
     .isOnce = true},
    {.name = "InRescue",
     .events = "gift rescue\n",
     .item = 1902,
     .open = OpenRescuePacks,
     .way = {"Pack1/BtnInfo"},
     .price = "GoodsInfoPop/buy"},
    {.name = "AllRescue", .events = "gift rescue\n", .item = 1904, .open = OpenRescuePacks, .price = "BtnAll"},
    {.name = "SpecialAtReels",
     .events = "gift special\n",
     .item = 1001,
     .open = OpenTool("ToolFirstPayGift"),
     .price = "UIFirstPayGift/btn_buy",
     .isOnce = true},
    {.name = "BoostAtReels",
     .events = "gift boost\n",
     .item = 901,
     .open = OpenTool("ToolSpeedGift"),
     .price = "gift_0/btn_buy",
     .isOnce = true},
    {.name = "RegularAtReels",
     .events = "gift regular\n",
     .item = 1201,
     .open = OpenTool("ToolNormalGift"),
     .price = "UINormalGift/BtnBuy"},
};
bool IsEnough(const PayingCase& each) {
  constexpr const char* kWays[] = {"Nothing", "SecondLook", "dead1"};
  // Skips interruptions that enter a machine, as the player is in a machine already.
  if (each.sold.name.ends_with("AtReels") && each.between.name.ends_with("Machine")) return false;
  return std::ranges::count(kWays, each.between.name) > 0 || EnvNumber("FRAMES", 0) > 0;
}

struct PacksPaid : PurchaseFixture {
  PacksPaid() {
    if (GetParam().sold.name.starts_with("First")) Player::newcomer.paid = 0;
  }
};
INSTANTIATE_TEST_SUITE_P(, PacksPaid, testing::ValuesIn(PurchaseFixture::Cases(kPacks)), PurchaseFixture::Name);
INSTANTIATE_TEST_SUITE_P(Elsewhere, PacksPaid, testing::ValuesIn(PurchaseFixture::Cases(kElsewhere, IsEnough)),
                         PurchaseFixture::Name);
TEST_P(PacksPaid, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
