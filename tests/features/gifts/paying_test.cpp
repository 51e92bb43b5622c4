// Whatever comes between a press on the price of a pack and its award.

#include "paying.h"

#include "api/game_app.h"
#include "api/gifts.h"
#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "features/gifts/panel_ids.h"
#include "framework/ui_kit.h"
#include "gateway/player.h"
#include "ui/panels/layer_manager.h"

namespace {

using namespace Define::C_Layer;

void OpenByButton(WholeGame& he, const std::string& button, const std::string& page) {
  he.TapLobbyButton(button);
  he.game.Until(page);
}
void OpenFirstPack(WholeGame& he) {
  GameApp::Interface().GetSystem<IPopUISystem>()->ShowFirstGift(1, 0, PopScene::CloseShop);
  he.game.Until("UIFirstGift");
}
// The lobby's banners pass by.
void OpenFirstPackByBanner(WholeGame& he) {
  const auto banner = [] { return UIKit::Root().node->FindDeep("UILobbySubNotice4001"); };
  he.game.Until([&] { return banner() != nullptr; });
  banner()->FindDeep("BtnEntry")->Get<Button>()->FireClick();
  he.game.Until("UIFirstGift2");
}
void OpenSpecialPack(WholeGame& he) {
  OpenByButton(he, "FirstPayGift", "UIFirstPayGift");
  he.game.Tap("UIFirstPayGift/tab_1");
}
void OpenBoostPack(WholeGame& he) { OpenByButton(he, "SpeedGift", "UISpeedGift"); }
void OpenRegularPack(WholeGame& he) {
  GameApp::Interface().GetSystem<IGiftSystem>()->OpenUINormalGift(0, PopScene::Login);
  he.game.Until("UINormalGift");
}
// It comes by itself, and he has revealed it once.
void OpenRevealPack(WholeGame& he) {
  GameApp::Interface().GetSystem<IGiftSystem>()->OpenUILimitGift(0, PopScene::BackToLobby);
  he.game.Until("UILimitGift");
  he.game.Wait(1);
  if (he.game.Sees("BtnSelect1")) he.game.Tap("BtnSelect1");
  he.game.Until("UILimitGift/lTime");
}
// They come when he has no coins left.
void OpenRescuePacks(WholeGame& he) {
  LayerManager::OpenPanel(LayerID::UIBrokeGift);
  he.game.Until("UIBrokeGift");
}

const Sold kPacks[] = {
    {.name = "First",
     .events = "gift group 0\n",
     .item = 601,
     .open = OpenFirstPack,
     .price = "UIFirstGift/Buy",
     .isOnce = true},
    {.name = "First2",
     .events = "gift group 1\n",
     .item = 604,
     .open = OpenFirstPackByBanner,
     .price = "UIFirstGift2/Buy",
     .isOnce = true},
    {.name = "Special",
     .events = "gift special\n",
     .item = 1002,
     .open = OpenSpecialPack,
     .price = "UIFirstPayGift/btn_buy",
     .isOnce = true},
    {.name = "Boost",
     .events = "gift boost\n",
     .item = 901,
     .open = OpenBoostPack,
     .price = "gift_0/btn_buy",
     .isOnce = true},
    {.name = "Reveal", .events = "gift reveal\n", .item = 1301, .open = OpenRevealPack, .price = "UILimitGift/BtnBuy"},
    {.name = "Regular",
     .events = "gift regular\n",
     .item = 1201,
     .open = OpenRegularPack,
     .price = "UINormalGift/BtnBuy"},
    {.name = "Rescue", .events = "gift rescue\n", .item = 1902, .open = OpenRescuePacks, .price = "Pack1/BtnZF"},
    {.name = "AllRescue", .events = "gift rescue\n", .item = 1904, .open = OpenRescuePacks, .price = "UIBrokeGift/BtnAll"},
};

struct GiftsPaid : Paying {
  GiftsPaid() {
    if (GetParam().sold.name.starts_with("First")) Player::newcomer.paid = 0;
  }
};
INSTANTIATE_TEST_SUITE_P(, GiftsPaid, testing::ValuesIn(Paying::Cases({std::begin(kPacks), std::end(kPacks)})),
                         Paying::Name);
TEST_P(GiftsPaid, AreChargedOnceAndToldOnce) { Pay(); }

}  // namespace
