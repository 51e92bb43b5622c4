#include "api/account.h"
#include "api/game_app.h"
#include "api/test.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/devtools/exception_probes.h"
#include "game_fixture.h"

namespace {

// Turns the developer tools on. The game reads this switch when it starts, so this base class comes first.
struct SwitchedOn {
  SwitchedOn() { ReplaceFile(Folders::Persistent() + "/switches.json", R"({"ShowTestCfg": {"bDKShow": true}})"); }
};
struct DevTools : SwitchedOn, GameFixture {
  void Press(const std::string& name) { game.Tap(name + " Button"); }
  std::string Caption(const std::string& name) { return game.Text(name + " Button"); }
};

TEST_F(DevTools, ButtonsGoThroughTheirStatesAndAnybodyCanBeLoggedIn) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("UITestPanel");
  game.Wait(4);
  game.Tap("btnCtrl");
  Press("变速_0.1");
  EXPECT_FLOAT_EQ(Time::Scale(), 0.1F);
  EXPECT_EQ(Caption("变速_0.1"), "变速_0.1") << "the button shows the current speed";
  for (int i = 0; i < 3; ++i) Press("变速_0.1");
  EXPECT_FLOAT_EQ(Time::Scale(), 1);
  Press("关闭删除");
  EXPECT_EQ(Caption("关闭删除"), "打开删除") << "the button shows what the next press does";

  game.Type("Param2", "3");
  EXPECT_EQ(GameApp::Interface().GetModel<ITestModel>()->ArrInputParams()[2], "3");

  Press("模拟切服登录");
  game.Until("UITestServerLogin");
  game.Type("testIdInputField", "777001");
  game.Tap("UITestServerLogin/BtnLogin");
  game.Until("BtnLater");
  game.Tap("BtnLater");
  game.Until([] { return GameApp::Interface().GetModel<IAccountModel>()->UserID() == 777001; });
}

TEST_F(DevTools, ButtonsOpenPanelsThatAreHardToReach) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("UITestPanel");
  game.Wait(4);
  game.Tap("btnCtrl");
  for (const auto& [button, panel] : {std::pair("rankend", "UIClubRankEnd"), {"模拟广播", "UIBuildDreamOpenBox4"}}) {
    Press(button);
    game.Until(panel);
    Press("销毁所有弹窗");
    game.Gone(panel);
  }
}

// The test causes an error of each kind. Each must be reported, and none may end the game.
TEST_F(DevTools, ErrorsOfAllKindsAreReported) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("UITestPanel");
  const std::pair<int, const char*> kKinds[] = {
      {2, "ArgumentException: ArgumentException,Value cannot be null."},
      {9, "MissingFieldException"},
      {12, "vector::_M_range_check"},
      {16, "DirectoryNotFoundException: DirectoryNotFoundException, Could not find"},
      {27, "InvalidOperationException"},
      {28, "OverflowException"},
      {-1, "OutOfMemoryException: Fatal error, out of memory"},
  };
  for (const auto& [number, kind] : kKinds) {
    TestException::TrigException(number);
    game.Wait(0.1);
    EXPECT_EQ(Reported(kind), 1U) << number;
  }
  TestException::TrigException(5);  // number 5 causes no error
}

}  // namespace
