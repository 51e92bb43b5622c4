#include "sdk/net/proto_helper.h"

#include "link_fixture.h"
#include "protocol/SDK_Normal.msg.h"

using vexosdk::ErrorMes;

class ProtoHelperTest : public LinkFixture {
 protected:
  ~ProtoHelperTest() override { NativeProtoHelper::Pause(false); }

  Task<> Read(std::string bytes) {
    const auto message = co_await ProtoHelper::DeserializeAsync<ErrorMes>(std::move(bytes));
    story += message ? *message->errorMsg + ' ' : "none ";
  }
  Task<> Write(msg::Any message) {
    const auto bytes = co_await ProtoHelper::SerializeAsync(std::move(message));
    story += bytes ? std::to_string(bytes->size()) + ' ' : "none ";
  }
  static std::string Bytes(std::string text) {
    ErrorMes message;
    message.errorMsg = std::move(text);
    return ProtoHelper::Serialize(message);
  }
  std::string story;
};

TEST_F(ProtoHelperTest, AnswersOfTheWorkersComeInOrderAndInTheNextFrame) {
  Read(Bytes(std::string(1'000'000, 'x') + "1")).Detach();
  Read(Bytes("2")).Detach();
  Read("\x12\x7F").Detach();
  EXPECT_EQ(story, "");
  engine.RunFrame(0.01);
  ASSERT_GT(story.size(), 1'000'000u);
  EXPECT_EQ(story.substr(1'000'000), "1 2 none ");

  story.clear();
  Write(msg::Sub<ErrorMes>(ErrorMes{.errorCode = 5})).Detach();
  Write({}).Detach();
  engine.RunFrame(0.01);
  EXPECT_EQ(story, "2 none ");
}

TEST_F(ProtoHelperTest, APauseHoldsAnswersBackWithoutHoldingUpTheGame) {
  NativeProtoHelper::Pause(true);
  Read(Bytes("late")).Detach();
  engine.RunFor(0.1);
  EXPECT_EQ(story, "");
  NativeProtoHelper::Pause(false);
  engine.RunFrame(0.01);
  EXPECT_EQ(story, "late ");
}

TEST_F(ProtoHelperTest, AnAnswerMayBeGivenUp) {
  for (int i = 0; i < 200; ++i) {
    Task<> dropped = Read(Bytes(std::string(100'000, 'x')));
    if (i % 2) engine.RunFrame(0.001);
  }
  for (int i = 0; i < 200; ++i) Task<> dropped = Read(Bytes(std::string(100'000, 'x')));
  engine.RunFrame(0.01);
}
