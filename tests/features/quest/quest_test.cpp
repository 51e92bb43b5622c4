#include "api/quest.h"
#include "api/game_app.h"
#include "api/user.h"
#include "game_fixture.h"
#include "protocol/PlatData.msg.h"

namespace {

struct IslandJourney : WholeGame {
  void LogIn(const std::string& events) {
    Players::newcomer.level = 20;
    ReplaceFile(Folders::Persistent() + "/next_events.txt", "signed 2 1 0\n" + events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("Quest", 60);
    game.Wait(3);
  }
  void OpenIsland() {
    game.Tap("Quest/BtnItem");
    game.Until("UIQuestIsland", 30);
    game.Wait(2);
  }
  void EnterCity(const std::string& city) {
    game.Tap(city + "/btn");
    game.Until("UIQuestMissionDialog", 60);
    game.Wait(1);
    game.Tap("UIQuestMissionDialog/Button");
    game.Gone("UIQuestMissionDialog");
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

TEST_F(IslandJourney, TheFirstStarsOfACityOpenItsChestAndTheNextCity) {
  LogIn("cities near 1\n");
  OpenIsland();
  EXPECT_TRUE(game.Sees("City1/Lock"));
  EnterCity("City0");
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  const std::int64_t before = Coins();
  game.Tap("BackBtn");
  game.Until("UIAward", 40);
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Gone("UIAward");
  game.Gone("City1/Lock");
  EXPECT_EQ(Coins(), before + 200'000);
  game.Wait(1);
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  game.Tap("UIQuestChapter/CloseBtn");
  game.Gone("UIQuestChapter");
  EXPECT_FALSE(GameApp::Interface().GetModel<IQuestModel>()->IsInQuest());
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
