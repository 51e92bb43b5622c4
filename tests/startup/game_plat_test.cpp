#include <nlohmann/json.hpp>

#include "core_fixture.h"
#include "engine/preferences.h"
#include "startup/base_game_sdk.h"
#include "startup/report.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/domain_manager.h"

namespace {

constexpr const char* kProduct = R"({"gameId": "7", "gameVersion": "100", "appId": 3, "gameName": "slots",
                                     "domain": "own.example", "channel": "own", "appKey": "S3CRET", "pwd": "S3CRET"})";

struct GamePlat : Core {
  void Listen() {
    Plat().gamePlatEvent.Add([](const std::string& method, std::int32_t code, const std::string& data) {
      Tell(method + " " + std::to_string(code) + " " + data);
    });
  }
};

TEST_F(GamePlat, BothBridgesTellTheNativeLayerOfTheGameAndAskIt) {
  NativeLayer::SetAnswers(R"(
action 9 = 1.2
action 10 = deviceId=phone
action 11 = shop
action 59 = token=t&userId=42&x=1
action 102 = 3.4
action 142 = [{"domain": ""}, {"domain": "a.example"}, {"domain": "b.example"}]
action 1140 = {"zone": "US"}
)");
  NativeLayer::ForgetCalls();
  Start(kProduct);
  const BaseVexoGamePlat& base = BaseVexoGamePlat::GetInstance();
  EXPECT_EQ(base.Channel, "shop");
  EXPECT_EQ(base.Domain, "a.example");
  EXPECT_TRUE(base.IsOverseas());

  BaseGamePlat& plat = Plat();
  EXPECT_EQ(plat.GameId(), 7);
  EXPECT_EQ(plat.Channel(), "shop");
  EXPECT_EQ(plat.Domain(), "a.example");
  EXPECT_EQ(plat.PlatName(), "android");
  EXPECT_EQ(plat.deviceId(), "phone");
  EXPECT_EQ(plat.LocalUserId(), "42");
  EXPECT_TRUE(plat.IsOverseas());
  EXPECT_EQ(App::cfg().sdkVersion, "3.4");
  EXPECT_EQ(plat.RealBaseUrl(), "token=t&userId=42&x=1");
  EXPECT_EQ(plat.DoAction(platActionID::actionGet_WebCommomUrlStr),
            "userId=0&gameId=7&chargeGameId=7&gameVersion=100&appId=3&channel=shop&apkVersion=1.2&sdkVersion=3.4"
            "&token=&time=0&zone=US");

  const auto& calls = NativeLayer::Calls();
  const auto told = [&](const char* receiver, int code, const char* text) {
    return std::ranges::count(calls, NativeCall{"action", receiver, code, text});
  };
  EXPECT_EQ(told("BaseVexoSDK", 127, R"({"gameId":"7"})"), 1);
  EXPECT_EQ(told("VexoSDK", 127, R"({"gameId":"7"})"), 1);
  EXPECT_EQ(told("VexoSDK", 128, R"({"gameVersion":"100"})"), 1);
}

TEST_F(GamePlat, WithoutAnswersTheConfigurationCounts) {
  NativeLayer::SetAnswers("action 142 = {}\naction 1140 = damaged\naction 152 = damaged");
  Start(kProduct);
  EXPECT_EQ(BaseVexoGamePlat::GetInstance().Domain, "own.example");
  EXPECT_EQ(Plat().Domain(), "");
  EXPECT_EQ(Plat().LocalUserId(), "1");
  EXPECT_EQ(Plat().deviceId(), "1");
  EXPECT_FALSE(Plat().IsOverseas());
}

