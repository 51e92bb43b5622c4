#include "ui/panels/button_request.h"

#include "api/answers.h"
#include "api/connection.h"
#include "panel_fixture.h"
#include "protocol/PlatData/errors.msg.h"
#include "ui/panels/blocking_request.h"

namespace {

constexpr int kOwnCommand = 20010, kOtherCommand = 20011, kRepeatedCommand = 20012;

struct Page : Component {
  Element<Button> spin{*this, "spin"};
  ButtonRequest ask{*this, kOwnCommand, {&spin}}, repeated{*this, kRepeatedCommand};
  BlockingRequest wait{*this};
};

struct OneRequest : PanelFixture {
  Page& page = *Node::Create("Page", UIKit::Root().node)->Add<Page>();
  static void Refuse(int cmdId) {
    GameApp::Interface().SendEvent(RspRspExceptionEvent{.Msg = PlatEvent::Rsp_Exception{.cmd = cmdId, .code = 1}});
  }
};

TEST_F(OneRequest, HoldsItsButtonUntilItIsAnsweredOrLost) {
  bool isLost = false;
  page.ask.lost = [&] { isLost = true; };
  const struct {
    const char* what;
    std::function<void()> happens;
    bool isFree, isLost;
  } cases[] = {{"nothing", [] {}, false, false},
               {"another refusal", [] { Refuse(kOtherCommand); }, false, false},
               {"its refusal", [] { Refuse(kOwnCommand); }, true, true},
               {"a new login", [] { GameApp::Interface().SendEvent<RspGetPlatInfoEvent>(); }, true, true},
               {"the answer", [this] { EXPECT_TRUE(page.ask.End()); }, true, false},
               {"some seconds", [this] { Run(kResponseTimeout - 9.8); }, true, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    isLost = false;
    ASSERT_TRUE(page.ask.Begin());
    EXPECT_FALSE(page.ask.Begin());
    Run(9.9);
    EXPECT_FALSE(page.spin->Interactable());
    c.happens();
    EXPECT_EQ(page.spin->Interactable(), c.isFree);
    EXPECT_EQ(isLost, c.isLost);
    page.ask.End();
  }
  Run(11);
  EXPECT_FALSE(page.ask.End()) << "nothing is awaited any more";
}

TEST_F(OneRequest, WaitsForARepeatedRequestUntilTheReconnect) {
  static constexpr PlatHandler kRows[] = {{kRepeatedCommand, [](std::string_view) {}, kResend}};
  AddPlatHandlers(kRows);
  GameApp& game = GameApp::Interface();
  const std::function<void()> hasNoLine[] = {[&] { game.SendEvent<NetDisConnectEvent>(); },
                                             [&] { game.SendEvent(NetConnectEvent{.ret = false}); }};
  for (const auto& happens : hasNoLine) {
    page.repeated.Begin();
    happens();
    Run(2 * kResponseTimeout);
    game.SendEvent<RspGetPlatInfoEvent>();
    Run(kResponseTimeout - 0.1);
    EXPECT_TRUE(page.repeated);
    Run(0.2);
    EXPECT_FALSE(page.repeated) << "this server doesn't answer it";
  }
}

TEST_F(OneRequest, CoversTheScreenOnlyWhileAReplyMayCome) {
  int lost = 0;
  page.wait.lost = [&] { ++lost; };
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"a refusal", [] { Refuse(kOwnCommand); }},
      {"a new connection", [] { GameApp::Interface().SendEvent(NetConnectEvent{.ret = true}); }},
      {"some seconds", [this] { Run(kResponseTimeout - 4.9); }}};
  for (const auto& [what, happens] : cases) {
    page.wait.Begin();
    Run(5);
    EXPECT_EQ(std::exchange(lost, 0), 0) << what;
    happens();
    EXPECT_EQ(std::exchange(lost, 0), 1) << what;
    happens();
    EXPECT_EQ(lost, 0) << what << " again, when nobody waits";
  }
}

}  // namespace
