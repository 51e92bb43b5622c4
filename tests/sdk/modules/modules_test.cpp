// Tests what all modules have in common. Also tests small modules that have no test file of their own.

#include <nlohmann/json.hpp>

#include "../sdk_fixture.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/modules/gfw_error_msg.h"
#include "sdk/modules/gfw_game_cfg.h"
#include "sdk/modules/gfw_game_private.h"
#include "sdk/modules/gfw_game_web_mgr.h"
#include "sdk/modules/gfw_play_control_video.h"
#include "sdk/modules/gfw_qh_key.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/modules/gfw_shop_item.h"
#include "sdk/modules/gfw_user.h"

using nlohmann::ordered_json;

namespace {

using Lines = std::vector<std::string>;

// A module that handles three commands. The handler of the first one throws.
struct TestNet : BaseModule {
  static constexpr ModuleEvent<int> EVENT{"EVENT"};
  void RegisterNetProcess() override {
    SystemDicProcess = {{601, [](std::string_view) { throw std::runtime_error("handler failed"); }},
                        {602, Handler(&TestNet::On602)},
                        {603, nullptr}};
  }
  void On602(std::string_view bytes) {
    Tell("602 " + TextOf(bytes.size()));
    DispatchEvent(EVENT, 5);
  }
  void OnErrorMessage(std::int32_t cmdId, std::int32_t errorCode, const std::string& errorMsg) override {
    Tell(FormatText("refused {0} {1} {2}", cmdId, errorCode, errorMsg));
  }
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override {
    if (code == 9999) Tell("phone " + data);
  }
};

struct ModulesTest : SdkWorld {
  ModulesTest() : SdkWorld(Transport::Inside, {ModuleOf<TestNet>("Game.TestNet")}) {}
  void LogIn() {
    Login();
    LoginResult();
    Messages();
  }
  // Makes the gateway send the messages in `script`.
  void Hear(const std::string& script) {
    Play("when 501 " + script);
    Net().SendMsg(501, "", 0);
    RunFor(0.1);
    Messages();
  }
  // Returns the text of the game's latest call to the phone with this action.
  static std::string ToPhone(int action, const std::string& part = "") {
    const auto& calls = NativeLayer::Calls();
    const auto call = std::find_if(calls.rbegin(), calls.rend(), [&](const NativeCall& c) {
      return c.call == (action == 0 ? "pay" : "action") && c.code == action && c.text.find(part) != part.npos;
    });
    return call == calls.rend() ? "nothing" : call->text;
  }
  static GFW_User::ChangeCallback Change(const std::string& name) {
    return [name](bool success, const ordered_json& data) {
      Tell(name + (success ? " changed " : " unchanged ") + data.dump());
    };
  }
};

}  // namespace

TEST_F(ModulesTest, AFailingHandlerStopsNoOther) {
  LogIn();
  Module<TestNet>().AddListenerEvent(TestNet::EVENT, [](int value) { Tell("event " + TextOf(value)); });
  const auto second = MakeModule<TestNet>();  // a second object of the class; both must get all messages
  Hear("send 601 send 602 send 603 error 602 7 \"no\" error 700 8 \"never\"");
  EXPECT_EQ(TakeLog(), (Lines{"602 0", "event 5", "602 0", "event 5", "refused 602 7 no", "refused 602 7 no"}));
  EXPECT_THAT(failures, testing::Each(testing::HasSubstr("handler failed")));
  EXPECT_EQ(failures.size(), 2);

  NativeLayer::Answer("VexoSDK", "action", 9999, "no JSON");
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), (Lines{"phone no JSON", "phone no JSON"}));
}