TEST_F(GamePlat, AddressesAreMadeOfPatternDomainAndQuery) {
  Ship("VexoSDK_Module", R"({"url": {"list": "https://{0}/list"}})");
  NativeLayer::SetAnswers("action 59 = userId=5\naction 142 = [{\"domain\": \"a.example\"}]");
  Start(kProduct);
  EXPECT_EQ(Plat().GetUrl("list"), "https://a.example/list");
  EXPECT_EQ(Plat().GetRealUrlByBaseInfo("list", "&a=1"), "https://a.example/list?userId=5&a=1");
  EXPECT_THAT(Plat().GetUrlByBaseInfo("list"), testing::StartsWith("https://a.example/list?userId=0&gameId=7&"));
}

// --- Replies of the native layer ---

TEST_F(GamePlat, AnswersReachTheirListeners) {
  Start(kProduct);
  Listen();
  BaseVexoGamePlat::GetInstance().baseVexoCamePlatEvent.Add(
      [](const std::string&, std::int32_t code, const std::string&) { Tell("base " + std::to_string(code)); });
  const struct {
    const char* answer;
    Lines told;
  } cases[] = {
      {R"({"methodName": "pay", "callbackId": 2, "data": "order", "errorCode": "1"})", {"pay 1 order"}},
      {R"({"methodName": "action", "data": "d", "errorCode": 2056})", {"base 2056", "action 2056 d"}},
      {R"({"methodName": "login", "data": "", "errorCode": "2"})", {"login 2 "}},
      {R"({"methodName": "switchAccount", "data": "{\"ret\": 1, \"userId\": 5}", "errorCode": "1"})",
       {R"(login 1 {"ret": 1, "userId": 5})"}},
      {R"({"methodName": "login", "data": "{\"ret\": 0}", "errorCode": "1"})", {R"(login 0 {"ret": 0})"}},
      {R"({"methodName": "action", "data": "{\"code\": 1, \"msg\": \"{\\\"ret\\\":1}\"}", "errorCode": "131"})",
       {"base 131", R"(login 1 {"ret":1})"}},
      {R"({"methodName": "action", "data": "damaged", "errorCode": "131"})", {"base 131", "login 0 "}},
      {R"({"methodName": "other", "data": "d", "errorCode": "1"})", {}},
      {R"({"methodName": "pay", "data": "d", "errorCode": "x"})", {}},
      {R"({"methodName": "pay", "data": "d"})", {}},
      {"damaged", {}},
  };
  for (const auto& c : cases) {
    auto* receiver = Node::FindActive("VexoSDK")->Get<Component>();
    dynamic_cast<NativeListener&>(*receiver).OnCallBack(c.answer);
    EXPECT_EQ(TakeLog(), c.told) << c.answer;
  }
}

TEST_F(GamePlat, AnAccountThatWasBoundRenewsThePlayer) {
  Start(kProduct);
  Listen();
  Plat().OnEventBack(platActionID::event_BindFSB, R"({"code": 1, "msg": {"ret": 1, "userId": 9}})");
  EXPECT_EQ(Plat().UserID(), 9);
  EXPECT_FALSE(Plat().HasLogin());
  EXPECT_THAT(TakeLog(), testing::ElementsAre(testing::StartsWith("action 147 ")));
}

TEST_F(GamePlat, ALoginFillsThePlayer) {
  Start(kProduct);
  BaseGameSDK::Instance().loginBack.Add([](bool, const std::string& user) { Tell(user); });
  Plat().OnLoginBack(1, R"({"ret": "1", "userId": "5000000042", "time": 77, "token": "t", "icon": "6", "gender": "F",
                            "accountName": "Ann", "nickName": "", "iconUrl": "", "isNewUser": 1})");
  const UserInfo& user = Plat().PlatUserInfo();
  EXPECT_EQ(user.userId, 5000000042);
  EXPECT_EQ(user.nickName, "Ann");
  EXPECT_EQ(user.headIndex, 6);
  EXPECT_EQ(user.gender, 0);
  EXPECT_EQ(user.picUrl, "1");
  EXPECT_EQ(*Plat().GetPlayerInfoByKey("isNewUser"), 1);
  EXPECT_EQ(Plat().GetPlayerInfoByKey("other"), nullptr);
  EXPECT_EQ(Preferences::GetText("slots_gsdk_userid"), "5000000042");
  EXPECT_EQ(TakeLog(), Lines{"5000000042"});

  // A second login changes the player's data, but never the token and the time of the first login.
  Plat().OnLoginBack(1, R"({"ret": 1, "userId": 1234567, "time": 78, "token": "other", "iconUrl": "u"})");
  EXPECT_EQ(user.nickName, "玩家34567");
  EXPECT_EQ(user.gender, 1);
  EXPECT_EQ(user.picUrl, "u");
  EXPECT_EQ(Plat().Token(), "t");
  EXPECT_EQ(Plat().Time(), 77);
  Plat().OnLoginBack(0, "");
  EXPECT_TRUE(Plat().HasLogin());
}

