// Presses buttons of offers and promotions at random. The player must always get back to the lobby, with the right
// balance.

#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/service_locator.h"
#include "features/gifts/panel_ids.h"
#include "features/promotions/clevel_system.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessPromotions : MonkeyPlayer {};

TEST_F(RestlessPromotions, AlwaysFindsBack) {
  using namespace Define::C_Layer;
  Player::newcomer.level = 60;
  int next = 0;
  constexpr int kPanels[] = {LayerID::UIClevelWheel,   LayerID::UIInfiShop,    LayerID::UILotty,
                             LayerID::UIStarJounery,   LayerID::UISpeedGift,   LayerID::UIFirstPayGift,
                             LayerID::UIRepeatWinRule, LayerID::UIStarStamp,   LayerID::UIJackpotBlast,
                             LayerID::UIMultSell,      LayerID::UINormalGift,  LayerID::UILimitGift,
                             LayerID::UIRepeatWin,     LayerID::UILottyCollect};
  AlwaysFindsBackFrom({.events = "vip 3 3725\nactivity 0\nactivity 1\nactivity 3\nactivity 4\nactivity 5\nactivity 7\n"
                                 "activity 10\nactivity 20\nspins 20\nstars 40\ntickets 9\nstash 5000000\n"
                                 "gift special\ngift boost\ngift regular\ngift reveal\n",
                       .lobby = "GameEntry_1000",
                       .open = [&] {
                         const int panel = kPanels[next++ % std::size(kPanels)];
                         if (panel != LayerID::UIRepeatWin)
                           LayerManager::OpenPanel(panel);
                         else  // opens only while a win is set aside
                           static_cast<CLevelSystem&>(*System<ICLevelSystem>()).ShowRepeatWin(PopScene::BackToLobby);
                       }});
}

}  // namespace
