// Presses buttons of the store at random. The player must always get back to the lobby, with the right balance.

#include "api/panels/sales.h"
#include "api/shop.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessStore : MonkeyPlayer {};

TEST_F(RestlessStore, AlwaysFindsBack) {
  Player::newcomer.level = 30;
  int page = 0;
  constexpr EnumShopLabel kPages[] = {EnumShopLabel::Store, EnumShopLabel::Piggy, EnumShopLabel::Exchange};
  AlwaysFindsBackFrom({.events = "vip 3 3725\nstore points 2000\nkeys 3\ncoupon 10\ncoupon 20\npig coupon 10\n"
                                 "pig coupon 20\npig full\ngift capsules\n",
                       .lobby = "BtnBuy",
                       .open =
                           [&] {
                             UILobbyShopData data;
                             data.pickLabel = int(kPages[page++ % 3]);
                             LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, data);
                           },
                       // The random presses may ask to join a club that needs a higher level. The server refuses this.
                       .harmless = {R"("cmd": 20061, "code": 40)"}});
}

}  // namespace