// --- Calls to the native layer ---

struct LoginWay {
  const char* name;
  const char* offered;  // ways to log in that the native layer offers
  const char* wanted;
  std::string asked;
};
void PrintTo(const LoginWay& way, std::ostream* out) { *out << way.name; }
struct LoginWays : Core, testing::WithParamInterface<LoginWay> {};

TEST_P(LoginWays, LeadToTheNativeLayer) {
  Ship("VexoSDK_Module", R"({"loginType": {
      "guest": {"type": "guest_88", "methon": "action88", "param": "{\"sdk\":\"guest\"}"},
      "fb": {"type": "fb_88", "methon": "action88", "param": "fb"},
      "twice": {"type": "fb_88", "methon": "login", "param": ""}}})");
  NativeLayer::SetAnswers(std::string("action 152 = ") + GetParam().offered);
  Start();
  Asked();
  Plat().Login(GetParam().wanted);
  EXPECT_EQ(Asked(), Lines{GetParam().asked});
}
INSTANTIATE_TEST_SUITE_P(
    , LoginWays,
    testing::Values(LoginWay{"GuestOnly", "", "", "login"},
                    LoginWay{"EmptyIsTheGuest", R"({"loginsdk": ["fb", "guest"]})", "", R"(88 {"sdk":"guest"})"},
                    LoginWay{"DefaultToo", R"({"loginsdk": ["guest"]})", "default", R"(88 {"sdk":"guest"})"},
                    LoginWay{"Chosen", R"({"loginsdk": ["fb", "twice", "none"]})", "fb_88", "88 fb"},
                    LoginWay{"Unknown", R"({"loginsdk": ["guest"]})", "apple", "login"}),
    [](const auto& info) { return info.param.name; });

TEST_F(GamePlat, OtherCallsLeadToTheNativeLayer) {
  Start();
  Asked();
  Plat().Pay("order");
  Plat().QhAccount();
  Plat().DoAction(platActionID::actionShockPhone, "1");
  EXPECT_EQ(Asked(), (Lines{"pay order", "112", "switchAccount", "3 1"}));
}

TEST_F(GamePlat, DevelopersLogInAtOnce) {
  Start();
  Listen();
  ConfigManager::Instance().IsDebug = true;
  Plat().PlatType = 1;
  Plat().DefaultUserId = "55";
  Plat().Login();
  EXPECT_EQ(Plat().UserID(), 55);
  EXPECT_TRUE(Plat().HasLogin());
  EXPECT_THAT(TakeLog(), testing::ElementsAre(testing::StartsWith("login 1 ")));
}

TEST_F(GamePlat, ADevelopersComputerHasNoNativeLayer) {
  Ship("VexoSDK", R"({"debug": true, "pro_debug": {"buildtype": "PC"}})");
  ConfigManager::Instance().OnInit();
  NativeLayer::ForgetCalls();
  Plat().Login();
  Plat().Pay("order");
  EXPECT_EQ(Plat().DoAction(platActionID::actionGetDeviceId), "");
  EXPECT_EQ(Asked(), Lines{});
  EXPECT_EQ(BaseVexoGamePlat::ListingName(), "BaseVexoSDK");
}

