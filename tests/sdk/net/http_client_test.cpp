#include "sdk/net/http_client.h"

#include "../sdk_fixture.h"
#include "engine/native_layer.h"

namespace {

struct HttpClientTest : SdkWorld {
  static HttpClient::WebCallBack Answer(const std::string& name) {
    return [name](const HttpClient::WebData& data) {
      Tell(name + (data.isSuccess ? " " : " failed ") + data.msg + " " + data.param);
    };
  }
  std::string Address(const std::string& path) const { return "http://" + web.Host() + path; }
};

using Lines = std::vector<std::string>;

}  // namespace

TEST_F(HttpClientTest, SomeRequestsAreLeftToThePhone) {
  NativeLayer::SetAction(410, [](const NativeCall&) {
    Tell("phone");
    return "";
  });
  ConfigManager& config = ConfigManager::Instance();
  const auto sentBy = [&](const std::string& path, bool encrypt) {
    web.SetAnswer(path, WebAnswer{.body = "web"});
    HttpClient::Request({.url = Address(path), .webCallBack = Answer("the"), .isEncrypt = encrypt});
    RunFor(0.1);
    const auto all = TakeLog();
    return all.empty() ? "nothing" : all[0];
  };
  EXPECT_EQ(sentBy("/a", true), "phone");
  EXPECT_EQ(sentBy("/a", false), "the web ");
  for (const char* plain : {"/a.txt", "/a.json", "/activity/a"}) EXPECT_EQ(sentBy(plain, true), "the web ") << plain;
  EXPECT_EQ(sentBy("/activity/v4/a", true), "phone");
  config.IsHttpEncrypt = false;
  EXPECT_EQ(sentBy("/a", true), "the web ");
}

TEST_F(HttpClientTest, ALostAnswerOfThePhoneDoesNotHoldUpTheLogin) {
  NativeLayer::SetAction(410, [](const NativeCall&) { return ""; });
  Login();
  RunFor(29);
  EXPECT_EQ(TakeLog(), Lines{});
  RunFor(2);
  // After 30 seconds, the login succeeds without the phone's reply.
  EXPECT_EQ(TakeLog(), Lines{"login 0"});
}

TEST_F(HttpClientTest, SendsFormsAndReportsInvalidAddresses) {
  web.SetAnswer("/form", WebAnswer{.body = "ok"});
  HttpClient::PostRequest(Address("/form"), {{"a", "1 &"}, {"b", ""}}, Answer("form"));
  HttpClient::PostRequest(Address("/none"), {{"a", "1"}}, Answer("none"));
  HttpClient::Request({.url = "", .webCallBack = Answer("empty")});
  HttpClient::Request({.url = "?a=1", .param = "p", .webCallBack = Answer("query")});
  RunFor(0.1);
  auto all = TakeLog();
  std::ranges::sort(all);
  ASSERT_EQ(all.size(), 3);
  EXPECT_EQ(all[0], R"(form ok {"a":"1 &","b":""})");
  EXPECT_THAT(all[1], testing::StartsWith("none failed "));
  EXPECT_EQ(all[2], "query failed  p");
  EXPECT_EQ(web.Calls("/form")[0].body, "a=1%20%26");
}
