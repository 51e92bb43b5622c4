#include "sdk/net/net_work.h"

#include "../sdk_fixture.h"
#include "gateway/stand_in.h"
#include "protocol/SDK_Game.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "sdk/modules/gfw_game_private.h"

namespace {

// Tests only the connection. The player is logged in on the platform already, and messages have no content.
struct Link : SdkWorld {
  explicit Link(Transport transport = Transport::Inside) : SdkWorld(transport) {
    GameSDK::GamePlat().SetHasLogin(true);
    Net().connectEvent.Add([](bool ret) { Tell(ret ? "connected" : "not connected"); });
    Net().disConnectEventBefore.Add(Teller("about to disconnect"));
    Net().disConnectEvent.Add(Teller("disconnected"));
    NetWork::netMsgEvent.Add([this](std::int32_t cmdId, std::string_view, std::int32_t fromCmdId, std::int64_t) {
      received += std::to_string(cmdId) + (fromCmdId != 0 ? "!" + std::to_string(fromCmdId) : "") + ' ';
    });
  }
  void Send(std::initializer_list<std::int32_t> commands) {
    for (const std::int32_t command : commands) Net().SendMsg(command, "", 0);
  }
  void Connect() {
    Send({100});
    ASSERT_TRUE(Until([this] { return received.ends_with("102 "); }));  // waits for both replies to the login
    TakeLog();
    Messages();
    received.clear();
  }
  std::string Received() { return std::exchange(received, {}); }
  std::string received;
};

struct NetWorkTransports : Link, testing::WithParamInterface<Transport> {
  NetWorkTransports() : Link(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, NetWorkTransports, testing::Values(Transport::Inside, Transport::Tcp, Transport::WebSocket),
                         testing::PrintToStringParamName());

using Lines = std::vector<std::string>;

}  // namespace

TEST_P(NetWorkTransports, OnlyTheLoginConnectsAndTheOthersWaitForIt) {
  Send({501});
  RunFor(0.2);
  EXPECT_EQ(Heard(), "");

  Send({100, 502, 100, 137, 503, 504});
  std::string heard;
  ASSERT_TRUE(Until([&] { return (heard += Heard()).ends_with("504 "); }));
  // While the game is connecting, a second login (message 100) and message 137 are dropped. All other messages must
  // arrive exactly once.
  EXPECT_EQ(heard, "502 100 503 504 ");
  EXPECT_EQ(TakeLog(), Lines{"connected"});
  EXPECT_TRUE(Net().GetCurConnectStatue());
  Send({505});
  ASSERT_TRUE(Until([&] { return (heard += Heard()).ends_with("505 "); }));
}

struct NetWorkTest : Link {};

TEST_F(NetWorkTest, QueuedMessagesGoOutStepByStep) {
  Send({100, 501, 502, 503});
  ASSERT_TRUE(Until([this] { return Net().GetCurConnectStatue(); }));
  Send({504});  // sent at once, while queued messages go out one by one, with pauses
  const double start = Time::RealNow();
  std::string heard;
  ASSERT_TRUE(Until([&] { return (heard += Heard()).ends_with("502 "); }));
  EXPECT_EQ(heard, "501 100 504 502 ");
  EXPECT_NEAR(Time::RealNow() - start, 0.067, 0.017);

  // Closes the connection and opens it again, while a message is still queued.
  Net().Close();
  Send({100, 505});
  RunFor(0.5);
  EXPECT_EQ(Heard(), "503 100 505 ");
}

TEST_F(NetWorkTest, NothingIsSentWithoutAGameOrAPlayer) {
  GameSDK::GamePlat().SetHasLogin(false);
  Send({100, 501});
  RunFor(0.2);
  EXPECT_TRUE(web.Calls("/gateways").empty());
  EXPECT_TRUE(TakeLog().empty());
}

TEST_F(NetWorkTest, AClosedConnectDoesNotComeBack) {
  Send({100});
  Net().Close();
  RunFor(0.5);
  EXPECT_EQ(TakeLog(), (Lines{"about to disconnect", "disconnected"}));
  EXPECT_EQ(Heard(), "");
}

struct NetWorkTcp : Link {
  NetWorkTcp() : Link(Transport::Tcp) {}
};

TEST_F(NetWorkTcp, AFailedConnectDropsQueuedMessagesAndTheNextOneWorks) {
  const int port = server->Listen(Wire::Tcp);
  web.SetGateways({{"127.0.0.1", 1}, {"127.0.0.1", 1}});  // connecting fails, because there is no gateway at port 1
  for (int i = 0; i < 2; ++i) {
    Send({100, 501});
    ASSERT_TRUE(Until([] { return !told.empty(); }));
    EXPECT_EQ(TakeLog(), Lines{"not connected"});
  }
  EXPECT_FALSE(Net().GetCurConnectStatue());
  web.SetGateways({{"127.0.0.1", port}});
  Send({100, 502});
  std::string heard;
  ASSERT_TRUE(Until([&] { return (heard += Heard()).ends_with("100 "); }));
  EXPECT_EQ(heard, "502 100 ");
}

TEST_F(NetWorkTcp, AGivenAddressTakesPrecedenceOverTheList) {
  web.SetGateways({{"127.0.0.1", 1}});
  const std::string tcp = "127.0.0.1:" + std::to_string(server->Listen(Wire::Tcp));
  const std::string webSocket = "ws://127.0.0.1:" + std::to_string(server->Listen(Wire::WebSocket));
  for (const std::string& address : {tcp, webSocket}) {
    UseGatewayAt(address);
    Net().Close();
    Connect();
  }
  for (const char* address : {"127.0.0.1", "host:", ":80", "host:70000", "http://host"})
    EXPECT_THROW(UseGatewayAt(address), std::invalid_argument) << address;
}

TEST_P(NetWorkTransports, ALostConnectionIsAnnouncedAndNotMadeAgain) {
  Play("when 501  send 601  close");
  Connect();
  Send({501});
  ASSERT_TRUE(Until([this] {
    Send({502});  // TCP notices a broken connection only when something is sent
    return told.size() == 2;
  }));
  EXPECT_EQ(TakeLog(), (Lines{"about to disconnect", "disconnected"}));
  EXPECT_FALSE(Net().GetCurConnectStatue());
  Send({502});
  RunFor(1);
  EXPECT_EQ(Heard(), "501 ");
  Connect();
  Send({503});
  ASSERT_TRUE(Until([&] { return !(received += Heard()).empty(); }));
}

TEST_P(NetWorkTransports, APauseHoldsBackAllMessagesExceptAllowedOnes) {
  Play(R"(when 501
    send 601
    send 320/10112
    send 602
    send 320/20001
    error 501 7 "no"
    send 320/14005
    send 603
    send 604)");
  Connect();
  Net().Pause();
  Send({501});
  ASSERT_TRUE(Until([this] { return Net().CheckHasCmdId(604); }));
  EXPECT_EQ(Received(), "");
  for (const std::int32_t command : {603, 320, 320}) Net().RegIngorePauseCmdId(command);
  RunFor(0.1);
  EXPECT_EQ(Received(), "603 320 320 ");
  Net().Resume();
  Frame();
  EXPECT_EQ(Received(), "601 602 320 0!501 604 ");
}

TEST_F(NetWorkTest, TheCommandsThatPassAPauseTakeTurns) {
  Play("when 501  send 320/10112  send 320/10112  send 601");
  Connect();
  Net().Pause();
  Send({501});
  ASSERT_TRUE(Until([this] { return Net().CheckHasCmdId(601); }));
  for (const std::int32_t command : {302, 320}) Net().RegIngorePauseCmdId(command);
  std::string frames;
  for (int i = 0; i < 4; ++i) {
    Frame();
    frames += Received() + '|';
  }
  // Each "|" ends a frame. The two messages 320 must arrive in different frames.
  EXPECT_EQ(frames, "|320 |320 ||");
  Module<GFW_GamePrivate>().SetGamePrivateToId({});
  Net().UnRegIngorePauseCmdId();
  Net().Resume();
  Frame();
  EXPECT_EQ(Received(), "601 ");
}

TEST_F(NetWorkTest, AHandlerCanStopTheMessagesThatFollow) {
  Play("when 501  send 601  send 602  send 603");
  Connect();
  NetWork::netMsgEvent.Add([this](std::int32_t cmdId, std::string_view, std::int32_t, std::int64_t) {
    if (cmdId == 601) Net().Pause();
    if (cmdId == 602) Net().Close();
  });
  Send({501});
  RunFor(0.2);
  EXPECT_EQ(Received(), "601 ");
  Net().Resume();
  RunFor(0.2);
  EXPECT_EQ(Received(), "602 ");
  Connect();  // connecting again ends the pause
  Frame();
  EXPECT_EQ(Received(), "");
}

TEST_F(NetWorkTest, EachAreaHasItsOwnConnection) {
  Play("when 501 send 601");
  Connect();
  NetWork& first = Net();
  AreaManager::Instance().SetArea("other");
  NetWork& second = Net();
  ASSERT_NE(&first, &second);
  EXPECT_FALSE(second.GetCurConnectStatue());
  first.SendMsg(501, "", 0);
  RunFor(0.1);
  EXPECT_EQ(Heard(), "501 ");
  EXPECT_EQ(Received(), "");  // this reply is for the first area, which isn't the current one, so it isn't delivered
  second.SendMsg(100, "", 0);
  RunFor(0.2);
  EXPECT_EQ(Received(), "100 102 ");

  AreaManager::Instance().SetArea("0");  // returns to the first area, whose connection is still open
  EXPECT_EQ(&Net(), &first);
  EXPECT_FALSE(second.GetCurConnectStatue());
  Send({501});
  RunFor(0.1);
  EXPECT_EQ(Received(), "601 ");
}
