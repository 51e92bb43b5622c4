#include "sdk/net/heart_beat.h"

#include "gateway/embedded_gateway.h"
#include "link_fixture.h"

namespace {

struct Silence : GatewayPart {
  bool Received(GatewayClient&, const GatewayMessage&) override { return true; }
};

}  // namespace

class HeartBeatTest : public LinkFixture {
 protected:
  HeartBeatTest() {
    heard = &gateway->Add<RequestLog>();
    link.Connect("inside", 0);
    engine.RunFor(0.1, 0.1);
    EXPECT_EQ(link.events, "connected ");
  }
  std::size_t Beats() const { return heard->Count({105}); }

  EmbeddedGateway gateway;
  RequestLog* heard;
  TestLink link;
};

TEST_F(HeartBeatTest, ASilentGatewayIsAskedThreeTimesAndThenGivenUp) {
  gateway->Add<Silence>();
  heard = &gateway->Add<RequestLog>();
  // Changes the game's ID; this connection has stored the old ID, and must still use it.
  linkHost.gameId = [] { return 2; };
  std::string story;
  for (int second = 1; second <= 40; ++second) {
    const std::size_t before = Beats();
    engine.RunFor(1, 0.1);
    if (Beats() > before) story += std::to_string(second) + ' ';
    if (!link.events.ends_with("connected ")) {
      story += "lost " + std::to_string(second);
      break;
    }
  }
  EXPECT_EQ(story, "6 11 16 lost 21");
  ASSERT_EQ(Beats(), 3u);
  EXPECT_EQ(heard->messages[0].body, std::string("\x08\0", 2));
  engine.RunFor(20, 0.1);
  EXPECT_EQ(Beats(), 3u);
  EXPECT_EQ(link.events, "connected lost ");
}

TEST_F(HeartBeatTest, AnyMessageKeepsTheLinkAlive) {
  for (int i = 0; i < 10; ++i) {
    engine.RunFor(4, 0.1);
    gateway->Clients()[0]->Send({126}, "");
  }
  EXPECT_EQ(Beats(), 0u);
  // The gateway only replies to heartbeats now, which must be enough to keep the connection open.
  engine.RunFor(60, 0.1);
  EXPECT_GE(Beats(), 10u);
  EXPECT_EQ(link.events, "connected ");

  Time::SetScale(0);
  const std::size_t before = Beats();
  engine.RunFor(60, 0.1);
  EXPECT_EQ(Beats(), before);
}
