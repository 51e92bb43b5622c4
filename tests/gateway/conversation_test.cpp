#include "gateway/conversation.h"
#include "gateway/tables.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "gateway/text_form.h"
#include "gateway/timed_bonuses.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/Theme1001.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "sdk/net/net_msg.h"

namespace {

// Records what the gateway sends. Delayed calls are collected in `waits`, and the test makes these calls itself.
struct Recorder : GatewayTransport {
  struct Told {
    std::string story;
    std::vector<std::function<void()>> waits;
  };
  explicit Recorder(Told& told) : told(told) {}
  void Write(std::string_view bytes) override {
    NetMsg frame;
    ASSERT_EQ(frame.BytesToObject(false, bytes), NetMsg::Cut::Whole);
    told.story += std::to_string(frame.msgHead.mCmd) + (frame.msgHead.mType == 3 ? "!" : "");
    if (const auto error = msg::Parse<vexosdk::ErrorMes>(frame.msgBody))
      told.story += ':' + std::to_string(error->errorCode) + *error->errorMsg;
    told.story += ' ';
  }
  void Close() override { told.story += "closed "; }
  void After(double seconds, std::function<void()> call) override {
    told.story += "(" + std::to_string(int(seconds * 10)) + ") ";
    told.waits.push_back(std::move(call));
  }
  Told& told;
};

}  // namespace

class ConversationTest : public testing::Test {
 protected:
  ConversationTest() {
    gateway.nowMillis = [] { return 12345; };
  }
  Conversation& Play(std::string_view text) { return gateway.Add<Conversation>(gateway, text, "script"); }
  std::string Said() { return std::exchange(told.story, {}); }

  Gateway gateway;
  Recorder::Told told;
};

TEST_F(ConversationTest, AnswersInTurnsAndByWhatAMessageHolds) {
  Conversation& script = Play(R"(
    # "Quotes in a comment don't count.
    when connected
      send 1 vexosdk.ErrorMes { errorCode: $now errorMsg: "$nowMillis # {" }
      wait 1.5
      send 2
    when 302/3001 Slot2.Req_Spin { betCoin: 30 }
      send 3 vexosdk.ErrorMes
    next time
      error 302 17 "too poor"
      close
      send 4
    when 302/3001
      wait 0
      send 5)");
  const auto client = gateway.Welcome(std::make_unique<Recorder>(told));
  EXPECT_EQ(Said(), "1:1212345 # { (15) ");
  told.waits.back()();
  EXPECT_EQ(Said(), "2:0 ");

  auto spin = [&](std::int64_t coins) {
    const bool answered = script.Received(*client, {{302, 3001}, msg::Serialize(Slot2::Req_Spin{.betCoin = coins})});
    return answered ? Said() : "nothing";
  };
  EXPECT_EQ(spin(30), "3:0 ");
  EXPECT_EQ(spin(31), "(0) ");
  EXPECT_EQ(spin(30), "302!:17too poor closed ");
  told.waits.back()();  // runs a postponed reply, which must have no effect, since the client has already disconnected
  EXPECT_EQ(Said(), "");
  EXPECT_FALSE(script.Received(*client, {{302, 3002}, ""}));
}

TEST_F(ConversationTest, AddsToAnotherConversationsMessages) {
  Play("add 1 vexosdk.ErrorMes { errorMsg: \"at $nowMillis\" }");
  Play("when connected send 1 vexosdk.ErrorMes { errorCode: 5 } send 2 vexosdk.ErrorMes { errorCode: 6 }");
  const auto client = gateway.Welcome(std::make_unique<Recorder>(told));
  EXPECT_EQ(Said(), "1:5at 12345 2:6 ");
}

TEST_F(ConversationTest, NamesTheLineOfAMistake) {
  const std::pair<const char*, const char*> cases[] = {
      {"send 1", "script:1: expected \"when\" or \"add\", not \"send\""},
      {"when 1\n  sent 2", "script:2: unknown word \"sent\""},
      {"when 302/x", "script:1: expected a number, not \"x\""},
      {"when 1\n\nsend 2 vexosdk.Nothing {}", "script:3: there is no message \"vexosdk.Nothing\""},
      {"when 1\nsend 2 vexosdk.ErrorMes {\n  errorCode: 1\n  error: 2\n}",
       "script:4: Message type \"vexosdk.ErrorMes\" has no field named \"error\"."},
      {"when 1\nsend 2 vexosdk.ErrorMes {\n  errorCode: 1", "script:2: a \"{\" without its \"}\""},
      {"when 1\nsend 2 vexosdk.ErrorMes { errorCode: $coin }", "script:2: nobody knows $coin"},
      {"when 1\nerror 1 2 \"no end", "script:2: a text without its end"},
  };
  for (const auto& [text, expected] : cases) {
    std::string mistake;
    try {
      Play(text);
    } catch (const std::exception& error) {
      mistake = error.what();
    }
    EXPECT_EQ(mistake, expected);
  }
}

TEST_F(ConversationTest, AllFilesOfTheFolderCanBePlayed) {
  auto& players = gateway.Add<Players>(gateway, ":memory:");
  gateway.Add<TimedBonuses>(gateway, players, 1);
  gateway.Add<Tables>(gateway, players, 1).AddFolder("gateway/machines");
  for (const auto& file : std::filesystem::directory_iterator("gateway/conversations"))
    gateway.Add<Conversation>(gateway, file.path().string());
}

TEST(TextForm, WritesOutMessagesInsideBytes) {
  const std::string bytes = TextForm::Encode("Slot2.Rsp_Spin", R"(mapInfo {
    msgBytes: <TPiggyMapInfo { avgBet: 30000
      stage: 2 }>
  } coin: 5)");
  const auto spin = msg::Parse<Slot2::Rsp_Spin>(bytes);
  ASSERT_TRUE(spin);
  EXPECT_EQ(spin->coin, 5);
  EXPECT_EQ(msg::Parse<Slot2::TPiggyMapInfo>(*spin->mapInfo->msgBytes)->stage, 2);
}
