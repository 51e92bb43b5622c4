#include "sdk/modules/gfw_table.h"

#include "../sdk_fixture.h"
#include "protocol/SDK_Table.msg.h"

namespace {

// A machine that records all callbacks that it gets from the table.
struct Machine : BaseGame {
  template <class... Args>
  static void Say(const char* what, Args... args) {
    std::string line = what;
    ((line += " " + TextOf(args)), ...);
    Tell(line);
  }
  void OnPlayerEnter(bool isPlayer, const PlayerInfoRef& p) override { Say("enter", isPlayer, p->userID); }
  void OnPlayerUpdate(const PlayerInfoRef& p) override { Say("update", p->userID, p->bean, p->nickName); }
  void OnGameStart() override { Say("start"); }
  void OnTrustee(std::int64_t userId, bool isSign) override { Say("trustee", userId, isSign); }
  void OnPlayerReady(std::int64_t userId) override { Say("ready", userId); }
  void OnPlayerChat(std::int64_t userId, const std::string& text) override { Say("chat", userId, text); }
  void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& chat) override { Say("message", *chat->type); }
  void OnInteractiveExpr(const msg::Sub<vexosdk::Ans_Pro_Gift>& gift) override { Say("gift", *gift->id); }
  void OnPlayerLeave(std::int64_t userId) override { Say("leave", userId); }
  void OnActionResult(std::int32_t action, std::int32_t code, const std::string& text) override {
    Say("result", action, code, text);
  }
  void OnGameEnd() override { Say("end"); }
  void OnKicked(std::int32_t code, const std::string& text) override { Say("kicked", code, text); }
  void OnGameMessage(std::int32_t cmdId, std::string_view bytes) override { Say("game", cmdId, bytes); }
  void OnDissolveRet(std::int32_t code, std::int32_t next) override { Say("dissolve", code, next); }
  void OnNotifyDissolve(std::int32_t result, const std::vector<msg::Sub<vexosdk::Pro_DissolveInfo>>& list) override {
    Say("votes", result, list.size());
  }
};

struct TableTest : SdkWorld {
  TableTest() {
    Login();
    LoginResult();
    Messages();
    table.AddListenerEvent(GFW_Table::EVENT_ENTER_TABLE,
                           [](const TableInfoRef& info) { Tell("table " + info->tableName); });
  }
  // Makes the gateway send this message, as a reply to a request.
  void Ask(const std::string& answer) {
    Play("when 501 " + answer);
    Net().SendMsg(501, "", 0);
    RunFor(0.1);
  }
  // Returns the last request that the gateway has received, as text.
  template <class Request>
  std::string Sent() {
    RunFor(0.1);
    const GatewayMessage last = Messages().back();
    return TextOf(last.id) + ' ' + msg::ToText(*msg::Parse<Request>(last.body));
  }
  GFW_Table& table = Module<GFW_Table>();
};

using Lines = std::vector<std::string>;

constexpr const char* kEnter = R"(when 200
  send 200 vexosdk.Ans_Pro_OnEnterTable {
    gameID: 7 senceID: 1000 roomID: 3 tableID: 4 tableName: "T" tableType: 1
    players { userID: 5 } players { userID: 123456 } lookers { userID: 6 }
  }
  send 210 vexosdk.Ans_Pro_AddTablePlayer { player { userID: 8 } }
  send 302/3000)";

}  // namespace

TEST_F(TableTest, NothingHappensBeforeTheMachineIsThere) {
  Play(kEnter);
  table.ReqEnterTable(1000, true, -1, -1, -1, 0, "");
  RunFor(1);
  EXPECT_EQ(TakeLog(), Lines{"table T"});
  EXPECT_FALSE(Net().GetPauseState());

  Machine machine;
  machine.Register();
  EXPECT_EQ(TakeLog(), (Lines{"enter True 123456", "enter True 5", "enter True 6"}));
  RunFor(0.1);
  EXPECT_EQ(TakeLog(), (Lines{"enter True 8", "game 3000 "}));

  // The player moves to another table. The machine has registered already, so its messages must be delivered at once.
  Play("when 200 send 200 vexosdk.Ans_Pro_OnEnterTable { roomID: 9 tableName: \"U\" players { userID: 123456 } }");
  table.ReqEnterTable(1001, true, -1, -1, -1, 0, "");
  Ask("send 302/3001");
  EXPECT_EQ(TakeLog(), (Lines{"table U", "enter True 123456", "game 3001 "}));
  EXPECT_EQ(table.GetTableInfo()->players.size(), 1);
}

