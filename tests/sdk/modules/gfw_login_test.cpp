#include "sdk/modules/gfw_login.h"

#include "../sdk_fixture.h"
#include "base/debuger.h"
#include "engine/native_layer.h"
#include "engine/time.h"
#include "protocol/SDK_Login.msg.h"

namespace {

constexpr const char* kWelcome = R"(login > 1 {"ret": 1, "userId": "123456", "key": "CERT"})";

struct LoginTest : SdkWorld {
  using SdkWorld::SdkWorld;
  // Sets what the phone's native layer replies to a login.
  void Phone(const std::string& answers) {
    NativeLayer::SetAnswers("action 59 = gameId=7&channel=stand-in\naction 11 = stand-in\n" + answers);
  }
  int PlatformLogins() const { return int(std::ranges::count(NativeLayer::Calls(), "login", &NativeCall::call)); }
  std::string LogIn() {
    Login();
    return LoginResult();
  }
  GFW_Login& login = Module<GFW_Login>();
};

struct LoginTransports : LoginTest, testing::WithParamInterface<Transport> {
  LoginTransports() : LoginTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, LoginTransports, testing::Values(Transport::Inside, Transport::Tcp, Transport::WebSocket),
                         testing::PrintToStringParamName());

}  // namespace

TEST_P(LoginTransports, SendsThePlayersData) {
  Phone(R"(action 10 = deviceId=phone
    login > 1 {"ret": 1, "userId": "123456", "time": 4294967297, "nickName": "Me", "icon": 3, "iconUrl": "http://me", )"
        R"("gender": "F", "key": "CERT", "network": "4g", "platType": 2, "gamePassthrough": {"a": [1]}})");
  login.Login({}, {.countryAreaCode = "us", .isGameIntExtra = true});
  ASSERT_TRUE(Until([this] { return login.HasLogin(); }));

  const auto messages = Messages();
  ASSERT_EQ(messages.size(), 1);
  const auto request = msg::Parse<vexosdk::Req_Login>(messages[0].body);
  ASSERT_TRUE(request);
  EXPECT_EQ(msg::ToText(*request),
            R"({ "userID": "123456", "expireTime": 1, "certStr": "CERT", "isNewUser": false, "nickName": "Me", )"
            R"("picUrl": "3", "pf": "1", "sex": 0, "gameID": 7, "deviceId": "phone", "channel": "stand-in", )"
            R"("ver": "100", "lang": "", "network": "4g", "cer": 0, "procver": 120000, "picUrl2": "http://me", )"
            R"("deviceToken": "", "thirdIntExtra": 0, "openID": "", "platType": 2, "merchantName": "", "appID": "1", )"
            R"("gameIntExtra": 1, "countryAreaCode": "us", "gamePassthrough": "{\"a\":[1]}" })");
}

TEST_F(LoginTest, EndsOnceWhateverHappens) {
  struct Case {
    const char *phone, *gateway, *end;
  };
  const Case cases[] = {
      {kWelcome, R"(when 100 send 100 vexosdk.Ans_Login { ret: 5 retMsg: "full" time: 1 })", "no login 5 full"},
      {kWelcome, "when 100 close", "no login -9999 connect disConnect"},
      {R"(login > 0 {"ret": 6})", "", R"(no login 6 {"ret": 6})"},
      {"login > 0 cancelled", "", "no login -1 cancelled"},
      {kWelcome, R"(when 100 send 100 vexosdk.Ans_Login { ret: 0 retMsg: "hi" time: 1 })", "login 0 hi"},
  };
  for (const Case& at : cases) {
    Phone(at.phone);
    Play(at.gateway);
    GameSDK::GamePlat().SetHasLogin(false);
    EXPECT_EQ(LogIn(), at.end);
    RunFor(0.2);
    EXPECT_TRUE(TakeLog().empty());
  }
  Messages();
  EXPECT_EQ(LogIn(), "login 0");  // the player is logged in already, so this must succeed at once
  EXPECT_EQ(Heard(), "");
}

TEST_F(LoginTest, OnlyTheLatestCallerIsAnswered) {
  Login();
  login.Login([](bool, const UserInfo& user, bool, const std::string&, std::int32_t) {
    Tell("second " + std::to_string(user.userId));
  });
  RunFor(0.5);
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"second 123456"});
}

TEST_F(LoginTest, ComesBackAfterALostConnectionWithoutThePlatform) {
  EXPECT_EQ(LogIn(), "login 0");
  Net().Close();
  RunFor(0.1);
  EXPECT_FALSE(login.HasLogin());
  EXPECT_EQ(LogIn(), "login 0");
  Net().Close();
  EXPECT_EQ(LogIn(), "login 0");  // the game must be able to log in again directly after it has closed the connection
  EXPECT_EQ(PlatformLogins(), 1);
  EXPECT_EQ(Heard(), "100 100 100 ");
  EXPECT_TRUE(login.HasLogin());

  Play("when 501 send 234");  // message 234: the platform logs the player out
  Net().SendMsg(501, "", 0);
  RunFor(0.1);
  EXPECT_FALSE(login.HasLogin());
  EXPECT_EQ(LogIn(), "login 0");
  EXPECT_EQ(PlatformLogins(), 2);
}

