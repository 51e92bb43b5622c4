#include <nlohmann/json.hpp>

#include "core_fixture.h"
#include "engine/web.h"
#include "engine/web_server.h"
#include "startup/base_http_client.h"

namespace {

using Call = BaseHttpClient::Call;

struct BaseHttp : Core {
  WebServer server{
      [](const WebCall& call) { return WebAnswer{.status = call.path == "/missing" ? 404 : 200, .body = "body"}; }};
  const std::string address = server.Address();

  BaseHttp() { BaseHttpClient::initHttpClient(); }

  void Ask(Call call, const std::string& name = "") {
    call.webCallBack = [name](const BaseHttpClient::WebData& data) {
      Tell(name + (data.isSuccess ? "+ " : "- ") + data.msg + (data.statedesc.empty() ? "" : "why ") + data.param);
    };
    BaseHttpClient::Request(std::move(call));
  }
  // Returns all requests that the server has got, sorted: "GET /path?query", "POST /path body".
  Lines Served() const {
    Lines served;
    for (const WebCall& call : server.Calls())
      served.push_back(call.method + " " + call.path + (call.query.empty() ? "" : "?" + call.query) +
                       (call.body.empty() ? "" : " " + call.body));
    std::ranges::sort(served);
    return served;
  }
  void Finish() {
    Web::Settle();
    engine.RunFrame(0.01);
  }
};

TEST_F(BaseHttp, EqualRequestsAreSentOnceAndAllCallersGetTheReply) {
  VexoSDK::Instance();  // starts the SDK's core, which runs functions that are queued for the main thread
  Ask({.url = address + "/a?x=1", .param = "p"}, "first");
  Ask({.url = address + "/a?x=1", .param = "q"}, "second");
  Ask({.url = address + "/a?x=2"}, "other");
  Web::Settle();
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre("first+ body"
                                                       "p",
                                                       "other+ body"));
  engine.RunFrame(0.01);
  EXPECT_EQ(TakeLog(), Lines{"second+ body"
                             "p"});
  EXPECT_EQ(Served(), (Lines{"GET /a?x=1", "GET /a?x=2"}));

  Ask({.url = address + "/a?x=1"});
  Finish();
  EXPECT_EQ(Served().size(), 3u);
}

TEST_F(BaseHttp, PostsWithOtherBodiesAreOtherRequests) {
  Ask({.url = address + "/code", .param = "mobile=1", .type = "POST"});
  Ask({.url = address + "/code", .param = "mobile=2", .type = "POST"});
  Finish();
  EXPECT_EQ(Served(), (Lines{"POST /code mobile=1", "POST /code mobile=2"}));
}

TEST_F(BaseHttp, QueriesAreWrittenForTheWeb) {
  Ask({.url = address + "/a?a=x y&b&c=1=2&d=ü", .isEncode = true});
  Finish();
  EXPECT_EQ(Served(), Lines{"GET /a?a=x+y&b&c=1&d=%C3%BC&"});
}

TEST_F(BaseHttp, FailuresAreReportedOnce) {
  Ask({.url = address + "/missing", .param = "p"});
  Ask({.url = "?a=1", .param = "q"});
  Ask({.url = ""});
  Finish();
  EXPECT_EQ(TakeLog(), (Lines{"- q", "- why p"}));
}

TEST_F(BaseHttp, TheNativeLayerMakesEncryptedRequests) {
  std::vector<nlohmann::ordered_json> asked;
  NativeLayer::SetAction(410, [&](const NativeCall& call) {
    asked.push_back(nlohmann::ordered_json::parse(call.text));
    return "";
  });
  const auto answer = [&](std::size_t which, nlohmann::json more) {
    more["url"] = asked.at(which)["url"];
    more["urlTag"] = asked.at(which)["urlTag"];
    BaseVexoGamePlat::GetInstance().OnEventBack(platActionID::eventEncryptResult, more.dump());
  };
  Ask({.url = "http://x/a?b=2&c=3&d=4=5", .param = "a=1&b=1&e", .isEncrypt = true}, "get");
  Ask({.url = "http://x/a?b=2", .param = "a=1", .type = "POST", .isEncrypt = true}, "post");
  ASSERT_EQ(asked.size(), 2u);
  EXPECT_EQ(asked[0]["url"], "http://x/a");
  EXPECT_EQ(asked[0]["param"].dump(), R"({"a":"1","b":"1","c":"3"})");
  EXPECT_EQ(asked[1]["param"].dump(), R"({"a":"1"})");

  answer(1, {{"state", 0}, {"data", "refused"}});
  answer(0, {{"state", 1}, {"data", "fine"}});
  answer(0, {{"state", 1}, {"data", "again"}});
  BaseVexoGamePlat::GetInstance().OnEventBack(platActionID::eventEncryptResult, "damaged");
  EXPECT_EQ(TakeLog(), (Lines{"post- refused", "get+ fine"}));

  Ask({.url = "http://x/a", .isEncrypt = true}, "lost");
  engine.RunFor(31, 0.5);
  EXPECT_EQ(TakeLog(), Lines{"lost- why "});

  Ask({.url = address + "/activity", .isEncrypt = true});
  Finish();
  EXPECT_EQ(Served(), Lines{"GET /activity"});
  Ask({.url = address + "/v4/activity", .isEncrypt = true});
  EXPECT_EQ(asked.size(), 4u);
}

TEST_F(BaseHttp, AbroadAddressesAreSecure) {
  NativeLayer::SetAnswers("action 1140 = {\"zone\": \"US\"}");
  BaseVexoGamePlat::GetInstance().Init({});
  Ask({.url = "http://x/a", .isEncrypt = true});
  EXPECT_THAT(Asked().back(), testing::HasSubstr("https://x/a"));
}

}  // namespace