TEST_F(ModulesTest, RefusedRequestsReachTheirListener) {
  LogIn();
  auto& errors = Module<GFW_ErrorMsg>();
  errors.AddListenerErrorMsg(501, [](std::int32_t, const std::string&) { Tell("replaced"); });
  errors.AddListenerErrorMsg(501, [](std::int32_t code, const std::string& text) { Tell(TextOf(code) + text); });
  Hear("error 501 7 \"no\"");
  EXPECT_EQ(TakeLog(), Lines{"7no"});
  DomainManager::Instance().SetDomain("8");
  Hear("error 501 7 \"no\"");
  EXPECT_EQ(TakeLog(), Lines{});
  DomainManager::Instance().SetDomain("7");
  Hear("error 501 7 \"no\"");
  EXPECT_EQ(TakeLog(), Lines{"7no"});
  errors.RemoveListenerErrorMsg(501);
  Hear("error 501 7 \"no\"");
  EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(ModulesTest, LobbyMessagesTravelInTheirEnvelope) {
  LogIn();
  const auto hear = [](std::int32_t cmdId, std::string_view bytes) { Tell(TextOf(cmdId) + " " + std::string(bytes)); };
  const int first = GFW_GamePrivate::gamePrivateMsgEvent.Add(hear);
  GFW_GamePrivate::gamePrivateMsgEvent.Add(hear);
  Hear("send 320/20010 vexosdk.Req_UpdateNickName { nickName: \"me\" }");
  EXPECT_EQ(TakeLog(), (Lines{"20010 \n\x02me", "20010 \n\x02me"}));
  GFW_GamePrivate::gamePrivateMsgEvent.Remove(first);
  Hear("send 320/20010");
  EXPECT_EQ(TakeLog(), Lines{"20010 "});

  Module<GFW_GamePrivate>().SendGamePrivate(20002, vexosdk::Req_UpdateNickName{.nickName = "me"});
  Module<GFW_GamePrivate>().SendGamePrivate(20003, "");
  RunFor(0.1);
  const auto sent = Messages();
  ASSERT_EQ(sent.size(), 2);
  EXPECT_EQ(TextOf(sent[0].id) + sent[0].body, "320/20002\n\x02me");
  EXPECT_EQ(TextOf(sent[1].id) + sent[1].body, "320/20003");
}

TEST_F(ModulesTest, ThePlayersCoinsFollowTheServer) {
  auto& user = Module<GFW_User>();
  EXPECT_EQ(user.Bean(), 0);
  EXPECT_EQ(user.Ipinfo(), "");
  user.AddListenerEvent(GFW_User::EVENT_USER_CHG, [](const auto& change) { Tell("chg " + TextOf(*change->chgcoin)); });
  GameSDK::GamePlat().SetHasLogin(true);
  Play("when 100");
  Net().SendMsg(100, "", 0);
  RunFor(0.1);
  const std::string change = "send 126 vexosdk.Ans_UserInfoChg { chgcoin: 5 coin: 105 points: 2 ";
  Hear(change + "}");
  EXPECT_EQ(TakeLog(), Lines{});  // changes must be ignored until the player's data has arrived
  Hear(R"(send 102 vexosdk.Ans_Pro_GetUserInfo { baseInfo { ipInfo: "here" } gameInfo { bean: 100 fingerCoin: 3
    goods { goodsType: 1 nowNum: 1 } goods { goodsType: 1 nowNum: 2 } } })");
  EXPECT_EQ(user.Bean(), 100);
  EXPECT_EQ(user.Ipinfo(), "here");
  Hear(change + R"(goods { goodsType: 3 nowNum: 3 } goods { goodsType: 2 nowNum: 4 } goods { goodsType: 1 nowNum: 5 }
    goods { goodsType: 3 nowNum: 6 } })");
  EXPECT_EQ(TakeLog(), Lines{"chg 5"});
  const auto game = user.UserGameInfo();
  EXPECT_EQ(game->bean, 105);
  EXPECT_EQ(game->fingerCoin, 3);
  std::string goods;
  for (const auto& item : game->goods) goods += TextOf(*item->goodsType) + ":" + TextOf(*item->nowNum) + " ";
  EXPECT_EQ(goods, "1:5 1:5 3:6 2:4 ");
}

TEST_F(ModulesTest, ThePlayersNameChangesOnThePhoneAndThenOnTheServer) {
  LogIn();
  auto& user = Module<GFW_User>();
  user.ReqModifyNickName("", Change("empty"));
  user.ReqModifyGender(2, Change("gender"));
  user.ReqModifyHeadIndex("4", Change("replaced"));
  user.ReqModifyNickName("Ann", Change("name"));
  EXPECT_EQ(ToPhone(1133), R"({"NickName":"Ann"})");
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{R"(name changed {"ret":1})"});
  EXPECT_EQ(GameSDK::GamePlat().PlatUserInfo().nickName, "Ann");
  EXPECT_EQ(user.UserBaseInfo()->nikeName, "Me");
  EXPECT_EQ(Heard(), "");

  Play(
      "when 323 vexosdk.Req_UpdateUserInfo { sex: 0 } send 323 vexosdk.Ans_NormalReturn { retCode: 1 retMsg: \"ok\" }");
  user.ReqGameModifyGender(0, Change("gender"));
  EXPECT_EQ(ToPhone(1133), R"({"Gender":"F"})");
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{R"(gender changed {"ret":1,"msg":"ok"})"});
  EXPECT_EQ(user.UserBaseInfo()->sex, 0);
  EXPECT_EQ(user.UserBaseInfo()->nikeName, "Me");

  NativeLayer::SetAnswers("action 1133 > 2038 {\"ret\": 0}");
  user.ReqGameModifyNickName("Bob", Change("name"));
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{R"(name unchanged {"ret":0})"});
  EXPECT_EQ(GameSDK::GamePlat().PlatUserInfo().nickName, "Ann");
}

