#include "api/treasure.h"
#include "api/game_app.h"
#include "api/shop.h"
#include "api/user.h"
#include "back_in_the_lobby.h"
#include "engine/folders.h"
#include "features/shop/store_fixture.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "rules/treasure_keys.h"
#include "ui/panels/layer_manager.h"

namespace {

using namespace TreasureKeys;

TEST(TreasureKeys, TellHowAChestStands) {
  const struct {
    std::vector<int> keys;
    Chest state;
  } cases[] = {{{1, 1, 0, -1, -1, -1, -1}, Chest::HasKeys},
               {{1, 1, 1, 1, 1, 1, -1}, Chest::KeyToCome},
               {{1, 2, 3, 3, -1, -1, -1}, Chest::OpenedAndSold},
               {{2, -1, -1, -1, -1, -1, -1}, Chest::Opened},
               {{1, 1, -1, 1, 1, 1, 1}, Chest::NoKeyLeft}};
  for (const auto& c : cases) EXPECT_EQ(StateOf(c.keys), c.state) << int(c.state);
  EXPECT_EQ(DayAt(kDay * 4 - 1, 0), 3);
  EXPECT_EQ(DayAt(-5, 0), 0);
  EXPECT_EQ(DayAt(kDay * 12, 0), 6);
}

struct Treasure : WholeGame {
  void LogIn(const std::string& events) {
    Player::newcomer.level = 10;
    ReplaceFile(Folders::Persistent() + "/next_events.txt", events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
  }
  void ComeBack() {  // to the lobby, where the chests wait for him
    game.Until("GameEntry_1000");
    game.Wait(2);
    ComeBackToTheLobby();
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

TEST_F(Treasure, OnePressOpensAllChestsAndKeysThatAreLeftAreSold) {
  std::string events = "signed 2 1 0\ntreasure day 6\n";
  for (const int kind : {0, 1})
    for (int day = 0; day < kDays; ++day) events += "key " + std::to_string(kind) + " " + std::to_string(day) + "\n";
  LogIn(events);
  ComeBack();
  game.Until("UITreasureMain", 60);
  game.Wait(2);
  const std::int64_t before = Coins();
  game.Tap("c0/BtnUnLock");
  const auto treasures = GameApp::Interface().GetModel<ITreasureModel>();
  constexpr double kAllKeys = 120;
  game.Until([&] { return !treasures->CheckIsExistOpenBox(); }, kAllKeys);
  game.Until("UITreasureMain");
  game.Until([] { return !LayerManager::FindPanel("UITreasureOpenDay"); });
  std::int64_t sold = 0;
  for (const auto& day : treasures->TreasureInfo()->userStatus->keyDayStatus)
    sold += std::ranges::count(day->keyTypeStatus, int(kSold)) * 20'000;
  EXPECT_GE(Coins(), before + 500'000 + sold);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Treasure, TheKeyThatHeChoosesIsTriedFirst) {
  LogIn("signed 2 1 0\ntreasure day 6\nkey 0 1\nkey 0 4\n");
  ComeBack();
  game.Until("UITreasureMain", 60);
  game.Wait(2);
  game.Tap("c0/BtnUnLock");
  game.Tap("slot4/BtnOpen");
  game.Wait(1);
  const auto info = GameApp::Interface().GetModel<ITreasureModel>()->TreasureInfo();
  EXPECT_NE(info->userStatus->keyDayStatus[4]->keyTypeStatus[0], int(kUntried));
}

TEST_F(Treasure, WhoWantsToLeaveIsAskedAfterTheKeyThatIsTried) {
  std::string events = "signed 2 1 0\ntreasure day 6\n";
  for (int day = 0; day < kDays; ++day) events += "key 0 " + std::to_string(day) + "\n";
  LogIn(events);
  ComeBack();
  game.Until("UITreasureMain", 60);
  game.Wait(2);
  game.Tap("c0/BtnUnLock");
  game.Tap("slot4/BtnOpen");
  game.Wait(0.5);
  game.Tap("UITreasureOpen/BtnClose");
  game.Until([&] { return game.Sees("UITreasureTip") || game.Sees("UITreasureRewardSuc"); });
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// He may press the way out in the very moment in which the guide comes.
TEST_F(Treasure, WhoLeavesTheWeekIsNotHeldByItsGuide) {
  LogIn("signed 2 1 0\ntreasure day 6\nkey 0 0\n");
  ComeBack();
  game.Until("UITreasureMainGuide", 60);
  LayerManager::FindPanel("UITreasureMain")->CloseSelf();
  game.Gone("UITreasureMainGuide");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Treasure, ALogoutEndsTheKeysShow) {
  LogIn("signed 2 1 0\ntreasure day 2\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  GameApp::Interface().SendEvent(RspTreasureOutCorKeyEvent{.keyType = int(EnumTreasureKey::Mission)});
  GameApp::Interface().GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Mission, {});
  game.Until("UITreasureState");
  LogOut();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UITreasureFirstGet"));
}

// On his way to a machine he isn't held up by a lesson.
TEST_F(Treasure, TheFirstKeyOfSigningInIsExplainedWhenHeIsBack) {
  LogIn("age 8\ntreasure day 2\n");
  game.Until("UIAward", 60);
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Gone("UISigned_Normal", 5);
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UITreasureFirstGet"));
  ComeBack();
  game.Until("UITreasureFirstGet");
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Gone("UITreasureFirstGet");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Buyer, ReadsInTheStoreThatAPurchaseBringsAKeyUntilHeHasTodays) {
  constexpr int kPack = 341;
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\ntreasure day 2\n");
  OpenStore();
  EXPECT_TRUE(game.Sees("UITreasureAddShop"));
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  System<IShopSystem>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kPack), "Store", 1, {}, true);
  Collect();
  game.Wait(5);
  OpenStore();
  EXPECT_FALSE(game.Sees("UITreasureAddShop"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
