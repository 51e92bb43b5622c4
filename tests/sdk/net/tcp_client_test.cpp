#include "sdk/net/tcp_client.h"

#include <arpa/inet.h>
#include <sys/resource.h>
#include <unistd.h>

#include <ctime>

#include "../../sanitized.h"
#include "gateway/embedded_gateway.h"
#include "gateway/server.h"
#include "link_fixture.h"
#include "protocol/SDK_EmptyBody.msg.h"
#include "sdk/net/sockets.h"

using namespace std::string_literals;

// A gateway without free file handles can't accept clients. It must not try again and again, which would keep the
// processor busy.
TEST(NetListenerTest, WaitsQuietlyForAFreeHandle) {
  if (kNeedsHandles) GTEST_SKIP() << "the sanitizers need some";
  GatewayServer server;
  const int port = server.Listen(Wire::Tcp, 0);
  const sockaddr_in at{
      .sin_family = AF_INET, .sin_port = htons(std::uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  rlimit before{};
  getrlimit(RLIMIT_NOFILE, &before);
  const rlimit none{0, before.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  const std::clock_t began = std::clock();
  EXPECT_EQ(::connect(socket, reinterpret_cast<const sockaddr*>(&at), sizeof at), 0);
  std::this_thread::sleep_for(std::chrono::seconds(1));
  const double busy = double(std::clock() - began) / CLOCKS_PER_SEC;
  setrlimit(RLIMIT_NOFILE, &before);
  EXPECT_LT(busy, 0.1);
  const auto clients = [&] {
    std::size_t count = 0;
    server.Do([&](Gateway& gateway) { count = gateway.Clients().size(); });
    return count;
  };
  for (int i = 0; i < 1000 && clients() == 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_EQ(clients(), 1u);
  ::close(socket);
}

// ---- Tests that run with each kind of connection ----

enum class Transport { Tcp, WebSocket, Inside };

class LinkTest : public LinkFixture, public testing::WithParamInterface<Transport> {
 protected:
  LinkTest() {
    if (GetParam() == Transport::Inside) {
      inside.emplace();
    } else {
      socketType = GetParam() == Transport::Tcp ? 1 : 2;
      port = server.emplace().Listen(GetParam() == Transport::Tcp ? Wire::Tcp : Wire::WebSocket);
    }
    OnGateway([this](Gateway& gateway) { heard = &gateway.Add<RequestLog>(); });
  }
  void OnGateway(const std::function<void(Gateway&)>& call) { inside ? call(**inside) : server->Do(call); }
  std::size_t Count(MessageId id) {
    std::size_t count = 0;
    OnGateway([&](Gateway&) { count = heard->Count(id); });
    return count;
  }
  void Connect() {
    link.Connect("127.0.0.1", port);
    ASSERT_TRUE(Until([this] { return !link.events.empty(); }));
    ASSERT_EQ(link.events, "connected ");
    ASSERT_TRUE(Until([this] {
      bool there = false;
      OnGateway([&](Gateway& gateway) { there = !gateway.Clients().empty(); });
      return there;
    }));
  }

  std::optional<EmbeddedGateway> inside;
  std::optional<GatewayServer> server;
  int port = 0;
  RequestLog* heard = nullptr;
  TestLink link;
};

INSTANTIATE_TEST_SUITE_P(Over, LinkTest, testing::Values(Transport::Tcp, Transport::WebSocket, Transport::Inside),
                         [](const auto& info) {
                           return std::string(info.param == Transport::Tcp         ? "Tcp"
                                              : info.param == Transport::WebSocket ? "WebSocket"
                                                                                   : "Inside");
                         });

TEST_P(LinkTest, CarriesMessagesBothWaysInOrder) {
  Connect();
  constexpr int kMessages = 5000;
  int answered = 0;
  for (int i = 0; i < kMessages; ++i) {
    ASSERT_EQ(link.SendMsg(200, 0, kOptionPlain, std::string(std::size_t(i % 50), char(i)), 0), 16 + i % 50);
    if (i % 100 == 0) engine.RunFrame(0.001);
  }
  ASSERT_TRUE(Until([this] { return Count({200}) == kMessages; }));
  OnGateway([this](Gateway& gateway) {
    for (const GatewayMessage& message : heard->messages) gateway.Clients()[0]->Send({201}, message.body);
    gateway.Clients()[0]->SendError(200, 17, "no");
  });
  ASSERT_TRUE(Until([&] {
    while (const auto message = link.DequeueMessage()) {
      if (answered == kMessages) return message->msgHead.mType == MSG_TYPE_ERROR;
      if (message->msgBody != std::string(std::size_t(answered % 50), char(answered))) return false;
      ++answered;
    }
    return false;
  })) << answered;
}

TEST_P(LinkTest, AClosedLinkStillSendsQueuedMessagesAndReportsNothing) {
  Connect();
  const std::string big(50'000, 'b');
  for (int i = 0; i < 15; ++i) link.SendMsg(207, 0, kOptionPlain, big, 0);
  link.Close(true);
  EXPECT_EQ(link.SendMsg(207, 0, kOptionPlain, big, 0), -1);
  EXPECT_TRUE(Until([this] { return Count({207}) == 15; }));
  EXPECT_TRUE(Until([this] {
    bool left = false;
    OnGateway([&](Gateway& gateway) { left = gateway.Clients().empty(); });
    return left;
  }));
  EXPECT_EQ(link.events, "connected ");
}

TEST_P(LinkTest, AMalformedMessageEndsTheLinkAndNothingBeforeItIsLost) {
  Connect();
  OnGateway([](Gateway& gateway) {
    gateway.Clients()[0]->Send({126}, "a");
    gateway.Clients()[0]->SendBytes("\0\0\0\x08"s + std::string(12, '\0'));
    gateway.Clients()[0]->Send({126}, "b");
  });
  ASSERT_TRUE(Until([this] { return link.events == "connected lost "; }));
  EXPECT_FALSE(link.IsConnected());

  // A message that arrived before the connection broke can still be read after the game has connected again.
  link.events.clear();
  Connect();
  ASSERT_EQ(link.GetQueueMsgLen(), 1);
  EXPECT_EQ(link.DequeueMessage()->msgBody, "a");
}

TEST_P(LinkTest, NoticesThatTheGatewayIsGone) {
  Connect();
  OnGateway([](Gateway& gateway) {
    gateway.Clients()[0]->Send({126}, "last words");
    gateway.Clients()[0]->Close();
  });
  if (GetParam() == Transport::Tcp) {
    // With TCP, the game notices a broken connection only when it sends something.
    ASSERT_TRUE(Until([this] { return link.GetQueueMsgLen() == 1; }));
    EXPECT_EQ(link.events, "connected ");
    EXPECT_TRUE(Until([this] {
      link.SendMsg(105, 0, kOptionPlain, "", 0);
      return link.events == "connected lost ";
    }));
  }
  EXPECT_TRUE(Until([this] { return link.events == "connected lost "; }));
  EXPECT_EQ(link.GetQueueMsgLen(), 1);
}

// Closes the connection while both sides send messages, each time at another moment.
TEST_P(LinkTest, MayBeClosedReconnectedAndDroppedAtAnyMoment) {
  struct Talkative : GatewayPart {
    void Connected(GatewayClient& client) override { Received(client, {}); }
    bool Received(GatewayClient& client, const GatewayMessage&) override {
      for (int i = 0; i < 100; ++i) client.Send({126}, "some words");
      return true;
    }
  };
  OnGateway([](Gateway& gateway) { gateway.Add<Talkative>(); });
  std::mt19937 random(3);
  for (int round = 0; round < 150; ++round) {
    TestLink other;
    for (int step = int(random() % 12); step > 0; --step) {
      if (random() % 4 == 0) other.Connect("127.0.0.1", port);
      if (random() % 4 == 0) other.SendMsg(200, 0, kOptionPlain, "hello", 0);
      if (random() % 8 == 0) other.Close(random() % 2 == 0);
      if (random() % 2 == 0) std::this_thread::sleep_for(std::chrono::microseconds(random() % 300));
      engine.RunFrame(0.001);
      while (const auto message = other.DequeueMessage()) ASSERT_EQ(message->msgBody, "some words");
    }
  }
  Connect();
}

// ---- Connections to which the other side never replies ----

class LinkAloneTest : public LinkFixture {
 protected:
  TestLink link;
};

TEST_F(LinkAloneTest, ReportsAFailedConnect) {
  for (int type : {1, 2}) {
    socketType = type;
    link.events.clear();
    link.Connect("", 1);
    EXPECT_EQ(link.events, "failed ");
    link.Connect("127.0.0.1", 1);
    ASSERT_TRUE(Until([this] { return link.events.size() > 7; }));
    engine.RunFor(0.1);
    EXPECT_EQ(link.events, "failed failed ");
  }
}

TEST_F(LinkAloneTest, DoesNotWaitForeverForAGatewayThatSaysNothing) {
  NetThread thread;
  NetListener silent(thread, Wire::Tcp, 0, [](std::shared_ptr<NetStream>) { return StreamEvents(); });
  NetStream::connectTime = 0.1;
  socketType = 2;
  link.Connect("127.0.0.1", silent.Port());
  EXPECT_TRUE(Until([this] { return link.events == "failed "; }));
}

TEST_F(LinkAloneTest, AGatewayThatStopsReadingCostsMessagesButNoTimeAndNoMemory) {
  // This gateway accepts the connection, but never reads from it. So messages can only be sent until the system's
  // buffers are full.
  NetThread thread;
  NetListener deaf(thread, Wire::Tcp, 0, [](std::shared_ptr<NetStream>) {
    return StreamEvents{.opened = [] { std::this_thread::sleep_for(std::chrono::seconds(1)); }};
  });
  link.Connect("127.0.0.1", deaf.Port());
  ASSERT_TRUE(Until([this] { return !link.events.empty(); }));
  const std::string big(60'000, 'b');
  int sent = 0;
  while (sent < 1000 && link.SendMsg(200, 0, kOptionPlain, big, 0) > 0) ++sent;
  EXPECT_LT(sent, 1000);
  EXPECT_EQ(link.events, "connected ");
}

// ---- The queue of received messages ----

class LinkQueueTest : public LinkFixture {
 protected:
  LinkQueueTest() {
    link.Connect("inside", 0);
    engine.RunFor(0.1);
  }
  void Receive(std::initializer_list<std::pair<int, std::string>> messages) {
    for (const auto& [command, body] : messages) {
      NetMsg message;
      message.msgHead = {.mLen = std::int32_t(body.size()) + 16, .mType = 2, .mCmd = command};
      message.msgBody = body;
      gateway->Clients()[0]->SendBytes(message.ObjectToBytes());
    }
    engine.RunFor(0.1);
  }
  std::string Left() {
    std::string left;
    for (const NetMsg& message : link.GetQueueGameMsg())
      left += std::to_string(message.msgHead.mCmd) + message.msgBody + ' ';
    return left;
  }
  EmbeddedGateway gateway;
  TestLink link;
};

TEST_F(LinkQueueTest, GivesOutMessagesByCommandAndByPermission) {
  linkHost.checkGamePrivateTopId = [](std::int32_t, std::string_view body) { return body == "pass"; };
  linkHost.checkGameTopId = [](std::int32_t, std::string_view body) { return body == "table"; };
  Receive({{0, "zero"}, {320, "wait"}, {302, "wait"}, {126, "a"}, {320, "pass"}, {302, "table"}, {126, "b"}});
  EXPECT_EQ(link.getRecvPackByCmdIdDelayRemove(320)->msgBody, "pass");
  EXPECT_FALSE(link.getRecvPackByCmdIdDelayRemove(320));
  EXPECT_EQ(link.getRecvPackByCmdIdDelayRemoveGameTable(302)->msgBody, "table");
  EXPECT_EQ(link.getRecvPackByCmdId(126)->msgBody, "a");
  EXPECT_FALSE(link.getRecvPackByCmdId(0));
  EXPECT_TRUE(link.CheckHasCmdId(126));
  EXPECT_FALSE(link.CheckHasCmdId(127));
  EXPECT_EQ(Left(), "0zero 320wait 302wait 126b ");
}

TEST_F(LinkQueueTest, RemovesAllMessagesExceptItsOwnAndTheRequestedOnes) {
  linkHost.checkGamePrivateTopId = [](std::int32_t, std::string_view body) { return body == "pass"; };
  Receive({{0, ""},
           {320, "pass"},
           {320, ""},
           {100, ""},
           {105, ""},
           {137, ""},
           {126, ""},
           {302, ""},
           {-99998, ""},
           {-99999, ""}});
  link.SetCustomIgnoreCmd({302, 0});
  link.ClearAndIgnore(320);
  EXPECT_EQ(Left(), "320pass 100 105 137 302 -99998 -99999 ");
  link.ClearCloseCode();
  EXPECT_EQ(Left(), "320pass 100 105 137 302 -99998 ");
  link.Clear();
  EXPECT_EQ(Left(), "");
}