TEST_F(GamePlat, PhonesLogInAtTheUserService) {
  Ship("VexoSDK_Module", R"({"url": {"userService": "users.example"}})");
  Start(kProduct);
  Listen();
  std::vector<BaseHttpClient::Call> calls;
  sdkParts.request = [&](BaseHttpClient::Call call) { calls.push_back(std::move(call)); };
  Plat().phoneLogin("123", "");
  Plat().phoneSshLogin("123", "key", "", "id", "name");
  EXPECT_EQ(TakeLog(), (Lines{"login 0 ", "login 0 "}));
  ASSERT_TRUE(calls.empty());

  Plat().phoneLogin("123", "4567");
  Plat().phoneSshLogin("123", "k", "t", "5", "Ann");
  ASSERT_EQ(calls.size(), 2u);
  EXPECT_TRUE(calls[0].isEncrypt);
  EXPECT_THAT(calls[0].url, testing::MatchesRegex("http://users.example/v3/uroute/login/mobile\\?encType=0&mobile=123"
                                                  "&vercode=4567&action=vercode&ms=[0-9]+&gameVersion=100&channel="
                                                  "&gameId=7&appName=slots&apkVersion=100&appId=3&chargeGameId=7"
                                                  "&appType=pc"));
  EXPECT_THAT(calls[1].url, testing::HasSubstr("&vercode=&action=token&"));
  EXPECT_THAT(calls[1].url, testing::EndsWith("&appType=pc&key=k&time=t&userId=5&username=Ann"));
  calls[0].webCallBack({.isSuccess = true, .msg = R"({"ret":1})"});
  calls[1].webCallBack({.msg = "down"});
  EXPECT_EQ(TakeLog(), (Lines{R"(login 1 {"ret":1})", "login 0 down"}));
}

TEST_F(GamePlat, NoLogLineShowsASecret) {
  Lines shown;
  SetLogHook([&](LogLevel, const std::string& text, const std::string&) {
    if (text.find("S3CRET") != text.npos) shown.push_back(text);
  });
  const std::string login = R"({"ret": 1, "userId": 5, "token": "S3CRET", "key": "S3CRET", "password": "S3CRET"})";
  const auto answer = [&](const char* method, const char* code, const std::string& data) {
    dynamic_cast<NativeListener&>(*Node::FindActive("VexoSDK")->Get<Component>())
        .OnCallBack(nlohmann::json{{"methodName", method}, {"data", data}, {"errorCode", code}}.dump());
  };
  NativeLayer::SetAnswers("action 59 = userId=5&token=S3CRET");
  Start(kProduct);
  answer("login", "1", login);
  answer("login", "1", login + "damaged");
  answer("action", "131", nlohmann::json{{"code", 1}, {"msg", login}}.dump());
  Plat().phoneLogin("123", "S3CRET");
  Plat().phoneSshLogin("123", "S3CRET", "1", "5", "Ann");
  Plat().DoAction(platActionID::actionNewLoginBy, login);
  engine.RunFor(0.2);
  EXPECT_EQ(shown, Lines{});
}

// --- Reports ---

TEST_F(GamePlat, ReportsAreLinesForTheNativeLayer) {
  BaseVexoGamePlat& base = BaseVexoGamePlat::GetInstance();
  base.PlatName = "android";
  Time::SetWallMillis(1'700'000'000'600);
  const auto sent = [](auto send) {
    send();
    return Asked().back();
  };
  EXPECT_EQ(sent([] { Report::SendCustomEvent("M", "E", 5); }), "70 V5UD|android|1700000001|1|1017|M|E|5|0|0");
  base.BaseUrl = "a=1&userId=42&b=2";
  EXPECT_EQ(sent([] { Report::SendCustomEventToNumber("M", "E", 5, 6); }),
            "70 V5UD|android|1700000001|42|1017|M|E|5|6|0");
  base.BaseUrl = "userId=";
  EXPECT_EQ(sent([] { Report::SendHardwareRunTimeGPMEvent({.memoryInfo = " 9 | 4 ", .averageFPS = 59.5f}); }),
            "70 GPM|android|1700000001||1002| 9 | 4 |9|4|||0||59.5|0|0|0|0|" + Report::GetCurrentSceneName() + "|0");
}

TEST_F(GamePlat, SpaceIsReadAsFarAsItHoldsNumbers) {
  const struct {
    const char* info;
    std::int64_t total, free;
    std::size_t errors;
  } cases[] = {{" 12 | 5 ", 12, 5, 0}, {"12", -1, -1, 0}, {"x|5", -1, -1, 1}, {"12|x", 12, -1, 1}, {"", -1, -1, 0}};
  for (const auto& c : cases) {
    failures.clear();
    const Report::Space space = Report::ParseRomInfo(c.info);
    EXPECT_EQ(std::pair(space.total, space.free), std::pair(c.total, c.free)) << c.info;
    EXPECT_EQ(failures.size(), c.errors) << c.info;
  }
}

}  // namespace