TEST_F(ModulesTest, AChangeWithoutAnAnswerEndsAfterItsOwnTime) {
  LogIn();
  auto& user = Module<GFW_User>();
  Play("when 323 wait 6 send 323 vexosdk.Ans_NormalReturn { retCode: 1 }");
  user.UpdateGameUserInfo({{"NickName", "Ann"}}, Change("first"));
  RunFor(3);
  user.UpdateGameUserInfo({{"NickName", "Bob"}}, Change("second"));
  RunFor(2.9);
  EXPECT_EQ(TakeLog(), Lines{});  // the time limit of the first change must not end the second change
  RunFor(0.05);
  EXPECT_EQ(user.UserBaseInfo()->nikeName, "Me");
  RunFor(1);
  EXPECT_EQ(TakeLog(), Lines{R"(second changed {"ret":1,"msg":""})"});
  user.UpdateGameUserInfo({{"Icon", "2"}}, Change("third"));
  RunFor(5.1);
  EXPECT_EQ(TakeLog().size(), 1);
}

TEST_F(ModulesTest, SectionsOfTheConfigurationReachTheirSubscribers) {
  LogIn();
  auto& cfg = Module<GFW_GameCfg>();
  const auto count = [](const char* name) {
    return [name](const msg::Property& section) {
      Tell(name + TextOf(section.as<std::vector<msg::Sub<vexosdk::TableTypeCfg>>>().size()));
    };
  };
  cfg.SubscribeCfg("ttList", count("first "), GFW_GameCfg::FirstCall::NowIfKnown);
  cfg.SubscribeCfg("nothing", count("never "));
  Hear("send 315 vexosdk.Ans_GetGameCfg { gameID: 7 ttList { typeID: 1 } }");
  EXPECT_EQ(TakeLog(), Lines{"first 1"});
  cfg.SubscribeCfg("ttList", count("second "), GFW_GameCfg::FirstCall::NowIfKnown);
  EXPECT_EQ(TakeLog(), Lines{"second 1"});
  EXPECT_FALSE(cfg.GetGameCfgByModuleName("modulePropCfg"));
  Hear("send 317 vexosdk.Ans_GetGameV2Cfg { } send 315 vexosdk.Ans_GetGameCfg { ttList { typeID: 1 } ttList { } }");
  EXPECT_TRUE(Until([&] { return cfg.GetGameCfgByModuleName("modulePropCfg").has_value(); }));
  EXPECT_EQ(TakeLog(), (Lines{"first 2", "second 2"}));
}

