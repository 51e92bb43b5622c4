#include "sdk/net/conn_server.h"

#include <nlohmann/json.hpp>

#include "../sdk_fixture.h"

using nlohmann::ordered_json;

namespace {

struct ConnServerTest : SdkWorld {
  std::string Next() {
    std::string address;
    servers->GetIP([&](const ServerShard& server) {
      address = server.serverip.empty() ? "none" : server.serverip + ":" + std::to_string(server.serverport);
    });
    Until([&] { return !address.empty(); });
    return address;
  }
  std::size_t Asked() const { return web.Calls("/gateways").size(); }
  std::optional<ConnServer> servers{std::in_place};
};

}  // namespace

TEST_F(ConnServerTest, GivesEachGatewayOnceAndThenAsksAgain) {
  web.SetGateways({{"a", 1}, {"b", 2}, {"c", 3}});
  EXPECT_EQ((std::set{Next(), Next(), Next()}), (std::set<std::string>{"a:1", "b:2", "c:3"}));
  EXPECT_EQ(Asked(), 1);
  web.SetGateways({{"d", 4}});
  EXPECT_EQ(Next(), "d:4");
  EXPECT_EQ(Next(), "d:4");  // a list with a single gateway is used again and again
  EXPECT_EQ(Asked(), 2);
}

TEST_F(ConnServerTest, TellsTheServiceWhatItExpects) {
  ConfigManager::Instance().SocketType = 2;
  Next();
  // An encrypted request has its parameters in the body. Below, without encryption, they are in the address.
  EXPECT_EQ(web.Calls("/gateways").back().body,
            "channel=stand-in&connversion=2&gameId=7&socketType=2&svrType=1&zone=CN");
  ConfigManager::Instance().IsHttpEncrypt = false;
  servers.emplace();
  Next();
  EXPECT_EQ(
      web.Calls("/gateways").back().query,
      "gameId=7&channel=stand-in&zone=CN%3FgameId&channel=stand-in&zone=CN&connversion=2&svrType=1&socketType=2&");
}

TEST_F(ConnServerTest, DropsItsRequestWhenItEnds) {
  servers->GetIP([](const ServerShard&) { Tell("answer"); });
  servers.reset();
  RunFor(0.2);
  EXPECT_EQ(Asked(), 1);
  EXPECT_TRUE(TakeLog().empty());
}

TEST_F(ConnServerTest, FallsBackOnTheConfigurationForAPlayer) {
  const WebAnswer useless[] = {{.status = 404},
                               {.body = "no JSON"},
                               {.body = "[]"},
                               {.body = R"({"ret": 0, "gwayList": [{"ip": "a", "port": 1}]})"},
                               {.body = R"({"ret": 1})"},
                               {.body = R"({"ret": 1, "gwayList": [{"port": 1}, {"ip": ""}, 5]})"}};
  for (const std::int64_t userId : {0, 5}) {
    GameSDK::GamePlat().PlatUserInfo().userId = userId;
    for (const WebAnswer& answer : useless) {
      web.SetAnswer("/gateways", answer);
      servers.emplace();
      EXPECT_EQ(Next(), userId == 0 ? "none" : "127.0.0.1:9001") << answer.body;
    }
  }
}

TEST_F(ConnServerTest, ADebugAddressTakesPrecedence) {
  ConfigManager& config = ConfigManager::Instance();
  config.IsDebug = true;
  config.SetDebugIP("first", 1);
  config.SetDebugIP("last", 2);
  EXPECT_EQ(Next(), "last:2");
  EXPECT_EQ(Next(), "last:2");
  config.ClearDebugIP(7);
  EXPECT_EQ(Next(), "127.0.0.1:9001");
}
