#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "common.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/native_layer.h"
#include "engine/web_server.h"

namespace {

struct Receiver : Component, NativeListener {
  std::string heard;  // all replies so far: "method code data;"
  void OnCallBack(const std::string& answer) override {
    auto json = nlohmann::json::parse(answer);
    heard += json["methodName"].get<std::string>() + " " + json["errorCode"].get<std::string>() + " " +
             json["data"].get<std::string>() + ";";
    if (heard.ends_with("boom;")) throw std::runtime_error("boom");
  }
};

struct NativeTest : testing::Test {
  Engine engine;
  Receiver* sdk = Node::Create("SDK")->Add<Receiver>();
  std::string Action(int code, const std::string& text = {}) {
    return NativeLayer::action("SDK", "OnCallBack", code, text, 3);
  }
  std::string Heard(double seconds = 0.02) {
    engine.RunFor(seconds);
    return std::exchange(sdk->heard, {});
  }
};

TEST_F(NativeTest, TheTableAnswersAtOnceAndLater) {
  NativeLayer::SetAnswers(R"(
# a comment
action 9 /old/ = 0.9.0
action 9 = 1.0.0
action 9 = 2.0.0
login > 1 {"ret": "1"}
pay 0.5> 1 order {text}
action 1156 = started
+ > 2001 {"taskId": "{url}"}
+ 0.1> 2003 {"size": {size}}
)");
  EXPECT_EQ(Action(9), "1.0.0");
  EXPECT_EQ(Action(9, "an old one"), "0.9.0");
  EXPECT_EQ(Action(9), "2.0.0");
  EXPECT_EQ(Action(9), "2.0.0");
  EXPECT_EQ(Action(10), "");

  NativeLayer::pay("SDK", "OnCallBack", "{\"price\":5}", 2);
  NativeLayer::login("SDK", "OnCallBack", 0);
  EXPECT_EQ(sdk->heard, "");  // replies must not arrive during the call itself, but only in a later frame
  EXPECT_EQ(Heard(), "login 1 {\"ret\": \"1\"};");
  EXPECT_EQ(Heard(0.6), "pay 1 order {\"price\":5};");

  EXPECT_EQ(Action(1156, R"({"url": "a \"b\"", "size": 7})"), "started");
  EXPECT_EQ(Heard(0.2), R"(action 2001 {"taskId": "a \"b\""};action 2003 {"size": 7};)");
  EXPECT_EQ(NativeLayer::Calls().back(), (NativeCall{"action", "SDK", 1156, R"({"url": "a \"b\"", "size": 7})"}));
}

TEST_F(NativeTest, DamagedLinesAreReportedAndTheRestHolds) {
  int reported = 0;
  SetLogHook([&](LogLevel level, const std::string&, const std::string&) { reported += level == LogLevel::Error; });
  NativeLayer::SetAnswers("+ > 1 too early\naction = x\naction 9\nlogin > \naction nine = 9\naction 9 = fine\n");
  EXPECT_EQ(reported, 5);
  EXPECT_EQ(Action(9), "fine");
  SetLogHook(nullptr);
}

TEST_F(NativeTest, FailingAndMissingListenersStopNoOther) {
  NativeLayer::Answer("SDK", "action", 1, "boom");
  NativeLayer::Answer("nobody", "action", 2, "");
  NativeLayer::Answer("SDK", "action", 3, "after");
  EXPECT_EQ(Heard(), "action 1 boom;action 3 after;");
}

TEST_F(NativeTest, Action410MakesAWebRequestForTheGame) {
  WebServer server([](const WebCall& call) { return WebAnswer{.body = "hello " + call.Field("name")}; });
  Action(410, R"({"url": ")" + server.Address() + R"(/list", "urlTag": 12345678, "param": {"name": "a b&c"}})");
  Web::Settle();
  EXPECT_EQ(Heard(), "action 2032 {\"data\":\"hello a b&c\",\"state\":1,\"url\":\"" + server.Address() +
                         "/list\",\"urlTag\":12345678};");
}

}  // namespace