// The first table takes so long to open that the player chooses another one.
TEST_F(TableTest, ATableThatOpensTooLateIsIgnored) {
  for (const int scene : {1000, 1001}) table.ReqEnterTable(scene, true, -1, -1, -1, 0, "");
  Ask("send 200 vexosdk.Ans_Pro_OnEnterTable { senceID: 1000 tableName: \"Late\" }");
  EXPECT_EQ(TakeLog(), Lines{});
  Ask("send 200 vexosdk.Ans_Pro_OnEnterTable { senceID: 1001 tableName: \"Chosen\" }");
  EXPECT_EQ(TakeLog(), Lines{"table Chosen"});

  // After a logout, the server puts the next player back into that player's own table. The login screen must hear of
  // this table, and leaves it.
  Machine machine;
  machine.Register();
  machine.UnRegister();
  Ask("send 200 vexosdk.Ans_Pro_OnEnterTable { senceID: 1000 tableName: \"Own\" }");
  EXPECT_EQ(TakeLog(), Lines{"table Own"});
  EXPECT_TRUE(Net().GetPauseState()) << "messages are delivered, as no machine loads";
}

TEST_F(TableTest, APlayerWhoComesAgainIsListedOnce) {
  Machine machine;
  machine.Register();
  Ask("send 210 vexosdk.Ans_Pro_AddTablePlayer { player { userID: 5 } }");
  EXPECT_EQ(TakeLog(), Lines{});  // the machine isn't notified of other players until the player is at the table, too
  Ask("send 210 vexosdk.Ans_Pro_AddTablePlayer { player { userID: 123456 } }");
  EXPECT_EQ(TakeLog(), (Lines{"enter True 123456", "enter True 5"}));
  Ask("send 210 vexosdk.Ans_Pro_AddTablePlayer { player { userID: 123456 } }");
  EXPECT_EQ(TakeLog(), (Lines{"enter True 123456", "enter True 5"}));
}

