#include "sdk/net/net_work.h"

#include "../sdk_fixture.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/command_ids.h"

struct NetWorkRoads : SdkWorld, testing::WithParamInterface<Road> {
  NetWorkRoads() : SdkWorld(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, NetWorkRoads, testing::Values(Road::Inside, Road::Tcp, Road::WebSocket),
                         testing::PrintToStringParamName());

TEST_P(NetWorkRoads, TheLoginConnects) {
  EXPECT_FALSE(Net().GetCurConnectStatue());
  Login();
  EXPECT_EQ(LoginResult(), "login 0");
  EXPECT_TRUE(Net().GetCurConnectStatue());
  EXPECT_EQ(Heard(), "100 ");
}