TEST_F(ModulesTest, SwitchesKeepTheLastGoodAnswer) {
  auto& switches = Module<GFW_QHKey>();
  switches.gfw_QHKeyHandle.Add(
      [](bool success, const ordered_json* answer) { Tell(success ? "came " + TextOf(answer->size()) : "none"); });
  EXPECT_EQ(switches.GetQHByKey("A"), "");
  web.SetAnswer("/switches", WebAnswer{.body = R"({"ret": 0, "A": {"b": [1]}, "C": "text", "D": null})"});
  LogIn();  // each login on the platform also requests the switches
  RunFor(0.1);
  EXPECT_EQ(switches.GetQHByKey("A") + switches.GetQHByKey("C") + switches.GetQHByKey("D"), R"({"b":[1]}text)");
  EXPECT_THAT(ToPhone(70, "qhKey"), testing::HasSubstr("|123456|1031|qhKeyResult|1|"));
  TakeLog();

  for (const WebAnswer& useless : {WebAnswer{.body = R"({"ret": 1, "A": 2})"}, {.body = "{}"}, {.status = 500}}) {
    web.SetAnswer("/switches", useless);
    switches.ReqQHKey();
    RunFor(0.1);
    EXPECT_EQ(TakeLog(), Lines{"none"});
    EXPECT_EQ(switches.GetQHByKey("C"), "text");
  }
  EXPECT_THAT(ToPhone(70, "qhKey"), testing::HasSubstr("|qhKeyResult|-1|"));

  // Another domain (another game) must have its own switches and its own listeners.
  DomainManager::Instance().SetDomain("8");
  EXPECT_EQ(switches.GetQHByKey("C"), "");
  switches.ReqQHKey();
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(ModulesTest, TheWebLoginTellsOfThePlayer) {
  auto& login = Module<GFW_GameWEBMgr>();
  login.gfw_loginGameWebHandle.Add(
      [](bool success, const ordered_json* data) { Tell(TextOf(success) + (data ? data->dump() : "")); });
  for (const auto& [answer, expected] : {std::pair{R"({"ret": 1, "data": {"a": 1}})", R"(True{"a":1})"},
                                         {R"({"ret": 1})", "True"},
                                         {R"({"ret": 0, "data": {}})", "False"},
                                         {"", "False"}}) {
    web.SetAnswer("/weblogin", WebAnswer{.body = answer});
    login.LoginGameWeb();
    RunFor(0.1);
    EXPECT_EQ(TakeLog(), Lines{expected});
  }
}

TEST_F(ModulesTest, ReportsAreLinesForThePhone) {
  auto& report = Module<GFW_Report>();
  const auto last = [] {
    const std::string line = ToPhone(70);
    // Removes the first three fields, which are the same in all reports.
    return line.substr(line.find('|', line.find('|', line.find('|') + 1) + 1));
  };
  report.SendCustomEvent("CustomSearchUp", "N", 0);
  EXPECT_EQ(last(), "||1017|CustomSearchUp|N|0|0|0");
  BaseVexoGamePlat::GetInstance().BaseUrl = "a=1&userId=77&b=2";
  report.SendCustomEvent("M", "N", 1);
  EXPECT_EQ(last(), "|userId=77|1017|M|N|1|0|0");
  GameSDK::GamePlat().PlatUserInfo().userId = 5;
  report.SendLoginStep(SDK_LOGIN_STEP::req_update_res, {0, 1.5f});
  EXPECT_EQ(last(), "|5|1001|req_update_res|0|1.5");
  NativeLayer::ForgetCalls();
  report.SendLoginStep(SDK_LOGIN_STEP::req_update_res, {-1});
  report.endGame();
  EXPECT_EQ(ToPhone(70), "nothing");
  report.ClearLoginSetpRecode();
  report.SendLoginStep(SDK_LOGIN_STEP::req_update_res);
  EXPECT_EQ(last(), "|5|1001|req_update_res");

  report.StartGame();
  report.endGame();
  EXPECT_EQ(last(), "|5|1009|1");
  report.StartGame();
  RunFor(20);
  report.endGame();
  EXPECT_THAT(last(), testing::AnyOf("|5|1021|20", "|5|1021|21"));
  report.OnClickRecommendGame({{"appId", 3}, {"icon", "http://a/b.png"}, {"index", 2}});
  EXPECT_EQ(last(), "|5|1025|3|b.png|2");
}

TEST_F(ModulesTest, PurchasesGoThroughThePhone) {
  auto& shop = Module<GFW_ShopItem>();
  const auto tell = [](bool success, const ItemInfo& item) {
    Tell(FormatText("{0} {1} {2} {3} {4}", success, item.id, item.count, item.price, item.name));
  };
  NativeLayer::SetAnswers("pay > 1 {text}\npay > 1 paid\npay > 0 {text}");
  const ItemInfo coins{.id = 12, .count = 1, .price = 4.99f, .name = "Coins", .scene_id = "3", .sceneDetail = ""};
  shop.GetShopItem(coins, tell);
  EXPECT_EQ(ToPhone(0), R"({"price":4.99,"goodscount":1,"goodsdesc":"","goodsname":"Coins","goodsid":12,"extra":null,)"
                        R"("scene_id":"3","sceneDetail":""})");
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{"True 12 1 4.99 Coins"});
  const ordered_json extra{{"price", 1}, {"more", true}};
  shop.GetShopItem(coins, tell, &extra);
  EXPECT_THAT(ToPhone(0), testing::StartsWith(R"({"price":1,"more":true,"goodscount":1,)"));
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{"True -1 0 0 "});
  shop.GetShopItem(coins, tell);
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{"False -1 0 0 "});
}

TEST_F(ModulesTest, VideosCallBackWhenTheyEnd) {
  auto& video = Module<GFW_PlayControlVideo>();
  const std::string copy = Folders::Persistent() + "/intro.mp4";
  ASSERT_TRUE(ReplaceFile(copy, "film"));
  const auto play = [&](const char* path, const char* extra) {
    video.playCanControlVideo(1, path, 2, 3, 4, "url", [path](const std::string&) { Tell(path); }, extra);
    return ordered_json::parse(ToPhone(1156));
  };
  const ordered_json first = play("android_asset/intro.mp4", ""), second = play("other.mp4", R"({"opCode": 2})");
  EXPECT_EQ(first["path"], copy);
  EXPECT_EQ(second["path"], "other.mp4");
  EXPECT_EQ(first["opCode"], 1);
  EXPECT_EQ(second["opCode"], 2);
  EXPECT_NE(first["sessionId"], second["sessionId"]);
  EXPECT_THROW(play("bad", "no JSON"), std::invalid_argument);
  RunFor(1.5);
  EXPECT_EQ(TakeLog(), (Lines{"android_asset/intro.mp4", "other.mp4"}));
  // The native layer sends the same notice again, which must be ignored.
  NativeLayer::Answer("VexoSDK", "action", 2056, first.dump());
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), Lines{});
}
