#pragma once
// A fixture with a player in the lobby, and steps to buy something.

#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"

struct Buyer : GameFixture {
  void LogIn(const std::string& events = "") {
    const std::string file = Folders::Persistent() + "/next_events.txt";
    ReplaceFile(file, ReadFile(file).value_or("") + events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("BtnBuy");
    game.Wait(1.5);
  }
  void OpenStore() {
    game.Tap("BtnBuy");
    game.Until("UILobbyShop");
    game.Wait(1);
  }
  // Sets how the next payments end, a line for each, such as "paid 3\ncancelled\n": paid after 3 seconds, then
  // cancelled.
  static void NextPayments(const std::string& lines) {
    ReplaceFile(Folders::Persistent() + "/next_payments.txt", lines);
  }
  // Lets the store's active coupon expire in a moment.
  static void EndCoupon() {
    const int active = Model<IPlatModel>()->Section<PlatEvent::UserStoreDataE>()->couponEffectSubPropID;
    Model<IGoodsModel>()->GetExpireProp(int(Define::C_Common::PropId::COUPON), active)->expireTime =
        std::int32_t(System<IServerClock>()->GetServerTime() + 2);
  }
  void Collect() {
    game.Until("UIAward");
    game.Wait(0.5);
    game.Tap("UIAward/BtnCollect");
    game.Gone("UIAward");
    game.Wait(0.5);
    game.Gone("UITreasureState", 10);
    game.Wait(0.5);
    if (!game.Sees("UITreasureFirstGet")) return;  // this page shows the first key of the treasure week
    game.Tap("UITreasureFirstGet/BtnClose");
    game.Gone("UITreasureFirstGet");
  }

  template <class T>
  static Ref<T> System() {
    return GameApp::Interface().GetSystem<T>();
  }
  template <class T>
  static Ref<T> Model() {
    return GameApp::Interface().GetModel<T>();
  }
  static constexpr std::int64_t kBefore = 1'000'000;
};