TEST_F(LoginTest, AnExpiredCertificateIsRenewedOnce) {
  const std::string expired = "error 100 -101003 \"\"", welcome = "send 100 vexosdk.Ans_Login { ret: 0 }";
  Play("when 100 " + expired + " next time " + welcome + " next time " + expired + " next time " + expired);
  EXPECT_EQ(LogIn(), "login 0");
  EXPECT_EQ(PlatformLogins(), 2);
  login.SetHasLogin(false);
  EXPECT_EQ(LogIn(), "no login -101003 login code time out");
  EXPECT_EQ(PlatformLogins(), 3);
}

TEST_F(LoginTest, KeepsTheServersClock) {
  const std::int64_t start = Time::WallMillis() / 1000;
  EXPECT_NEAR(double(login.GetServerTime() - start), 0, 1);
  Play("when 100 send 100 vexosdk.Ans_Login { ret: 0 time: 1000 }");
  LogIn();
  RunFor(20);
  EXPECT_NEAR(double(login.GetServerTime()), 1020, 1);
  EXPECT_NEAR(double(login.GetSetServerTime(start)), 1000, 2);
  EXPECT_EQ(sdkParts.serverTime(), login.GetServerTime());
}

TEST_F(LoginTest, InvalidDeviceIdsAreReplaced) {
  for (const auto& [phone, info, expected] : {std::tuple{"", "", "123456"},
                                              {"deviceId=1", "", "123456"},
                                              {"deviceId=123456", "", "123456"},
                                              {"", R"(, "deviceId": "other")", "other"},
                                              {"deviceId=phone", R"(, "deviceId": "other")", "phone"}}) {
    Phone(std::string("action 10 = ") + phone + "\nlogin > 1 {\"ret\": 1, \"userId\": \"123456\"" + info + "}");
    GameSDK::GamePlat().SetHasLogin(false);
    login.SetHasLogin(false);
    LogIn();
    EXPECT_EQ(msg::Parse<vexosdk::Req_Login>(Messages().back().body)->deviceId, expected);
  }
}

TEST_F(LoginTest, APhoneNumberLogsInByItsCode) {
  const auto tell = [](bool ret, const std::string& text) { Tell(ret ? "code " + text : "no code"); };
  login.getLoginCode("111", tell);
  login.getLoginCode("222", tell);
  RunFor(0.2);
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"code 1234", "code 1234"}));
  const auto calls = web.Calls("/v3/wap/user/getCode");
  ASSERT_EQ(calls.size(), 2);
  EXPECT_NE(calls[0].Field("mobile"), calls[1].Field("mobile"));
  web.SetAnswer("/v3/wap/user/getCode", {.status = 500});
  login.getLoginCode("111", tell);
  RunFor(0.2);
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"no code"});

  login.onLoginToPhone("111", "1234");
  RunFor(0.5);
  EXPECT_TRUE(login.HasLogin());
  EXPECT_EQ(GameSDK::GamePlat().UserID(), 123457);
}

TEST_F(LoginTest, SecretsStayOutOfTheLog) {
  Phone(R"(action 59 = gameId=7&token=SECRET
    login > 1 {"ret": 1, "userId": "123456", "key": "SECRET", "password": "SECRET", "token": "SECRET", )"
        R"("gamePassthrough": {"userKey": "SECRET"}})");
  web.SetAnswer("/weblogin", WebAnswer{.body = R"({"ret": 1, "data": {"sessionKey": "SECRET"}})"});
  web.SetAnswer("/switches", WebAnswer{.body = R"({"ret": 0, "sdkToken": "SECRET"})"});
  GameSDK::GamePlat().SetBaseUrl();
  Debuger::SetLogType(Debuger::LogType::all);
  std::string log;
  std::mutex lock;
  SetLogHook([&](LogLevel, const std::string& text, const std::string&) {
    std::lock_guard guard(lock);
    log += text + "\n";
  });
  for (const bool encrypted : {true, false}) {
    ConfigManager::Instance().IsHttpEncrypt = encrypted;
    Net().Close();
    GameSDK::GamePlat().SetHasLogin(false);
    RunFor(0.1);
    EXPECT_EQ(LogIn(), "login 0");
    login.onLoginToPhone("111", "SECRET");
    login.onLoginSShToPhone("111", "SECRET", "1", "2", "me");
    login.onLoginToPCAccount("me", "SECRET");
    RunFor(0.5);
  }
  SetLogHook({});
  EXPECT_THAT(log, testing::HasSubstr("用户登录信息"));
  std::istringstream lines(log);
  for (std::string line; std::getline(lines, line);) EXPECT_EQ(line.find("SECRET"), line.npos) << line;
}
