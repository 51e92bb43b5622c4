// A purchase whose payment ends while a machine is loading is shown in that machine, or at the next login.

#include "api/payments.h"
#include "api/plat_net.h"
#include "api/shop.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "store_fixture.h"

namespace {

struct OnTheWay : Buyer {
  void Pay(int itemID) {
    NextPayments("paid 0\n");
    const Ref<IShopSystem> shop = System<IShopSystem>();
    System<IPayments>()->BuyShopItem(shop->GetShopInfo(itemID), "Store", 200010);
  }
  void ExpectTold() {
    game.Until("ButtonSpin", 60);
    game.Gone("UILoadingTable");
    game.Wait(3);
    if (game.Sees("UIAward")) return;
    LogOut();
    game.Wait(1);
    game.Tap("BtnLater");
    game.Until("UIAward");
  }
};

// The server reports bought bingo spins in a separate message, which may arrive before or after the machine has loaded.
TEST_F(OnTheWay, BingoSpinsAreShown) {
  LogIn("vip 4 8000\n");
  Pay(2701);
  game.Tap("GameEntry_1000/BtnEntry");
  ExpectTold();
}

// The payment ends while the player enters a city's machine. This takes longer than entering a machine from the lobby.
TEST_F(OnTheWay, APurchaseOnTheWayToACityIsShown) {
  LogIn("vip 4 8000\njourney\n");
  game.Tap("Quest/BtnItem");
  game.Until("UIQuestIsland", 30);
  game.Wait(2);
  Pay(339);
  game.Tap("City0/btn");
  ExpectTold();
}

// The reply to a press in the lobby arrives late.
TEST_F(OnTheWay, ARewardIsShown) {
  InjectNetworkFaults();
  Player::newcomer.level = 12;
  LogIn("missions stars 52\n");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  GameApp::Interface().GetNet<IPlatNet>()->RsqCollectPass(-1, 0, 1);
  game.Tap("GameEntry_1000/BtnEntry");
  ExpectTold();
}

}  // namespace