TEST_F(TableTest, TheGameHearsWhatHappens) {
  auto machine = std::make_unique<Machine>();
  machine->Register();
  Ask("send 210 vexosdk.Ans_Pro_AddTablePlayer { player { userID: 5 nickName: \"Five\" bean: 10 } }");
  const std::pair<const char*, Lines> cases[] = {
      {"211 vexosdk.Ans_Pro_TablePlayerInfoChange { userID: 5 infos: <vexosdk.Ans_TablePlayerInfo "
       "{ bean: 20 nickName: \"Other\" }> }",
       {"update 5 20 Five"}},
      {"211 vexosdk.Ans_Pro_TablePlayerInfoChange { userID: 6 infos: \"\" }", {}},
      {"212 vexosdk.Ans_Pro_DelTablePlayer { userID: 5 }", {"leave 5"}},
      {"300", {"start"}},
      {"305", {"end"}},
      {"218 vexosdk.Ans_NotifyTrusteeship { userID: 5 sign: 1 }", {"trustee 5 True"}},
      {"319 vexosdk.Ans_NotifyReady { userID: 5 }", {"ready 5"}},
      {"202 vexosdk.Ans_Pro_Chat { fromUserID: 5 msg: \"hi\" type: 1 }", {"chat 5 hi", "message 1"}},
      {"202 vexosdk.Ans_Pro_Chat { fromUserID: 5 msg: \"hi\" type: 3 }", {"message 3"}},
      {"162 vexosdk.Ans_Pro_Gift { id: 9 }", {"gift 9"}},
      {"163 vexosdk.Ans_Pro_Gift { id: 8 }", {"gift 8"}},
      {"303 vexosdk.Ans_NormalReturn { retCode: 1 retMsg: \"out\" }", {"kicked 1 out"}},
      {"223 vexosdk.Ans_Dissolve { retCode: 1 nextNeedTime: 2 }", {"dissolve 1 2"}},
      {"224 vexosdk.Ans_NotifyDissolve { result: 1 dissolveList { userID: 5 } }", {"votes 1 1"}},
      {"203 vexosdk.Ans_NormalReturn { retCode: 1 }", {"result 1 1 "}},
      {"204 vexosdk.Ans_NormalReturn { retCode: 1 }", {"result 2 1 "}},
      {"207 vexosdk.Ans_NormalReturn { retCode: 1 }", {"result 3 1 "}},
      {"208 vexosdk.Ans_NormalReturn { retCode: 1 }", {"result 4 1 "}},
      {"222 vexosdk.Ans_NormalReturn { retCode: 1 retMsg: \"no\" }", {"result 5 1 no"}},
  };
  for (const auto& [message, expected] : cases) {
    Ask(std::string("send ") + message);
    EXPECT_EQ(TakeLog(), expected) << message;
  }
  machine = nullptr;  // destroys the machine without calling UnRegister; after that, it must get no callbacks
  for (const auto& [message, expected] : cases) Ask(std::string("send ") + message);
  EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(TableTest, RequestsAreAboutTheCurrentTable) {
  using namespace vexosdk;
  Machine machine;
  machine.Register();
  Play(kEnter);
  table.ReqEnterTable(-1, true, 1, 2, 3, 4, "");
  RunFor(0.1);
  EXPECT_EQ(Heard(), "");
  table.ReqEnterTable(1000, true, 1, 2, 3, 4, "key");
  EXPECT_EQ(Sent<Req_EnterTable>(), R"(200 { "roomID": 1, "tableID": 2, "seatID": 3, "secenID": 1000, "autoReady": 1, )"
                                    R"("secretKeys": [ "key" ], "extend": 4, "userID": "123456", "gameID": 7 })");
  table.ReqChangeTable(1000, 1, 2, 3);
  EXPECT_EQ(Sent<Req_ChangeTable>(), R"(221 { "gameID": 0, "secenID": 1000, "roomID": 1, "tableID": 2, "extend": 3 })");
  table.ReqLeaveTable(false);
  EXPECT_EQ(Sent<Req_LeaveTable>(), R"(207 { "roomID": 3, "tableID": 4, "isForce": 0 })");
  table.ReqReady();
  EXPECT_EQ(Sent<Req_ReadyGame>(), R"(319 { "roomID": 3, "tableID": 4 })");
  table.ReqTrustee(true);
  EXPECT_EQ(Sent<Req_Trusteeship>(), R"(217 { "roomID": 3, "tableID": 4, "sign": 1 })");
  table.ReqKickUser(5, 6, 7);
  EXPECT_EQ(Sent<Req_KickUser>(),
            R"(222 { "roomID": 3, "tableID": 4, "kickUserID": "5", "reason": 6, "subReason": 7 })");
  table.ReqStandup();
  EXPECT_EQ(Sent<Req_StandUp>(), R"(204 { "roomID": 3, "tableID": 4 })");
  table.ReqSitdown(2, true);
  EXPECT_EQ(Sent<Req_SitDown>(), R"(203 { "roomID": 3, "tableID": 4, "seatID": 2, "autoReady": 1 })");
  table.ReqDissolveTable(1);
  EXPECT_EQ(Sent<Req_Dissolve>(), R"(223 { "roomID": 3, "tableID": 4, "sign": 1 })");
  table.SendInteractiveExpr(9, {1, 2}, {3});
  EXPECT_EQ(Sent<Req_Pro_Gift>(), R"(162 { "roomID": 3, "tableID": 4, "id": 9, "pubToUserID": [ "1", "2" ], )"
                                  R"("priToUserID": [ "3" ], "newCmd": 1 })");
  table.SendChatMessage("hi", {1}, {}, 2);
  EXPECT_EQ(Sent<Req_Pro_Chat>(),
            R"(202 { "roomID": 3, "tableID": 4, "msg": "hi", "pubToUserID": [ "1" ], "type": 2 })");
  table.SendGameMessage(3001, Req_StandUp{.roomID = 1});
  EXPECT_EQ(Sent<Req_StandUp>(), R"(302/3001 { "roomID": 1 })");
}
